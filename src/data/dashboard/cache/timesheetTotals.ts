import { hoursBetween, overlapHours, type TimeRange } from '#/app/util/timeRanges'
import { toWholeMinute } from '../localDateTime'

/** An entry of a timesheet as the cache reads it: wall-clock times without offset. */
export interface Entry {
  isBreak: boolean
  startAt: string | null
  endAt: string | null
  /** Of a break. */
  minutes: number | null
  isPayable: boolean
}

const toMinutes = (entry: Entry): TimeRange | undefined =>
  entry.startAt && entry.endAt
    ? { startAt: toWholeMinute(entry.startAt), endAt: toWholeMinute(entry.endAt) }
    : undefined

const ranges = (entries: readonly Entry[]) => entries.flatMap((entry) => toMinutes(entry) ?? [])
const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0)

/** The earliest start and the latest end; wall-clock texts sort by time as they stand. */
export function span(entries: readonly Entry[]): { startAt: string | null; endAt: string | null } {
  const starts = entries.flatMap(({ startAt }) => (startAt ? toWholeMinute(startAt) : [])).sort()
  const ends = entries.flatMap(({ endAt }) => (endAt ? toWholeMinute(endAt) : [])).sort()
  return { startAt: starts[0] ?? null, endAt: ends.at(-1) ?? null }
}

export function breakMinutes(entries: readonly Entry[]): number {
  const breaks = entries.filter((entry) => entry.isBreak)
  return sum(
    breaks.map((entry) => {
      const range = toMinutes(entry)
      return range ? hoursBetween(range) * 60 : (entry.minutes ?? 0)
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
