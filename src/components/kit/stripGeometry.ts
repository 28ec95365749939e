import { DateTime } from 'luxon'
import { calendarBounds } from '#/app/util/dates'

/** Pixels from one card of a date strip to the next. */
export const cardAdvance = 68

const millisecondsPerDay = 86_400_000

/** Whole days between two dates of the calendar, however long the days between them were. */
const daysBetween = (from: DateTime, to: DateTime) =>
  (Date.UTC(to.year, to.month - 1, to.day) - Date.UTC(from.year, from.month - 1, from.day)) /
  millisecondsPerDay

/** The days of a strip by their place in it. */
export function stripDays() {
  const { earliest, latest } = calendarBounds()
  const count = daysBetween(earliest, latest) + 1
  return {
    count,
    indexOf: (date: DateTime) => daysBetween(earliest, date),
    at: (index: number): DateTime | undefined =>
      index >= 0 && index < count ? earliest.plus({ days: index }) : undefined,
  }
}

/** The scroll offset at which a card stands in the middle of the screen. */
export const centringOffset = (index: number, width: number) =>
  index * cardAdvance - width / 2 + cardAdvance / 2

export const centreIndex = (offset: number, width: number) =>
  Math.round(offset / cardAdvance) + Math.floor(width / 2 / cardAdvance)
