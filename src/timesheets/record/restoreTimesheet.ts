import type { TimesheetFragment } from '#/data/dashboard/documents'
import { addTimesheetToDays, removeTimesheetFromDays } from './days'
import { patchTimesheet, readTimesheet } from './timesheet'

/** What an editor of timesheets writes. The rest of the record may change under it for other reasons. */
export const editedFields = [
  'date',
  'site',
  'location',
  'workerRole',
  'asset',
  'assetTimes',
  'activities',
  'allowances',
  'comments',
  'capturedDocket',
  'digitalDocket',
] as const satisfies readonly (keyof TimesheetFragment)[]

/** Gives a timesheet back the state in which its editor found it. */
export function restoreTimesheet(snapshot: TimesheetFragment): void {
  const edited = readTimesheet(snapshot.id)
  if (!edited) return
  const isMoved = edited.date !== snapshot.date
  if (isMoved) removeTimesheetFromDays(edited)
  patchTimesheet(snapshot.id, Object.fromEntries(editedFields.map((field) => [field, snapshot[field]])))
  if (isMoved) addTimesheetToDays(snapshot)
}
