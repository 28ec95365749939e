/*
 * A number input bound to a form field by its name. It keeps the typed text beside the stored
 * number and shows the text only while both mean the same, so a value set from elsewhere still
 * gets through.
 */
import { IonInput } from '@ionic/react'
import { useState, type ComponentProps } from 'react'
import { classNames } from './classNames'
import { selectOnEntry } from './selectOnEntry'
import { LabelledRow } from './LabelledRow'
import { useBoundField } from './useBoundField'

export interface LabelledNumberFieldProps {
  name: string
  label: string
  placeholder?: string
  required?: boolean
  min?: number
  inputmode?: ComponentProps<typeof IonInput>['inputmode']
}

export function LabelledNumberField({ name, label, ...input }: LabelledNumberFieldProps) {
  const [value, change] = useBoundField<number>(name)
  // What was typed stays as long as it means the stored number: an emptied input does not jump to "0".
  const [typed, setTyped] = useState<string>()
  // Typing "1.50" stores 1.5, and as both are equal "1.50" stays in view. If the form then sets 7,
  // they differ and 7 is shown.
  const shown = typed !== undefined && Number(typed) === value ? typed : value
  return (
    <LabelledRow label={label}>
      <IonInput
        {...input}
        aria-label={label}
        name={name}
        type="number"
        className={classNames(!value && 'empty')}
        value={shown}
        onIonFocus={(event) => void selectOnEntry(event)}
        onIonInput={(event) => {
          const text = event.detail.value ?? ''
          setTyped(text)
          // An emptied input stores 0, since `Number('')` is 0.
          change(Number(text))
        }}
      />
    </LabelledRow>
  )
}
