import type { TimesheetVersion } from './mergeTimesheets'

/** What a version can be known by: the moments at which something begins or ends, and what is written. */
const marksOf = ({ activityTimes, comments }: TimesheetVersion): Set<string | number> =>
  new Set([
    ...(activityTimes ?? []).flatMap(({ timeRange }) =>
      timeRange
        ? [timeRange.startAt, timeRange.endAt].map((time) => Math.floor(Date.parse(time) / 1000))
        : [],
    ),
    ...(comments ? [comments] : []),
  ])

/**
 * Whether nothing is left in `theirs` of what has just been sent. The server can't be told to take a change only if it
 * still has what the change was made from: of two devices that write in the same moment the second wins, and does not
 * know of the first.
 */
export function isOvertaken(
  base: TimesheetVersion,
  sent: TimesheetVersion,
  theirs: TimesheetVersion,
): boolean {
  const [before, there] = [marksOf(base), marksOf(theirs)]
  const own = [...marksOf(sent)].filter((mark) => !before.has(mark))
  return own.length > 0 && !own.some((mark) => there.has(mark))
}
