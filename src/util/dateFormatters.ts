import { DateTime } from 'luxon'
import { dateInWords } from './inWords'
import { plainBlanks } from './plainBlanks'
import { serverNow } from './serverTime'

/** As it is written in the text. In UTC no hour of the clock is missing, as it may be where the device is. */
const asWritten = (iso: string) => DateTime.fromISO(iso.slice(0, 16), { zone: 'utc' })

/** Tue, May 7 */
export const formatShortDay = (date: DateTime): string => dateInWords(date, 'ccc, LLL d')

/** Tue, May 7 */
export const formatShortDate = (iso: string): string => formatShortDay(DateTime.fromISO(iso))

/** Tue, 07 May 2024 */
export const formatWeekdayDate = (iso: string): string =>
  dateInWords(DateTime.fromISO(iso), 'ccc, dd LLL yyyy')

/** Tuesday, May 7, 2024 */
export const formatHugeDate = (iso: string): string =>
  plainBlanks(DateTime.fromISO(iso).toLocaleString(DateTime.DATE_HUGE))

/** May 7, 2024, the month in full */
export const formatFullDate = (iso: string): string =>
  plainBlanks(DateTime.fromISO(iso).toLocaleString(DateTime.DATE_FULL))

/** May 7, 2024, the month shortened */
export const formatMediumDate = (iso: string): string =>
  plainBlanks(DateTime.fromISO(iso).toLocaleString(DateTime.DATE_MED))

const longDate = { weekday: 'long', month: 'short', day: 'numeric' } as const

/** Tuesday, May 7, 2024, the month shortened */
export const formatLongDateWithYear = (date: Date): string =>
  plainBlanks(DateTime.fromJSDate(date).toLocaleString({ ...longDate, year: 'numeric' }))

/** Tuesday, May 7 */
export const formatLongDate = (date: Date): string =>
  plainBlanks(DateTime.fromJSDate(date).toLocaleString(longDate))

/** The day in the device's zone, as YYYY-MM-DD. */
export const toIsoDate = (iso: string): string => DateTime.fromISO(iso).toFormat('yyyy-MM-dd')

/** 6:30 AM */
export const formatTime = (dateTime: DateTime): string => plainBlanks(dateTime.toFormat('h:mm a'))

/** The wall time that is written in the text, wherever the device is. */
export const formatIsoTime = (iso: string): string => formatTime(asWritten(iso))

/** The end of something: 3:00 PM, and on another day than its start 3:00 AM (Wed 8 May). */
export function formatEndTime(start: string, end: string): string {
  const time = asWritten(end)
  const day = isoDatePart(start) === isoDatePart(end) ? '' : ` (${dateInWords(time, 'ccc d LLL')})`
  return formatTime(time) + day
}

/** What has lasted a day or more would read as an hour or so: its end tells the day. */
export function formatTimeRange(start: string, end: string): string {
  const isLong = asWritten(end).diff(asWritten(start)).as('days') >= 1
  return `${formatIsoTime(start)} - ${isLong ? formatEndTime(start, end) : formatIsoTime(end)}`
}

/** "Jan 04, 2027 - 1:07 pm", of Unix seconds. */
export function formatPreciseTime(seconds: number): string {
  const time = DateTime.fromSeconds(seconds)
  return `${dateInWords(time, 'LLL dd, yyyy')} - ${formatTime(time).toLowerCase()}`
}

/** "Mon, 4 Jan" */
export const formatDayAndMonth = (dateTime: DateTime): string => dateInWords(dateTime, 'ccc, d LLL')

export const padTwoDigits = (value: number): string => String(value).padStart(2, '0')

/** 7.5 hours as 7:30 */
export function formatDecimalHours(hours: number): string {
  const minutes = Math.round(Math.abs(hours) * 60)
  return `${hours < 0 && minutes ? '-' : ''}${Math.floor(minutes / 60)}:${padTwoDigits(minutes % 60)}`
}

/** 7.5 hours as 07:30; nothing is less than 00:00. */
export const formatClockHours = (hours: number): string =>
  formatDecimalHours(Math.max(hours, 0)).padStart(5, '0')

export const formatDateTime = (iso: string): string =>
  `${formatFullDate(iso)}, ${formatTime(DateTime.fromISO(iso))}`

/** The day as it is written in the text. */
export const isoDatePart = (iso: string): string => iso.slice(0, 10)

/** The second now, by the servers' clock as far as it is known, with the device's offset, and the name of its zone. */
export function localNowWithZone(): [now: string, zoneName: string] {
  const now = DateTime.fromMillis(serverNow()).startOf('second')
  return [now.toISO({ suppressMilliseconds: true })!, now.zoneName!]
}
