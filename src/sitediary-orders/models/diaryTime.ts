import { DateTime } from 'luxon'

export const MINUTES_PER_HOUR = 60
export const MINUTES_PER_DAY = 1440

/** Whole minutes from the midnight of the diary's date, by the clock; an end on the next day is 1440 or more. */
export interface BlockTime {
  start: number
  end: number
  /** Untimed. */
  break: number
  /** Below 0 while somebody edits. */
  total: number
}

const twoDigits = (value: number) => String(value).padStart(2, '0')
const isNextDay = (minutes: number) => minutes >= MINUTES_PER_DAY
const onItsDay = (minutes: number) => (isNextDay(minutes) ? minutes - MINUTES_PER_DAY : minutes)

/** Of "07:30", and of what begins like it. */
export function parseTimeToMinutes(time: string): number {
  const [hours, minutes] = time.split(':')
  return Number.parseInt(hours!, 10) * MINUTES_PER_HOUR + Number.parseInt(minutes!, 10)
}

/** "07:30", of as many hours as there are. */
export const formatMinutesAsHours = (minutes: number): string =>
  `${twoDigits(Math.floor(minutes / MINUTES_PER_HOUR))}:${twoDigits(minutes % MINUTES_PER_HOUR)}`

/** "07:30" by the clock. */
export const formatMinutesAsTime = (minutes: number): string => formatMinutesAsHours(onItsDay(minutes))

/** "7:30AM", "1:00AM (+1)" on the next day. */
export function formatMinutesAs12Hour(minutes: number | null): string {
  if (minutes === null) return '--:--'
  const shown = onItsDay(minutes)
  const hour = Math.floor(shown / MINUTES_PER_HOUR)
  const time = `${hour % 12 || 12}:${twoDigits(shown % MINUTES_PER_HOUR)}${hour < 12 ? 'AM' : 'PM'}`
  return isNextDay(minutes) ? `${time} (+1)` : time
}

/** "7:30 H" */
export function formatDurationHours(minutes: number): string {
  const length = Math.abs(minutes)
  const text = `${Math.floor(length / MINUTES_PER_HOUR)}:${twoDigits(length % MINUTES_PER_HOUR)} H`
  return minutes < 0 ? `-${text}` : text
}

/** "2027-05-01T07:30", as the query API takes it. */
export function toDiaryDateTime(minutes: number, diaryDate: DateTime): string {
  const date = diaryDate.plus({ days: isNextDay(minutes) ? 1 : 0 })
  return `${date.toISODate()}T${formatMinutesAsTime(minutes)}`
}

/** In the device's zone. */
export const toDiaryInstant = (minutes: number, diaryDate: DateTime): DateTime =>
  DateTime.fromISO(diaryDate.toISODate()!).plus({ minutes })

/** By the clock that the text was written by, whatever zone or seconds follow. */
export const minutesOfDayFromDateTime = (dateTime: string): number => parseTimeToMinutes(dateTime.slice(11))

export const timeFromDateTime = (dateTime: string): string =>
  formatMinutesAsTime(minutesOfDayFromDateTime(dateTime))

/** An end before its start lies on the next day, whatever day it had before. */
export function makeBlockTime(start: number, end: number, breakMinutes: number): BlockTime {
  const timeOfDay = end % MINUTES_PER_DAY
  const shownEnd = timeOfDay < start ? timeOfDay + MINUTES_PER_DAY : timeOfDay
  return { start, end: shownEnd, break: breakMinutes, total: shownEnd - start - breakMinutes }
}

export const timeRangeFromTimes = (start: string, end: string, breakMinutes = '0'): BlockTime =>
  makeBlockTime(parseTimeToMinutes(start), parseTimeToMinutes(end), Number.parseInt(breakMinutes, 10))

export const timeRangeFromDateTimes = (start: string, end: string, breakMinutes = '0'): BlockTime =>
  timeRangeFromTimes(timeFromDateTime(start), timeFromDateTime(end), breakMinutes)

export function setBlockTimeField(
  field: 'start' | 'end' | 'break',
  minutes: number,
  time: BlockTime,
): BlockTime {
  const changed = { ...time, [field]: minutes }
  return makeBlockTime(changed.start, changed.end, changed.break)
}
