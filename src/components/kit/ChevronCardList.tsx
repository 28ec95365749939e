import { IonIcon, IonList } from '@ionic/react'
import { chevronForward } from 'ionicons/icons'
import type { ReactNode } from 'react'
import { classNames } from './classNames'
import './ChevronCardList.css'

export interface ChevronCardListProps {
  onClick?: () => void
  className?: string
  children?: ReactNode
}

/** A card of rows that opens as one. */
export function ChevronCardList({ onClick, className, children }: ChevronCardListProps) {
  return (
    <div className={classNames('chevron-card-list', className)} onClick={onClick}>
      <IonList className="card-list">{children}</IonList>
      <div className="chevron-card-list-panel">
        <IonIcon icon={chevronForward} color="secondary" />
      </div>
    </div>
  )
}
