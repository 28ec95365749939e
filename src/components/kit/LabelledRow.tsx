import { IonItem, IonLabel } from '@ionic/react'
import type { ReactNode } from 'react'
import './LabelledRow.css'

/** A label and its input side by side. */
export function LabelledRow({ label, children }: { label: string; children: ReactNode }) {
  return (
    <IonItem className="labelled-row">
      <IonLabel>{label}</IonLabel>
      {children}
    </IonItem>
  )
}
