import { DateTime } from 'luxon'
import { formatOrdinalDay } from '#/foundation/language/ordinalDay'

/** Days as "YYYY-MM-DD", Monday and Sunday. */
export interface IsoWeek {
  from: string
  to: string
}

const mondayOf = (date: string) => DateTime.fromISO(date).startOf('week')

export function getIsoWeekRange(date: string): IsoWeek {
  const monday = mondayOf(date)
  return { from: monday.toISODate()!, to: monday.plus({ days: 6 }).toISODate()! }
}

/** Monday first. */
export function daysOfWeek(date: string): string[] {
  const monday = mondayOf(date)
  return Array.from({ length: 7 }, (_, days) => monday.plus({ days }).toISODate()!)
}

/** 6th May - 12th May */
export function getWeekLabel(date: string): string {
  const monday = mondayOf(date)
  return [monday, monday.plus({ days: 6 })].map(formatOrdinalDay).join(' - ')
}

/** The Monday of the week before or after. */
export const neighbourWeek = (date: string, weeks: 1 | -1): string =>
  mondayOf(date).plus({ weeks }).toISODate()!
