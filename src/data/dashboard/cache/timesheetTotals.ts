import { DateTime } from 'luxon'
import {
  earliestStart,
  hoursBetween,
  latestEnd,
  minutesBetween,
  overlapHours,
  type TimeRange,
} from '#/util/timeRanges'
import { formatLocalDateTime } from '../localDateTime'

/** An entry of a timesheet. Its times have their offsets: some nights are an hour longer than the clock says. */
export interface Entry {
  isBreak: boolean
  startAt: string | null
  endAt: string | null
  /** Of a break. */
  minutes: number | null
  isPayable: boolean
}

const toWholeMinute = (time: string) =>
  DateTime.fromISO(time, { setZone: true }).startOf('minute').toISO({ suppressMilliseconds: true })!

const toMinutes = (entry: Entry): TimeRange | undefined =>
  entry.startAt && entry.endAt
    ? { startAt: toWholeMinute(entry.startAt), endAt: toWholeMinute(entry.endAt) }
    : undefined

const ranges = (entries: readonly Entry[]) => entries.flatMap((entry) => toMinutes(entry) ?? [])
const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0)

/** The earliest start and the latest end, as the clock on the wall showed them. */
export function span(entries: readonly Entry[]): { startAt: string | null; endAt: string | null } {
  const toClock = (time: string | null) => time && formatLocalDateTime(toWholeMinute(time))
  return { startAt: toClock(earliestStart(entries)), endAt: toClock(latestEnd(entries)) }
}

export function breakMinutes(entries: readonly Entry[]): number {
  const breaks = entries.filter((entry) => entry.isBreak)
  return sum(
    breaks.map((entry) => {
      const range = toMinutes(entry)
      return range ? minutesBetween(range.startAt, range.endAt)! : (entry.minutes ?? 0)
    }),
  )
}

/** Paid work, plus the part of paid breaks outside it, less unpaid breaks. Can be negative. */
export function payableHours(entries: readonly Entry[]): number {
  const work = ranges(entries.filter((entry) => !entry.isBreak && entry.isPayable))
  const breaks = entries.filter((entry) => entry.isBreak)
  return sum([
    ...work.map(hoursBetween),
    ...breaks.map((entry) => {
      const range = toMinutes(entry)
      if (!range) return entry.isPayable ? 0 : -(entry.minutes ?? 0) / 60
      const shared = overlapHours(range, work)
      return entry.isPayable ? hoursBetween(range) - shared : -shared
    }),
  ])
}
