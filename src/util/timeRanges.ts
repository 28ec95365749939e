import { DateTime } from 'luxon'

/** ISO texts with their offsets. */
export interface TimeRange {
  startAt: string
  endAt: string
}
export type PartialTimeRange = { [End in keyof TimeRange]?: TimeRange[End] | null }
type Time = string | DateTime

const toDateTime = (time: Time) => (typeof time === 'string' ? DateTime.fromISO(time) : time)
const instant = (iso: string) => DateTime.fromISO(iso).toMillis()
const toText = (time: DateTime) => time.toISO({ suppressMilliseconds: true }) ?? ''
export const isWholeRange = <Range extends PartialTimeRange>(range: Range): range is Range & TimeRange =>
  !!range.startAt && !!range.endAt
/** Days are those of the first time's zone. */
const isSameDay = (one: DateTime, other: DateTime) => one.hasSame(other.setZone(one.zone), 'day')

const hour = 3_600_000

export const hoursBetween = ({ startAt, endAt }: TimeRange): number =>
  (instant(endAt) - instant(startAt)) / hour

/** Ranges that only touch don't overlap. */
export const rangesOverlap = (a: TimeRange, b: TimeRange): boolean =>
  instant(a.startAt) < instant(b.endAt) && instant(a.endAt) > instant(b.startAt)

export function findOverlappingRange<Range extends PartialTimeRange>(
  range: TimeRange,
  ranges: readonly Range[],
): (Range & TimeRange) | undefined {
  return ranges.filter(isWholeRange).find((other) => rangesOverlap(range, other))
}

const pick = (texts: (string | null | undefined)[], isBetter: (a: number, b: number) => boolean) =>
  texts
    .filter((text): text is string => !!text)
    .reduce<string | null>(
      (best, text) => (best && !isBetter(instant(text), instant(best)) ? best : text),
      null,
    )

export const earliestStart = (ranges: readonly PartialTimeRange[]): string | null =>
  pick(
    ranges.map((range) => range.startAt),
    (a, b) => a < b,
  )

export const latestEnd = (ranges: readonly PartialTimeRange[]): string | null =>
  pick(
    ranges.map((range) => range.endAt),
    (a, b) => a > b,
  )

/** How many hours of the range the others cover, each counted by itself. */
export function overlapHours(range: TimeRange, ranges: readonly PartialTimeRange[]): number {
  return ranges
    .filter(isWholeRange)
    .filter((other) => rangesOverlap(range, other))
    .reduce((total, other) => {
      const start = Math.max(instant(range.startAt), instant(other.startAt))
      const end = Math.min(instant(range.endAt), instant(other.endAt))
      return total + (end - start) / hour
    }, 0)
}

export const minutesToHours = (minutes: number): number => minutes / 60

export function endsBeforeOrOnOtherDay(start: Time, end: Time): boolean {
  const [from, to] = [toDateTime(start), toDateTime(end)]
  return to < from || !isSameDay(from, to)
}

export function isOffDay(date: Time, start: Time, end: Time): boolean {
  const day = toDateTime(date)
  return !isSameDay(day, toDateTime(start)) || !isSameDay(day, toDateTime(end))
}

/** An end before its start on the same day was meant for the next morning. */
export function fixOvernightEnd<Range extends PartialTimeRange>(range: Range): Range {
  if (!isWholeRange(range)) return range
  const start = DateTime.fromISO(range.startAt, { setZone: true })
  const end = DateTime.fromISO(range.endAt, { setZone: true })
  if (end >= start || !isSameDay(start, end)) return range
  return { ...range, endAt: toText(end.plus({ days: 1 })) }
}

/** Negative when the end is earlier; null when either is missing. */
export const minutesBetween = (
  start: string | null | undefined,
  end: string | null | undefined,
): number | null => (start && end ? (instant(end) - instant(start)) / 60_000 : null)

/** The range at another start, as long as before. */
export function moveRangeTo(start: string, range: TimeRange): TimeRange {
  const length = instant(range.endAt) - instant(range.startAt)
  return { startAt: start, endAt: toText(DateTime.fromISO(start).plus(length)) }
}

/** Moves an end that left the day after its start back by a day. By the clock: some days have 23 or 25 hours. */
export function keepEndWithinDay(start: string, end: string): string {
  const to = DateTime.fromISO(end)
  const { days } = to.diff(DateTime.fromISO(start), 'days')
  if (days >= 0 && days <= 1) return end
  return toText(to.plus({ days: days > 1 ? -1 : 1 }))
}

export const midpoint = (one: DateTime, other: DateTime): DateTime =>
  DateTime.fromMillis((one.toMillis() + other.toMillis()) / 2)

/** In the device's zone; 30 seconds round up. */
export const roundToNearestMinute = (time: DateTime): DateTime =>
  time.toLocal().plus({ seconds: 30 }).startOf('minute')
