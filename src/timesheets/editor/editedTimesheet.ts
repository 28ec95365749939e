import { protectRecord } from '#/data/dashboard/cache/ownChanges'
import { cacheId } from '#/data/dashboard/cacheId'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { saveRecentRecords } from '#/data/dashboard/recentRecords'
import { onActiveChange, onReturn } from '#/device/lifecycle'
import { storageService } from '#/offline/storageService'
import { RouteStore } from '#/state/navigation/RouteStore'
import { onSessionEnd } from '#/util/sessionEnd'
import { timesheetFragmentSnapshot } from '../editing'
import { readTimesheet } from '../record/timesheet'
import { differs } from '../record/restoreTimesheet'
import { bringBackTypedWords, forgetTypedWords, keepTypedWords } from './typedWords'

/** Lies on the device as long as a timesheet is edited: phones end an app while the worker takes a picture. */
const KEY = 'timesheet_before_edit'

let endProtection: (() => void) | undefined

export const isBeingEdited = (id: string): boolean => timesheetFragmentSnapshot()?.id === id

/** As of this moment: a page learns of a change a moment later. */
export function isChanged(id: string): boolean {
  const [before, now] = [timesheetFragmentSnapshot(), readTimesheet(id)]
  return !!now && before?.id === id && differs(before, now)
}

const keep = (path: string, timesheet: TimesheetFragment) =>
  storageService.setItem(KEY, { path, timesheet }).catch(console.error)

function hold(before: TimesheetFragment, path: string): void {
  timesheetFragmentSnapshot(before)
  const ends = [
    protectRecord(cacheId('Timesheet', before.id)),
    // Another tab that was opened meanwhile has found nothing to go on with, and has cleared it away.
    onReturn(() => void keep(path, before)),
    onActiveChange((isActive) => (isActive ? forgetTypedWords() : keepTypedWords(before.id))),
    forgetTypedWords,
  ]
  endProtection = () => ends.forEach((end) => end())
}

/** Remembers a timesheet as it is, and keeps fresh answers of the server from what is changed in it from now on. */
export function beginEditing(timesheet: TimesheetFragment, path = ''): void {
  if (isBeingEdited(timesheet.id)) return
  endEditing()
  hold(timesheet, path)
  void keep(path, timesheet)
  void saveRecentRecords(cacheId('Timesheet', timesheet.id))
}

export function endEditing(): void {
  if (!endProtection) return
  endProtection()
  endProtection = undefined
  timesheetFragmentSnapshot(null)
  storageService.removeItem(KEY).catch(console.error)
}
onSessionEnd(endEditing)

/** After a start: the worker goes on where the app was ended, and can still undo what they had changed by then. */
export async function resumeEditing(): Promise<void> {
  const edited = await storageService.getItem(KEY)
  if (!edited) return
  const { path } = edited
  const before = edited.timesheet as TimesheetFragment
  bringBackTypedWords(before.id)
  const now = readTimesheet(before.id)
  // A new one is lost when nobody comes back to it.
  if (!now || !(path.startsWith('/timesheet/new/') || differs(before, now)))
    return storageService.removeItem(KEY)
  hold(before, path)
  if (RouteStore.navigationStack.flat().includes(path)) return
  RouteStore.setNavigationStack([[RouteStore.rootPath, path]])
  RouteStore.setHash(path)
}
