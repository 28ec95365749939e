import type { CSSProperties } from 'react'
import { ListMessage } from '#/components/classic/lists/ListMessage'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { makeFormattedDate } from '#/util/dates'
import { groupAllocationsByWeekDay } from './groupAllocationsByWeekDay'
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
  return days.map((day) => (
    <section
      key={day.date}
      id={day.date}
      className="card-group no-margin"
      style={{ '--cards': day.allocations.length } as CSSProperties}
    >
      <h2 className="card-group-title">{makeFormattedDate(day.date).as('longStringDate')}</h2>
      {day.allocations.map((allocation) => (
        <WeekCard key={allocation.id} {...{ allocation, onAllocationChange }} />
      ))}
      {day.allocations.length === 0 && <ListMessage>{t('allocations.noallocations.day')}</ListMessage>}
    </section>
  ))
}
