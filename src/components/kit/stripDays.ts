import type { DateTime } from 'luxon'
import { calendarBounds } from '#/util/dates'

const millisecondsPerDay = 86_400_000

/** Whole days between two dates of the calendar, however long the days between them were. */
const daysBetween = (from: DateTime, to: DateTime) =>
  (Date.UTC(to.year, to.month - 1, to.day) - Date.UTC(from.year, from.month - 1, from.day)) /
  millisecondsPerDay

export interface StripDays {
  count: number
  indexOf: (date: DateTime) => number
  at: (index: number) => DateTime | undefined
}

/** The days of a date strip by their place in it. */
export function stripDays(): StripDays {
  const { earliest, latest } = calendarBounds()
  const count = daysBetween(earliest, latest) + 1
  const made: DateTime[] = []
  return {
    count,
    indexOf: (date) => daysBetween(earliest, date),
    at: (index) =>
      index >= 0 && index < count ? (made[index] ??= earliest.plus({ days: index })) : undefined,
  }
}
