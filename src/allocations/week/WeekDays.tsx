import { type CSSProperties, useRef } from 'react'
import { ListMessage } from '#/components/classic/lists/ListMessage'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { useTurnWhenNear } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { makeFormattedDate } from '#/util/dates'
import { groupAllocationsByWeekDay, type WeekDay } from './groupAllocationsByWeekDay'
import { WeekCard } from './WeekCard'

interface WeekDaysProps {
  allocations: readonly LegacyAllocation[]
  /** Any of the week. */
  date: string
  onAllocationChange: () => void
}

/** The days of a week with their shifts. */
export function WeekDays({ allocations, date: inWeek, onAllocationChange }: WeekDaysProps) {
  // The device's own list holds other weeks too.
  const days = groupAllocationsByWeekDay(allocations, inWeek)
  if (days.every((day) => day.allocations.length === 0))
    return <ListMessage>{t('allocations.noallocations.week')}</ListMessage>
  return days.map((day) => <Day key={day.date} {...{ day, onAllocationChange }} />)
}

function Day({
  day: { date, allocations },
  onAllocationChange,
}: Pick<WeekDaysProps, 'onAllocationChange'> & { day: WeekDay }) {
  const place = useRef<HTMLDivElement>(null)
  const isDrawn = useTurnWhenNear(place, '#scroll-area')
  return (
    <section
      id={date}
      className="card-group no-margin"
      style={{ '--cards': allocations.length } as CSSProperties}
    >
      <h2 className="card-group-title">{makeFormattedDate(date).as('longStringDate')}</h2>
      {isDrawn ? (
        allocations.map((allocation) => (
          <WeekCard key={allocation.id} {...{ allocation, onAllocationChange }} />
        ))
      ) : (
        <div ref={place} className="week-day-place" aria-busy={allocations.length > 0} />
      )}
      {allocations.length === 0 && <ListMessage>{t('allocations.noallocations.day')}</ListMessage>}
    </section>
  )
}
