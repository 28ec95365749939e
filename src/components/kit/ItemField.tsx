import { IonIcon, IonInput, IonText, IonTextarea } from '@ionic/react'
import type { ComponentProps, ReactNode } from 'react'
import { classNames } from './classNames'
import { FieldRow, type RowLook } from './FieldRow'
import './ItemField.css'

export interface ItemFieldProps extends RowLook {
  label?: string
  value?: string | null
  readonly?: boolean
  /** A colour name of the kit. */
  readonlyTextColor?: string
  /** For long texts. */
  isReadOnlyTextArea?: boolean
  /** Makes the input a single line of that type; without it the input grows with its text. */
  type?: ComponentProps<typeof IonInput>['type']
  inputMode?: ComponentProps<typeof IonInput>['inputmode']
  placeholder?: string
  /** Each keystroke. */
  onChange?: (event: CustomEvent<{ value?: string | null }>) => void
  onFocus?: () => void
  onBlur?: () => void
  /** Of a number. */
  min?: number
  hasError?: boolean
  noWrap?: boolean
  /** A picture that is no icon of the kit. */
  start?: ReactNode
  iconEnd?: string
  children?: ReactNode
}

/** A labelled row that shows a value or lets the user type it. */
export function ItemField(props: ItemFieldProps) {
  const { label, iconEnd, noLine, singleItem, className } = props
  return (
    <FieldRow {...{ label, noLine, singleItem, className }}>
      <div className="field-row-value">
        {props.start}
        <Value {...props} />
        {iconEnd && <IonIcon icon={iconEnd} className="item-field-end" style={{ color: 'black' }} />}
      </div>
      {props.children}
    </FieldRow>
  )
}

function Value(props: ItemFieldProps) {
  const { label, value, placeholder, isReadOnlyTextArea, type } = props
  if (props.readonly && !isReadOnlyTextArea)
    return (
      <div className={classNames('item-field-text', props.noWrap && 'no-wrap')}>
        <IonText
          color={props.readonlyTextColor ?? 'dark'}
          className={classNames('body-1', props.noWrap && 'ellipsis')}
        >
          {value}
        </IonText>
      </div>
    )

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
