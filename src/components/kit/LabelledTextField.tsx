/*
 * A text input bound to a form field by its name. It has no state of its own: each keystroke goes
 * to the field and comes back as `value`. An emptied input stores an empty text, not undefined as
 * the date field does.
 */
import { IonInput } from '@ionic/react'
import { classNames } from './classNames'
import { LabelledRow } from './LabelledRow'
import { useBoundField } from './useBoundField'

export interface LabelledTextFieldProps {
  name: string
  label: string
  placeholder?: string
}

export function LabelledTextField({ name, label, placeholder }: LabelledTextFieldProps) {
  const [value, change] = useBoundField<string>(name)
  return (
    <LabelledRow label={label}>
      <IonInput
        aria-label={label}
        name={name}
        className={classNames(!value && 'empty')}
        value={value}
        placeholder={placeholder}
        onIonInput={(event) => change(event.detail.value ?? '')}
      />
    </LabelledRow>
  )
}
