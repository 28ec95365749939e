import { IonLabel, IonListHeader } from '@ionic/react'

/** Above a card of rows. */
export const SectionHeader = ({ text }: { text: string }) => (
  <IonListHeader className="section-header">
    <IonLabel>{text}</IonLabel>
  </IonListHeader>
)

/** Above the rows of a list. */
export const ListHeader = ({ text }: { text?: string }) => (
  <IonListHeader>
    <IonLabel>{text}</IonLabel>
  </IonListHeader>
)
