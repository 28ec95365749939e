import { IonItemDivider, IonLabel, IonSkeletonText } from '@ionic/react'
import { useDeferredValue, useLayoutEffect, useRef, type ReactNode } from 'react'
import { RouteStore } from '#/state/navigation/RouteStore'
import { formatHugeDate, isoDatePart } from '#/util/dates'
import { shiftsByDate } from './shiftTimes'
import './ShiftDays.css'

/** More than a phone's screen holds. */
const firstShifts = 12

interface ShiftDaysProps<Shift> {
  shifts: readonly Shift[]
  renderShift: (shift: Shift) => ReactNode
  /** "YYYY-MM-DD": the list opens at this day, or at the next one with work. */
  firstDay?: string
}

/** Cards of shifts, each under its day. */
export function ShiftDays<Shift extends { startAt: string | null }>({
  shifts,
  renderShift,
  firstDay = '',
}: ShiftDaysProps<Shift>) {
  // An order may have hundreds: the first screen doesn't wait for them, unless the user comes back to one further down.
  const isBack = RouteStore.lastAction === 'pop'
  const first = Math.max(
    0,
    shifts.findIndex(({ startAt }) => startAt && isoDatePart(startAt) >= firstDay),
  )
  const drawn = useDeferredValue(shifts, isBack ? shifts : shifts.slice(first, first + firstShifts))
  const days = shiftsByDate(drawn)
  const opening = firstDay && days.find(([day]) => day >= firstDay)?.[0]

  const openingSection = useRef<HTMLElement>(null)
  const hasOpened = useRef(isBack)
  useLayoutEffect(() => {
    if (hasOpened.current || drawn !== shifts) return
    hasOpened.current = true
    openingSection.current?.scrollIntoView()
  }, [drawn, shifts])
  return days.map(([day, shiftsOfDay]) => (
    <section key={day} ref={day === opening ? openingSection : undefined}>
      <IonItemDivider>
        <IonLabel>{formatHugeDate(day)}</IonLabel>
      </IonItemDivider>
      <div className="shift-day">{shiftsOfDay.map(renderShift)}</div>
    </section>
  ))
}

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
