import { DateTime } from 'luxon'
import type { FilterValues } from './filterFields'

/** None while the year is being typed: 2, 20 and 202 are years, too. */
const day = (value: unknown) =>
  typeof value === 'string' && !value.startsWith('0') ? value.slice(0, 10) : ''

const addMonths = (date: string, months: number) =>
  DateTime.fromISO(date).plus({ months }).toFormat('yyyy-MM-dd')

/** Keeps the two dates within three months: the one that was not touched gives way. */
export function restrictToThreeMonths(next: FilterValues, current: FilterValues): FilterValues {
  const [from, to] = [day(current.dateFrom), day(current.dateTo)]
  if (day(next.dateFrom) && day(next.dateFrom) !== from) {
    const limit = addMonths(day(next.dateFrom), 3)
    return { ...next, dateTo: !to || to > limit ? limit : current.dateTo }
  }
  if (day(next.dateTo) && day(next.dateTo) !== to) {
    const limit = addMonths(day(next.dateTo), -3)
    return { ...next, dateFrom: !from || from < limit ? limit : current.dateFrom }
  }
  return next
}

export type RequiredDates = { readonly [Name in 'date' | 'dateFrom' | 'dateTo']?: boolean }

/** A required date that was emptied comes back. */
export function keepRequiredDates(
  next: FilterValues,
  current: FilterValues,
  isRequired: RequiredDates,
): FilterValues {
  const kept = (['date', 'dateFrom', 'dateTo'] as const).filter((name) => isRequired[name] && !next[name])
  return { ...next, ...Object.fromEntries(kept.map((name) => [name, current[name]])) }
}
