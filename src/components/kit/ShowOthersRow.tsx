import { IonItem } from '@ionic/react'
import './ShowOthersRow.css'

/** Ends a list of recommended records; behind it are all the others. */
export const ShowOthersRow = ({ text, onClick }: { text: string; onClick: () => void }) => (
  <IonItem button detail={false} lines="none" onClick={onClick}>
    <div className="show-others">{text}</div>
  </IonItem>
)
