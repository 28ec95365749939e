import { IonLabel, IonListHeader } from '@ionic/react'

/** Above a card of rows. */
export const SectionHeader = ({ text }: { text: string }) => (
  <IonListHeader className="section-header">
    <IonLabel>{text}</IonLabel>
  </IonListHeader>
)
