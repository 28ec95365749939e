/*
 * Draws a labelled row whose value is plain text, a single-line input or a text area that grows.
 * `ItemField` builds the frame of label, icons and chevron, and hands all its props to `Value`,
 * which chooses the form. Nothing is stored here: typing reaches the caller as the raw event of
 * `onChange`, and the caller's `value` is what is shown.
 */
import { IonIcon, IonInput, IonText, IonTextarea } from '@ionic/react'
import { chevronForward } from 'ionicons/icons'
import type { ComponentProps, ReactNode } from 'react'
import { classNames } from './classNames'
import { FieldRow, type RowLook } from './FieldRow'
import './ItemField.css'

export interface ItemFieldProps extends RowLook {
  /**
   * Without it the placeholder names the input for screen readers.
   */
  label?: string
  value?: string | null
  /**
   * Gives plain text, unless `isReadOnlyTextArea` is on too, which wins.
   */
  readonly?: boolean
  /** Read-only, in the primary colour. */
  readonlyPrimary?: boolean
  /** A colour name of the kit. */
  readonlyTextColor?: string
  /**
   * Colours plain text only, and only when `readonlyTextColor` is missing.
   */
  isSelected?: boolean
  /** For long texts. */
  isReadOnlyTextArea?: boolean
  /** Makes the input a single line of that type; without it the input grows with its text. */
  type?: ComponentProps<typeof IonInput>['type']
  /**
   * Reaches only the single-line input, as does `min`.
   */
  inputMode?: ComponentProps<typeof IonInput>['inputmode']
  placeholder?: string
  /** Each keystroke. */
  onChange?: (event: CustomEvent<{ value?: string | null }>) => void
  onFocus?: () => void
  onBlur?: () => void
  /** Of a number. */
  min?: number
  /**
   * Marks the inputs; plain text ignores it.
   */
  hasError?: boolean
  /**
   * Shown only below plain text, not below an input.
   */
  message?: string
  noWrap?: boolean
  iconStart?: string
  /** A picture that is no icon of the kit. */
  start?: ReactNode
  iconStartColor?: string
  iconEnd?: string
  iconEndColor?: string
  /**
   * Shows the chevron only when there is a `label` as well.
   */
  navigationIndicator?: boolean
  /**
   * Stands below the value, inside the same row.
   */
  children?: ReactNode
}

/** A labelled row that shows a value or lets the user type it. */
export function ItemField(props: ItemFieldProps) {
  const { label, iconStart, iconEnd, noLine, singleItem, className } = props
  return (
    <FieldRow
      {...{ label, noLine, singleItem, className }}
      end={
        label &&
        props.navigationIndicator && (
          <IonIcon icon={chevronForward} color="secondary" className="field-row-chevron" />
        )
      }
    >
      <div className="field-row-value">
        {props.start}
        {iconStart && (
          <IonIcon
            icon={iconStart}
            className="item-field-start"
            style={{ color: props.iconStartColor ?? 'black' }}
          />
        )}
        <Value {...props} />
        {iconEnd && (
          <IonIcon
            icon={iconEnd}
            className="item-field-end"
            style={{ color: props.iconEndColor ?? 'black' }}
          />
        )}
      </div>
      {props.children}
    </FieldRow>
  )
}

/**
 * Chooses the form in a fixed order. `isReadOnlyTextArea` comes first and gives a locked text
 * area; then `readonly` or `readonlyPrimary` gives plain text; then a `type` gives the single-line
 * input; what is left gets the growing text area. So `type: 'number'` with `readonly` is plain
 * text.
 */
function Value(props: ItemFieldProps) {
  const { label, value, placeholder, isReadOnlyTextArea, type } = props
  const isText = !isReadOnlyTextArea && (props.readonly || props.readonlyPrimary)

  if (isText) {
    // A colour from the caller comes before the primary colour, and that before dark.
    const color = props.readonlyTextColor ?? (props.isSelected || props.readonlyPrimary ? 'primary' : 'dark')
    return (
      <div className={classNames('item-field-text', props.noWrap && 'no-wrap')}>
        <IonText color={color} className={classNames('body-1', props.noWrap && 'ellipsis')}>
          {value}
        </IonText>
        {props.message && <div className="caption">{props.message}</div>}
      </div>
    )
  }

  // Shared by both inputs, so they look and report alike. `onIonInput` fires while typing, whereas
  // Ionic's `ionChange` would wait until the value is committed.
  const common = {
    'aria-label': label ?? placeholder,
    className: classNames(
      'body-1 item-field-input',
      isReadOnlyTextArea && 'dark',
      props.hasError && 'danger',
    ),
    value,
    placeholder,
    onIonInput: props.onChange,
    onIonFocus: props.onFocus,
    onIonBlur: props.onBlur,
  }
  return type && !isReadOnlyTextArea ? (
    <IonInput {...common} type={type} inputmode={props.inputMode} min={props.min} />
  ) : (
    <IonTextarea {...common} autoGrow rows={1} readonly={isReadOnlyTextArea} />
  )
}
