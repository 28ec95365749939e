import { IonItemDivider, IonLabel, IonSkeletonText } from '@ionic/react'
import type { ReactNode } from 'react'
import { formatHugeDate } from '#/util/dates'
import { groupByDay } from './shiftTimes'
import './ShiftDays.css'

interface ShiftDaysProps<Shift> {
  shifts: readonly Shift[]
  renderShift: (shift: Shift) => ReactNode
}

/** Cards of shifts, each under its day. */
export const ShiftDays = <Shift extends { startAt: string | null }>({
  shifts,
  renderShift,
}: ShiftDaysProps<Shift>) =>
  groupByDay(shifts).map(([day, shiftsOfDay]) => (
    <section key={day}>
      <IonItemDivider>
        <IonLabel>{formatHugeDate(day)}</IonLabel>
      </IonItemDivider>
      <div className="shift-day">{shiftsOfDay.map(renderShift)}</div>
    </section>
  ))

/** Stands in for a day while the shifts load. */
export const ShiftDaySkeleton = ({ cards }: { cards: number }) => (
  <section aria-busy="true">
    <IonItemDivider>
      <IonSkeletonText animated style={{ width: '50%' }} />
    </IonItemDivider>
    <div className="shift-day">
      {Array.from({ length: cards }, (_, card) => (
        <ShiftCardSkeleton key={card} />
      ))}
    </div>
  </section>
)

export const ShiftCardSkeleton = () => (
  <div className="card-list shift-card-skeleton">
    {['45%', '60%', '85%', '30%'].map((width) => (
      <IonSkeletonText key={width} animated style={{ width }} />
    ))}
  </div>
)
