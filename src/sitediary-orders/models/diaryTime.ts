import { DateTime } from 'luxon'
import { formatClockHours, formatDecimalHours, padTwoDigits } from '#/util/dateFormatters'
import { halfOfDay } from '#/util/inWords'
import {
  dateTimeAt,
  dayOfMinutes,
  formatTimeOfDay,
  minutesFrom,
  parseTimeToMinutes,
  placeEnd,
  timeOfMinutes,
  type ClockSpan,
} from '#/util/typedTimes'

export const MINUTES_PER_HOUR = 60

/** From the midnight of the diary's date. */
export interface BlockTime extends ClockSpan {
  /** Untimed. */
  break: number
  /** Below 0 while somebody edits. */
  total: number
}

/** "07:30", of as many hours as there are. */
export const formatMinutesAsHours = (minutes: number): string => formatClockHours(minutes / MINUTES_PER_HOUR)

/** "07:30" by the clock. */
export const formatMinutesAsTime = formatTimeOfDay

/** "7:30AM", "1:00AM (+1)" on the next day. */
export function formatMinutesAs12Hour(minutes: number | null): string {
  if (minutes === null) return '--:--'
  const shown = timeOfMinutes(minutes)
  const day = dayOfMinutes(minutes)
  const hour = Math.floor(shown / MINUTES_PER_HOUR)
  const time = `${hour % 12 || 12}:${padTwoDigits(shown % MINUTES_PER_HOUR)}${halfOfDay(hour)}`
  return day ? `${time} (${day > 0 ? '+' : ''}${day})` : time
}

/** "7:30 H" */
export const formatDurationHours = (minutes: number): string =>
  `${formatDecimalHours(minutes / MINUTES_PER_HOUR)} H`

/** "2027-05-01T07:30", as the query API takes it. */
export const toDiaryDateTime = (minutes: number, diaryDate: DateTime): string =>
  dateTimeAt(diaryDate.toISODate()!, minutes)

/** In the device's zone. */
export const toDiaryInstant = (minutes: number, diaryDate: DateTime): DateTime =>
  DateTime.fromISO(toDiaryDateTime(minutes, diaryDate))

/** "07:30", by the clock that the text was written by, whatever zone or seconds follow. */
export const timeFromDateTime = (dateTime: string): string => dateTime.slice(11, 16)

export const withTotal = (time: Omit<BlockTime, 'total'>): BlockTime => ({
  ...time,
  total: time.end - time.start - time.break,
})

/** Times that only touch don't clash. */
export const isAtOnce = (one: ClockSpan, other: ClockSpan): boolean =>
  one.start < other.end && other.start < one.end

/** Hours that are booked for a code. */
export const bookedTime = (start: number, total: number): BlockTime =>
  withTotal({ start, end: start + total, break: 0 })

/** An end before its start lies on the next day, whatever day it had before. */
const makeBlockTime = (start: number, typedEnd: number, breakMinutes: number): BlockTime =>
  withTotal({ start, end: placeEnd(typedEnd, start), break: breakMinutes })

export const timeRangeFromTimes = (start: string, end: string, breakMinutes = '0'): BlockTime =>
  makeBlockTime(parseTimeToMinutes(start), parseTimeToMinutes(end), Number.parseInt(breakMinutes, 10))

/** What the server has, by the clock of the site, on the days on which it lies. */
export function timeRangeFromDateTimes(
  date: string,
  times: { start_datetime: string; end_datetime: string },
  breakMinutes = '0',
): BlockTime {
  const [start, end] = [minutesFrom(date, times.start_datetime), minutesFrom(date, times.end_datetime)]
  return withTotal({ start, end, break: Number.parseInt(breakMinutes, 10) })
}

/** What is not given stays; the end follows another start over midnight and back. */
export function changeBlockTime(time: BlockTime, changes: Partial<BlockTime>): BlockTime {
  const changed = { ...time, ...changes }
  const { start, end } = changed
  const isMoved = start !== time.start || end !== time.end
  return isMoved ? makeBlockTime(start, end, changed.break) : withTotal(changed)
}

export const setBlockTimeField = (
  field: 'start' | 'end' | 'break',
  minutes: number,
  time: BlockTime,
): BlockTime => changeBlockTime(time, { [field]: minutes })
