import type { TimesheetVersion } from './mergeTimesheets'

/** Something by which a version can be known. */
export interface Mark {
  text: string
  isBegin: boolean
}

const second = (time: string) => Math.floor(Date.parse(time) / 1000)

/** What begins when, the moments at which something ends, and what is written. */
const marksOf = ({ activityTimes, comments }: TimesheetVersion): Mark[] => [
  ...(activityTimes ?? []).flatMap(({ activityId, timeRange }) =>
    timeRange
      ? [
          { text: `${activityId} ${second(timeRange.startAt)}`, isBegin: true },
          { text: `${second(timeRange.endAt)}`, isBegin: false },
        ]
      : [],
  ),
  ...(comments ? [{ text: comments, isBegin: false }] : []),
]

const isIn = (version: TimesheetVersion) => {
  const texts = new Set(marksOf(version).map(({ text }) => text))
  return ({ text }: Mark) => texts.has(text)
}

/** What `sent` says that the server did not have, also what an `earlier` try of it has brought there. */
export function newMarks(saved: TimesheetVersion, sent: TimesheetVersion, earlier: readonly Mark[]): Mark[] {
  const wasThere = isIn(saved)
  return [...earlier.filter(isIn(sent)), ...marksOf(sent).filter((mark) => !wasThere(mark))]
}

/**
 * Whether nothing is left in `theirs` of what has just been sent. The server can't be told to take a change only if it
 * still has what the change was made from: of two devices that write in the same moment the second wins, and does not
 * know of the first.
 */
export function isOvertaken(sent: readonly Mark[], theirs: TimesheetVersion): boolean {
  // Both devices may end an entry at one moment, but what they begin tells them apart.
  const begun = sent.filter(({ isBegin }) => isBegin)
  const telling = begun.length > 0 ? begun : sent
  return telling.length > 0 && !telling.some(isIn(theirs))
}
