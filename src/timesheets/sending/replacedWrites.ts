import { onSessionEnd } from '#/util/sessionEnd'
import type { SavedTimesheetFragment } from '#/data/dashboard/documents'
import {
  differingFields,
  isSameVersion,
  mergeTimesheets,
  type TimesheetVersion,
  toServerVersion,
} from '../merging/mergeTimesheets'
import { isOthers } from '../record/isOthers'

/** Something by which a version can be known. */
interface Mark {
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
function newMarks(saved: TimesheetVersion, sent: TimesheetVersion, earlier: readonly Mark[]): Mark[] {
  const wasThere = isIn(saved)
  return [...earlier.filter(isIn(sent)), ...marksOf(sent).filter((mark) => !wasThere(mark))]
}

/**
 * Whether nothing is left in `theirs` of what has just been sent. The server can't be told to take a change only if it
 * still has what the change was made from: of two devices that write in the same moment the second wins, and does not
 * know of the first.
 */
function isNothingLeft(sent: readonly Mark[], theirs: TimesheetVersion): boolean {
  // Both devices may end an entry at one moment, but what they begin tells them apart.
  const begun = sent.filter(({ isBegin }) => isBegin)
  const telling = begun.length > 0 ? begun : sent
  return telling.length > 0 && !telling.some(isIn(theirs))
}

/** One update: what the server had before, what it was to have then, and what of that came from here. */
interface Write {
  base: TimesheetVersion
  sent: TimesheetVersion
  own: readonly Mark[]
  at: number
}

/** By record: the latest update that is on its way, and the latest one that the server took. */
const going = new Map<string, Write>()
const taken = new Map<string, Write>()
onSessionEnd(() => [going, taken].forEach((writes) => writes.clear()))

/** Another device that has read the timesheet before ours arrived has written its own by then. */
const LONGEST_CROSSING = 30_000
/** Who reads what somebody else has just written, and corrects it, needs longer than this. */
const QUICKEST_CORRECTION = 12_000

/**
 * Whether somebody else has left out what was sent: they have opened the timesheet before it arrived. Hours that both have
 * changed are as the other one has them.
 */
export function isLeftOut(base: TimesheetVersion, sent: TimesheetVersion, theirs: TimesheetVersion): boolean {
  const areHoursTheirs = [sent, theirs].every((version) =>
    differingFields(base, version).includes('activityTimes'),
  )
  return !areHoursTheirs && !isSameVersion(mergeTimesheets(base, sent, theirs), theirs)
}

export function noteRequest(record: string, saved: TimesheetVersion, sent: TimesheetVersion): void {
  // An earlier try may have arrived: then the server has it already.
  const { base = saved, own = [] } = going.get(record) ?? {}
  going.set(record, { base, sent, own: newMarks(saved, sent, own), at: 0 })
}

/** Gives what the server has by now, if that is more than what was sent from here. */
export function noteTaken(record: string): TimesheetVersion | undefined {
  const write = going.get(record)
  if (write) taken.set(record, { ...write, at: performance.now() })
  going.delete(record)
  return write?.sent
}

/** Another device has just replaced our latest update, without knowing of it. */
export function isReplaced(record: string, saved: SavedTimesheetFragment): boolean {
  const write = taken.get(record)
  if (!write) return false
  const { base, sent, own, at } = write
  const theirs = toServerVersion(saved)!
  const isUnknown = isOthers(saved)
    ? performance.now() - at < QUICKEST_CORRECTION && isLeftOut(base, sent, theirs)
    : performance.now() - at <= LONGEST_CROSSING && isNothingLeft(own, theirs)
  // It stays so until it is sent again, which an open editor may hold up.
  if (isUnknown) write.at = Infinity
  return isUnknown
}

/** What the server has, with our latest update if it was replaced like that. */
export function withLatestWrite(record: string, saved: SavedTimesheetFragment): TimesheetVersion {
  const theirs = toServerVersion(saved)!
  if (!isReplaced(record, saved)) return theirs
  const { base, sent } = taken.get(record)!
  return mergeTimesheets(base, sent, theirs)
}
