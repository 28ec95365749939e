import { AppStore } from '#/state/stores/AppStore'
import { onSessionEnd } from '#/util/sessionEnd'
import type { SavedTimesheetFragment } from '#/data/dashboard/documents'
import { isOvertaken } from '../merging/isOvertaken'
import { mergeTimesheets, type TimesheetVersion } from '../merging/mergeTimesheets'
import { toServerVersion } from '../merging/serverVersion'

/** One update: what the server had before, and what it was to have then. */
interface Write {
  base: TimesheetVersion
  sent: TimesheetVersion
  at: number
}

/** By record: the latest update that is on its way, and the latest one that the server took. */
const going = new Map<string, Write>()
const taken = new Map<string, Write>()
onSessionEnd(() => [going, taken].forEach((writes) => writes.clear()))

/** Another device that has read the timesheet before ours arrived has written its own by then. */
const LONGEST_CROSSING = 30_000

export const noteRequest = (record: string, base: TimesheetVersion, sent: TimesheetVersion): void =>
  void going.set(record, { base, sent, at: 0 })

/** Gives what the server has by now, if that is more than what was sent from here. */
export function noteTaken(record: string): TimesheetVersion | undefined {
  const write = going.get(record)
  if (write) taken.set(record, { ...write, at: performance.now() })
  going.delete(record)
  return write?.sent
}

/** Another device of the worker has just replaced our latest update, without knowing of it. */
export function isBehind(record: string, saved: SavedTimesheetFragment): boolean {
  const write = taken.get(record)
  const isOwn = Number(saved.modifiedBy?.userId) === Number(AppStore.user?.user_id)
  if (!write || !isOwn || performance.now() - write.at > LONGEST_CROSSING) return false
  return isOvertaken(write.base, write.sent, toServerVersion(saved)!)
}

/** What the server has, with our latest update if it was replaced like that. */
export function withLatestWrite(record: string, saved: SavedTimesheetFragment): TimesheetVersion {
  const theirs = toServerVersion(saved)!
  if (!isBehind(record, saved)) return theirs
  const { base, sent } = taken.get(record)!
  return mergeTimesheets(base, sent, theirs)
}
