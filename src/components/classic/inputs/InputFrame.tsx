import { createContext, use, useEffect, useEffectEvent, useId, useRef, useState, type ReactNode } from 'react'
import { t } from '#/foundation/texts/translator'
import { tss, type TextColor } from '#/foundation/theme'
import { Icon } from '../Icon'
import { IconButton } from '../IconButton'
import type { IconName } from '../iconPictures'
import { Typography, type TypographyProps } from '../Typography'

/** What an owner of a frame may set from outside. */
export interface InputFrameOptions {
  /** The id of the frame's element: a form finds its fields by it. */
  name?: string
  /** A translation key. */
  label?: string
  leadIcon?: IconName
  /** At the right while the frame is not focused: pickers have "dropDown". */
  controlIcon?: IconName
  /** Already translated, as all texts below. */
  helperText?: string
  /** Takes the place of the hint. A blank marks the field as wrong without a text. */
  errorMessage?: string
  placeholder?: string
  placeholderStyleProps?: Partial<TypographyProps>
  variant?: 'ghost' | 'search' | 'white'
  isDisabled?: boolean
  isReadOnly?: boolean
  onClear?: () => void
}

/** Kept by the owner: the frame only tells of taps. */
interface InputFocus {
  isFocused?: boolean
  /** Told when the user taps into the frame, and when elsewhere. */
  onFocusChange?: (isFocused: boolean) => void
}

export interface InputFrameProps extends InputFrameOptions, InputFocus {
  /** A tap opens something: the content is a button for whoever has no finger on the screen. */
  isPicker?: boolean
  children?: ReactNode
}

/** What an input around the frame makes of it, such as one that lifts it to the top of the page. */
export const InputFrameContext = createContext<Partial<InputFrameProps>>({})

type FrameState = 'disabled' | 'readOnly' | 'focused' | 'error' | 'hasValue' | 'empty'

const stateColors: Record<FrameState, { label: TextColor; leadIcon: TextColor }> = {
  disabled: { label: 'hint', leadIcon: 'hint' },
  readOnly: { label: 'readOnly', leadIcon: 'hint' },
  focused: { label: 'selected', leadIcon: 'primary' },
  error: { label: 'error', leadIcon: 'hint' },
  hasValue: { label: 'primary', leadIcon: 'primary' },
  empty: { label: 'primary', leadIcon: 'hint' },
}

/** What the inputs of the first generation have in common: label, bordered field with its icons, hint or error. */
export function InputFrame(ownProps: InputFrameProps) {
  const props = { ...ownProps, ...use(InputFrameContext) }
  const { name, label, leadIcon, controlIcon, helperText, errorMessage, variant, isPicker, children } = props
  const { placeholder, placeholderStyleProps, onClear } = props
  const { isFocused = false, isDisabled = false, isReadOnly = false } = props
  const isFixed = isDisabled || isReadOnly
  const state = stateOf(props)
  const colors = stateColors[state]
  const { classes, cx } = useStyles()
  const labelId = useId()
  const contentId = useId()
  const { frame, onTap } = useTaps(isFixed ? undefined : props.onFocusChange)

  const content =
    placeholder && !children ? (
      <Typography color="hint" noWrap {...placeholderStyleProps}>
        {placeholder}
      </Typography>
    ) : (
      children
    )
  const contentProps = {
    id: contentId,
    className: classes.content,
    'data-testid': 'global-input-field-content',
  }
  return (
    <div ref={frame} id={name} data-testid="global-input-component" onClick={onTap}>
      {label && (
        <div id={labelId}>
          <Typography color={colors.label} dataTestId="global-input-label">
            {t(label)}
          </Typography>
        </div>
      )}
      <div
        className={cx(classes.field, classes[state], variant && classes[variant])}
        data-testid="global-input-field"
      >
        {leadIcon && <Icon name={leadIcon} color={colors.leadIcon} />}
        {isPicker ? (
          <button
            type="button"
            disabled={isFixed}
            aria-haspopup="dialog"
            aria-expanded={isFocused}
            aria-labelledby={`${labelId} ${contentId}`}
            {...contentProps}
          >
            {content}
          </button>
        ) : (
          <div {...contentProps}>{content}</div>
        )}
        {!isFixed && !isFocused && controlIcon && <Icon name={controlIcon} color="primary" />}
        {!isFixed && isFocused && !!children && onClear && (
          // The field keeps the keyboard.
          <span onMouseDown={(event) => event.preventDefault()}>
            <IconButton
              name="inputDelete"
              label={t('Clear')}
              color="disabled"
              className={classes.clear}
              onClick={(event) => {
                event.stopPropagation()
                onClear()
              }}
            />
          </span>
        )}
      </div>
      {(errorMessage || helperText) && (
        <Typography
          color={isFixed ? colors.label : errorMessage ? 'error' : 'hint'}
          dataTestId="global-input-helper-text"
        >
          {errorMessage || helperText}
        </Typography>
      )}
    </div>
  )
}

function stateOf(props: InputFrameProps): FrameState {
  if (props.isDisabled) return 'disabled'
  if (props.isReadOnly) return 'readOnly'
  if (props.isFocused) return 'focused'
  if (props.errorMessage) return 'error'
  return props.children ? 'hasValue' : 'empty'
}

/** After a tap into the frame every tap on the page is judged, until one falls elsewhere. */
function useTaps(onFocusChange: ((isFocused: boolean) => void) | undefined) {
  const frame = useRef<HTMLDivElement>(null)
  const tell = useEffectEvent((isFocused: boolean) => onFocusChange?.(isFocused))
  const [isListening, setIsListening] = useState(false)

  useEffect(() => {
    if (!isListening) return
    const judge = (event: MouseEvent) => {
      const isInside = isTapInside(frame.current!, event)
      tell(isInside)
      if (!isInside) setIsListening(false)
    }
    // The tap that brought the focus has passed this phase: it is not judged twice.
    document.addEventListener('click', judge, true)
    return () => document.removeEventListener('click', judge, true)
  }, [isListening])

  const onTap = (event: { nativeEvent: MouseEvent }) => {
    if (isListening || !onFocusChange || !isTapInside(frame.current!, event.nativeEvent)) return
    onFocusChange(true)
    setIsListening(true)
  }
  return { frame, onTap }
}

/** A panel that the input has opened may belong to the frame's element and still lie beside the frame. */
function isTapInside(frame: HTMLElement, { target, detail, clientX, clientY }: MouseEvent): boolean {
  if (!frame.contains(target as Node)) return false
  // A key that presses a button has no position.
  if (detail === 0) return true
  const { left, right, top, bottom } = frame.getBoundingClientRect()
  return clientX >= left && clientX <= right && clientY >= top && clientY <= bottom
}

const useStyles = tss.withName('InputFrame').create(({ theme }) => {
  const { brand } = theme.palette
  return {
    field: {
      display: 'flex',
      alignItems: 'center',
      gap: '1rem',
      boxSizing: 'border-box',
      minHeight: '6rem',
      padding: '0 1rem',
      border: '1px solid',
      borderRadius: 2,
    },
    disabled: { borderColor: brand.silver, background: brand.gallery },
    readOnly: { borderColor: 'transparent' },
    focused: { borderColor: brand.azureRadiance.main },
    error: { borderColor: brand.portlandOrange.main },
    hasValue: { borderColor: brand.taupeGrey },
    empty: { borderColor: brand.taupeGrey },
    ghost: { borderColor: 'transparent' },
    search: { borderColor: 'transparent', background: brand.alabaster },
    white: { background: brand.white },
    content: {
      flex: 1,
      minWidth: 0,
      padding: 0,
      font: 'inherit',
      color: 'inherit',
      textAlign: 'left',
      background: 'none',
      border: 0,
      '&:is(button)': { alignSelf: 'stretch', cursor: 'pointer' },
    },
    clear: { minWidth: '5.5rem', minHeight: '5.5rem', marginRight: '-1rem' },
  }
})
