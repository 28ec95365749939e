import { IonItem } from '@ionic/react'
import './EmptyListMessage.css'

/** Stands where a list or a picker has nothing to show. */
export function EmptyListMessage({ message }: { message: string }) {
  return (
    <IonItem lines="none" className="empty-list-message">
      <div>{message}</div>
    </IonItem>
  )
}
