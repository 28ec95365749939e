import { IonLabel, IonSegment, IonSegmentButton } from '@ionic/react'

export interface SegmentedControlProps<Value extends string> {
  value: Value
  onChange: (value: Value) => void
  options: readonly { value: Value; label: string }[]
}

export function SegmentedControl<Value extends string>({
  value,
  onChange,
  options,
}: SegmentedControlProps<Value>) {
  return (
    <IonSegment value={value} onIonChange={(event) => onChange(event.detail.value as Value)}>
      {options.map((option) => (
        <IonSegmentButton key={option.value} value={option.value}>
          <IonLabel className="body-3">{option.label}</IonLabel>
        </IonSegmentButton>
      ))}
    </IonSegment>
  )
}
