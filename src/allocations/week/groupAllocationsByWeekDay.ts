import type { LegacyAllocation } from '#/data/queryapi/records'
import { isoDatePart } from '#/util/dates'
import { isAtWork } from '../isAtWork'
import { daysOfWeek } from './isoWeek'

export interface WeekDay {
  /** "YYYY-MM-DD" */
  date: string
  allocations: LegacyAllocation[]
}

/** The seven days of the week around a date, in the order given; whoever is at work stands first. */
export function groupAllocationsByWeekDay(allocations: readonly LegacyAllocation[], date: string): WeekDay[] {
  const days = new Map(daysOfWeek(date).map((day) => [day, [] as LegacyAllocation[]]))
  for (const allocation of allocations) {
    const day = days.get(isoDatePart(allocation.date))
    if (isAtWork(allocation)) day?.unshift(allocation)
    else day?.push(allocation)
  }
  return [...days].map(([day, its]) => ({ date: day, allocations: its }))
}
