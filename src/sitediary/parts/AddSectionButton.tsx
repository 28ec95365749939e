import { IonButton } from '@ionic/react'
import './AddSectionButton.css'

/** Stands in place of a section that has nothing in it yet. */
export const AddSectionButton = ({ text, onClick }: { text: string; onClick: () => void }) => (
  <IonButton fill="outline" className="rounded add-section-button" onClick={onClick}>
    {text}
  </IonButton>
)
