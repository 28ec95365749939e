import { DateTime, FixedOffsetZone, type Zone } from 'luxon'
import { padTwoDigits } from './dateFormatters'
import { isWholeRange, type PartialTimeRange } from './timeRanges'

/**
 * Which moment a time means that was typed without its day. All is counted by the site's clock, in minutes from the
 * midnight with which the record's day begins: -60 is 11 PM of the evening before, 1500 is 1 AM of the next day.
 */
export interface ClockSpan {
  start: number
  end: number
}

export const MINUTES_PER_DAY = 1440

export const dayOfMinutes = (minutes: number): number => Math.floor(minutes / MINUTES_PER_DAY)
export const timeOfMinutes = (minutes: number): number => minutes - dayOfMinutes(minutes) * MINUTES_PER_DAY

/** Of "07:30", and of what begins like it. */
export function parseTimeToMinutes(time: string): number {
  const [hours, minutes] = time.split(':')
  return Number.parseInt(hours!, 10) * 60 + Number.parseInt(minutes!, 10)
}

/** "07:30" by the clock, of any day. */
export function formatTimeOfDay(minutes: number): string {
  const time = timeOfMinutes(minutes)
  return `${padTwoDigits(Math.floor(time / 60))}:${padTwoDigits(time % 60)}`
}

interface Placed<Time> {
  at: Time
  /** No other day comes into question; else the day should be shown, and be one's choice. */
  isCertain: boolean
}

/** Of the day in which the record's own is 0. */
const onDay = (day: number, time: number) => day * MINUTES_PER_DAY + timeOfMinutes(time)

/** The record's own day goes first where two are as near. */
const DAYS = [0, 1, -1]

/** Where the time lies in hours that stood there before. */
const within = (time: number, former: readonly ClockSpan[]) =>
  DAYS.map((day) => onDay(day, time)).find((at) => former.some(({ start, end }) => start <= at && at < end))

/**
 * The day on which the time lies nearest to the plan, or to what else is written of the record. A record begins on its
 * day: the evening before is for those who came early to a shift that begins soon after midnight, and has to be twice as
 * near.
 *
 * `former` is what stood there. On a day on which it would not have been looked for, that was chosen, and holds.
 */
export function placeTime(time: number, near: readonly ClockSpan[], former?: ClockSpan): Placed<number> {
  if (former && placeTime(former.start, near).at !== former.start)
    return { at: onDay(dayOfMinutes(former.start), time), isCertain: false }
  if (near.length === 0)
    return { at: within(time, former ? [former] : []) ?? timeOfMinutes(time), isCertain: true }
  const placed = DAYS.map((day) => {
    const at = onDay(day, time)
    const distance = Math.min(...near.map(({ start, end }) => Math.max(start - at, at - end, 0)))
    return { at, distance: day < 0 ? distance * 2 : distance }
  })
  const [first, second] = placed.toSorted((one, other) => one.distance - other.distance)
  return { at: first!.at, isCertain: first!.distance * 2 < second!.distance }
}

/** What begins has its end within a day. */
export const placeEnd = (time: number, start: number): number => start + timeOfMinutes(time - start)

/**
 * The rows of a timesheet, of which each may lie after midnight: in the hours that stood there before, beside the plan, or
 * beside the rows above it.
 */
export function placeRows(
  rows: readonly { start_time: string; end_time: string }[],
  plan: readonly ClockSpan[] = [],
  former: readonly ClockSpan[] = [],
): ClockSpan[] {
  const near = [...plan]
  return rows.map(({ start_time, end_time }) => {
    const time = parseTimeToMinutes(start_time)
    const start = within(time, former) ?? placeTime(time, near).at
    const span = { start, end: placeEnd(parseTimeToMinutes(end_time), start) }
    near.push(span)
    return span
  })
}

/** In minutes, of a moment as it was written; one without an offset was meant on this device. */
export const utcOffsetOf = (dateTime: string): number => DateTime.fromISO(dateTime, { setZone: true }).offset

/**
 * A moment as the clock of an offset shows it, "YYYY-MM-DDTHH:mm". What goes out with one offset is read by it too: else
 * work on the other side of a border, or after the clocks have changed, would come back an hour off.
 */
export const clockTimeOf = (moment: string, utcOffset: number): string =>
  DateTime.fromISO(moment, { zone: FixedOffsetZone.instance(utcOffset) }).toFormat("yyyy-MM-dd'T'HH:mm")

export interface Surroundings {
  /** The record's day, "YYYY-MM-DD". */
  date: string
  /** Where the work is. Texts without an offset are read by its clock. */
  zone: Zone | string
  /** The plan, and the other entries. */
  near: readonly PartialTimeRange[]
}

/** From the midnight of a day, "YYYY-MM-DD". In UTC no hour of the clock is missing, and none comes twice. */
export function minutesFrom(date: string, dateTime: string): number {
  const [from, to] = [date, dateTime.slice(0, 16)].map((text) => DateTime.fromISO(text, { zone: 'utc' }))
  return to!.diff(from!).as('minutes')
}

/** Of those that have begun and ended. */
export const spansOf = (date: string, ranges: readonly PartialTimeRange[]): ClockSpan[] =>
  ranges
    .filter(isWholeRange)
    .map(({ startAt, endAt }) => ({ start: minutesFrom(date, startAt), end: minutesFrom(date, endAt) }))

/** The way back: "YYYY-MM-DDTHH:mm". */
export const dateTimeAt = (date: string, minutes: number): string =>
  `${DateTime.fromISO(date)
    .plus({ days: dayOfMinutes(minutes) })
    .toISODate()}T${formatTimeOfDay(minutes)}`

/** `placeTime` for a time of day like "07:30" and for moments. */
export function placeMoment(
  time: string,
  { date, zone, near }: Surroundings,
  former?: PartialTimeRange,
): Placed<DateTime> {
  const inZone = (text?: string | null) => text && DateTime.fromISO(text, { zone }).toISO()
  const toSpans = (ranges: readonly PartialTimeRange[]) =>
    spansOf(
      date,
      ranges.map(({ startAt, endAt }) => ({ startAt: inZone(startAt), endAt: inZone(endAt) })),
    )
  const [stood] = toSpans(former ? [former] : [])
  const { at, isCertain } = placeTime(parseTimeToMinutes(time), toSpans(near), stood)
  const minute = timeOfMinutes(at)
  const day = DateTime.fromISO(date, { zone }).plus({ days: dayOfMinutes(at) })
  return { at: day.set({ hour: Math.floor(minute / 60), minute: minute % 60 }), isCertain }
}
