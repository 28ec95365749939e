/*
 * Renders one shift as a button: its time by the clock of the site, the role, the description and
 * how well it is staffed. The colours of the icons come from the fulfilment status, the numbers
 * from the counts beside it. It keeps no state, and leaves what a tap does to the parent.
 */
import { IonIcon } from '@ionic/react'
import { chevronForward, construct, people } from 'ionicons/icons'
import type { OrderShiftFragment } from '#/data/dashboard/documents'
import { shiftTimeRangeText } from '../shiftTimes'
import { fulfilmentColor } from './fulfilment'
import './ShiftCard.css'

interface ShiftCardProps {
  shift: OrderShiftFragment
  onClick: () => void
}

/** A shift with how many work on it, and how many should. */
export function ShiftCard({ shift, onClick }: ShiftCardProps) {
  const { startAt, endAt, workerRole, description, workersStatus, assetsStatus } = shift
  // With 3 of 5 people and the status UNDER, the icon turns "warning" beside "3 / 5". Without a
  // status for workers the icon stays, in "medium" and without numbers. The machines vanish
  // altogether without a status, and show only how many are allocated.
  return (
    // Plain elements: an order may have hundreds of shifts.
    <button type="button" className="shift-card card-list" onClick={onClick}>
      <div className="shift-card-texts">
        <div className="body-3 shift-card-time">{shiftTimeRangeText(startAt, endAt)}</div>
        <div className="headline-4">{workerRole?.name}</div>
        <div className="body-3">{description}</div>
        <div className="body-3 shift-card-counts">
          <span>
            <IonIcon icon={people} color={fulfilmentColor(workersStatus?.status)} />
            {workersStatus && `${workersStatus.allocated} / ${workersStatus.required}`}
          </span>
          {assetsStatus && (
            <span>
              <IonIcon icon={construct} color={fulfilmentColor(assetsStatus.status)} />
              {assetsStatus.allocated}
            </span>
          )}
        </div>
      </div>
      <IonIcon icon={chevronForward} color="secondary" />
    </button>
  )
}
