import { IonItem, IonLabel } from '@ionic/react'
import { useRef } from 'react'
import { SwipeTutorial } from '#/components/kit/swipe/SwipeTutorial'
import { t } from '#/foundation/texts/translator'
import type { AllocationRow } from './AllocationRow'
import { ResourceAvatar } from './ResourceAvatar'
import './AllocationAvatarItem.css'

/** What a row of an allocation says. */
export const AllocationLabel = ({ worker, asset }: Omit<AllocationRow, 'id'>) => (
  <>
    <ResourceAvatar worker={worker} asset={asset} />
    <IonLabel>
      <div className="body-1 ellipsis">{(worker ?? asset)?.name}</div>
      {worker && asset && <div className="caption ellipsis">{asset.name}</div>}
    </IonLabel>
  </>
)

interface AllocationAvatarItemProps {
  row: AllocationRow
  /** Without it the row can't be opened. */
  onClick?: () => void
  onRemove: () => void
}

const collapse = { duration: 200, easing: 'ease-out', fill: 'forwards' } as const

/** Who or what is on a shift; the row slides aside for its removal. */
export function AllocationAvatarItem({ row, onClick, onRemove }: AllocationAvatarItemProps) {
  const element = useRef<HTMLDivElement>(null)

  const remove = () => {
    const { current } = element
    if (!current || current.inert) return
    current.inert = true
    const { finished } = current.animate([{ height: `${current.offsetHeight}px` }, { height: 0 }], collapse)
    void finished.then(onRemove)
  }
  return (
    <div ref={element} role="listitem" className="allocation-avatar-item">
      <SwipeTutorial
        tutorialID="shift-allocations"
        right={[{ text: t('Remove'), onPress: remove, className: 'delete' }]}
      >
        <IonItem button={!!onClick} detail={!!onClick} onClick={onClick}>
          <AllocationLabel {...row} />
        </IonItem>
      </SwipeTutorial>
    </div>
  )
}
