import { AppStore } from '#/state/stores/AppStore'
import { onSessionEnd } from '#/util/sessionEnd'
import type { SavedTimesheetFragment } from '#/data/dashboard/documents'
import { isOvertaken, type Mark, newMarks } from '../merging/isOvertaken'
import { mergeTimesheets, type TimesheetVersion, toServerVersion } from '../merging/mergeTimesheets'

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

/** Another device of the worker has just replaced our latest update, without knowing of it. */
export function isReplaced(record: string, saved: SavedTimesheetFragment): boolean {
  const write = taken.get(record)
  const isOwn = Number(saved.modifiedBy?.userId) === Number(AppStore.user?.user_id)
  if (!write || !isOwn || performance.now() - write.at > LONGEST_CROSSING) return false
  if (!isOvertaken(write.own, toServerVersion(saved)!)) return false
  // It stays so until it is sent again, which an open editor may hold up.
  write.at = Infinity
  return true
}

/** What the server has, with our latest update if it was replaced like that. */
export function withLatestWrite(record: string, saved: SavedTimesheetFragment): TimesheetVersion {
  const theirs = toServerVersion(saved)!
  if (!isReplaced(record, saved)) return theirs
  const { base, sent } = taken.get(record)!
  return mergeTimesheets(base, sent, theirs)
}
