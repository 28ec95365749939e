import { DateTime } from 'luxon'
import { daysInRange } from '#/util/dates'
import { sessionVar } from '#/util/sessionVar'

/** The days that are fetched, and kept on the device, on each side of the selected one. */
export const dailyLogFetchDays = 7
/** A bound that is nearly right is kept, so that the same days are not asked for under ever new names. */
const NEAR_DAYS = 4

export interface DateRange {
  startAt: string
  endAt: string
}

/** Every date from the first to the last, both included. */
export const datesOf = ({ startAt, endAt }: DateRange): string[] =>
  daysInRange(DateTime.fromISO(startAt), DateTime.fromISO(endAt)).map((day) => day.toISODate()!)

export const selectedDailyLogDate = sessionVar(() => DateTime.now().toISODate())
export const resetSelectedDailyLogDate = () => selectedDailyLogDate(DateTime.now().toISODate())
export const lastFetchedDailyLogRange = sessionVar<Partial<DateRange>>({})

const near = (date: DateTime, previous: string | undefined): string => {
  const isNear = !!previous && Math.abs(DateTime.fromISO(previous).diff(date, 'days').days) <= NEAR_DAYS
  return isNear ? previous : date.toISODate()!
}

/** The window of the daily log around a day. */
export function getDailyLogFetchRange(selected: string, previous: Partial<DateRange> = {}): DateRange {
  const day = DateTime.fromISO(selected)
  return {
    startAt: near(day.minus({ days: dailyLogFetchDays }), previous.startAt),
    endAt: near(day.plus({ days: dailyLogFetchDays }), previous.endAt),
  }
}

/** The seven days around a time, as YYYY-MM-DD. */
export const datesAround = (time: DateTime): string[] =>
  [-3, -2, -1, 0, 1, 2, 3].map((days) => time.plus({ days }).toISODate()!)

export const datesAroundToday = (): string[] => datesAround(DateTime.now())
