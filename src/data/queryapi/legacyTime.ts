import { formatDecimalHours } from '#/util/dates'
import type { PartialTimeRange } from '#/util/timeRanges'
import { clockTimeOf, parseTimeToMinutes, timeOfMinutes, utcOffsetOf } from '#/util/typedTimes'
import { ActivityRule } from './records'

/** A row of an older timesheet: times of day, "HH:mm". */
export interface ActivityTimes {
  activity?: { rule?: number | string } | null
  start_time: string
  end_time: string
}

/**
 * The times of an older timesheet or shift by the clock by which the first was written: with its offset they all go out
 * again.
 */
export function readByOneClock(ranges: readonly PartialTimeRange[]) {
  const first = ranges.find(({ startAt }) => startAt)?.startAt
  const utcOffset = first ? utcOffsetOf(first) : undefined
  const read = (time?: string | null) => (time && utcOffset !== undefined ? clockTimeOf(time, utcOffset) : '')
  return {
    utcOffset,
    ranges: ranges.map(({ startAt, endAt }) => ({ startAt: read(startAt), endAt: read(endAt) })),
  }
}

/** Of the rows of an older timesheet. */
export const rowRange = (row: { start_time: string | null; end_time: string | null }): PartialTimeRange => ({
  startAt: row.start_time,
  endAt: row.end_time,
})

/** An end before its start lies on the next day. */
const length = ({ start_time, end_time }: ActivityTimes) =>
  timeOfMinutes(parseTimeToMinutes(end_time || '00:00') - parseTimeToMinutes(start_time || '00:00'))

/** Each row counts by its activity's rule; one without an activity counts as work. */
export const totalActivityMinutes = (rows: readonly ActivityTimes[]): number =>
  rows.reduce((total, row) => {
    const rule = row.activity ? Number(row.activity.rule) || ActivityRule.NONE : ActivityRule.ADD
    return total + rule * length(row)
  }, 0)

/** The total of an older timesheet, "7:30"; "0" when the break is longer than the work. */
export function getLegacyTotalTime(rows: readonly ActivityTimes[], breakMinutes: number): string {
  const minutes = totalActivityMinutes(rows) - breakMinutes
  return minutes < 0 ? '0' : formatDecimalHours(minutes / 60)
}
