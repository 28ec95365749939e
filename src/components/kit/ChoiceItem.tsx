import { IonItem, IonLabel } from '@ionic/react'
import type { ReactNode } from 'react'
import { classNames } from './classNames'

interface ChoiceItemProps {
  isChosen: boolean
  /** A picture. */
  start?: ReactNode
  onClick: () => void
  children: ReactNode
}

/** A row of a list from which something is chosen. */
export const ChoiceItem = ({ isChosen, start, onClick, children }: ChoiceItemProps) => (
  <IonItem button detail={false} className={classNames(isChosen && 'selected')} onClick={onClick}>
    {start && <div slot="start">{start}</div>}
    <IonLabel>{children}</IonLabel>
  </IonItem>
)
