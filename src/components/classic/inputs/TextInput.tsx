import { useRef, useState, type HTMLAttributes } from 'react'
import { t } from '#/foundation/texts/translator'
import { InputFrame, type InputFrameOptions } from './InputFrame'
import { inputTextStyles } from './inputTextStyles'

export interface TextInputProps extends InputFrameOptions {
  value?: string | null
  /** Told of every keystroke. */
  onChange?: (text: string) => void
  onBlur?: () => void
  /** More than one line. */
  rows?: number
  /** The lines grow with the text. */
  autoExpand?: boolean
  /** The keyboard to type on. */
  inputMode?: HTMLAttributes<HTMLElement>['inputMode']
  /** What is typed stays unseen. */
  isNewPassword?: boolean
  dataTestId?: string
}

export function TextInput(props: TextInputProps) {
  const { value, onChange, onBlur, rows = 1, autoExpand = false, inputMode, dataTestId, ...other } = props
  const { isNewPassword = false, ...frame } = other
  const { placeholder, label, errorMessage, isDisabled, isReadOnly, ...frameBesideField } = frame
  const field = useRef<HTMLInputElement & HTMLTextAreaElement>(null)
  const [isFocused, setIsFocused] = useState(false)
  const { classes, cx } = inputTextStyles()
  const text = value ?? ''
  // Without `autoExpand` the field is as high as the text that it came with.
  const [firstText, setFirstText] = useState(text)
  if (!firstText && text && !isFocused) setFirstText(text)

  const fieldProps = {
    ref: field,
    value: text,
    placeholder,
    inputMode,
    disabled: isDisabled || isReadOnly,
    'aria-label': label && t(label),
    'aria-invalid': !!errorMessage,
    onChange: (event: { target: { value: string } }) => onChange?.(event.target.value),
    onFocus: () => setIsFocused(true),
    onBlur: () => {
      setIsFocused(false)
      onBlur?.()
    },
  }
  const readOnlyClass = isReadOnly && classes.readOnly
  return (
    <InputFrame
      onClear={() => onChange?.('')}
      {...frameBesideField}
      {...{ label, errorMessage, isDisabled, isReadOnly, isFocused }}
      onFocusChange={(isInside) => isInside && field.current?.focus()}
    >
      {rows > 1 ? (
        <div className={classes.lines} data-text={`${autoExpand ? text : firstText} `}>
          <textarea {...fieldProps} rows={rows} className={cx(classes.multiLine, readOnlyClass)} />
        </div>
      ) : (
        <input
          {...fieldProps}
          type={isNewPassword ? 'password' : 'text'}
          autoComplete={isNewPassword ? 'new-password' : undefined}
          className={cx(classes.oneLine, readOnlyClass)}
          data-testid={dataTestId}
        />
      )}
    </InputFrame>
  )
}
