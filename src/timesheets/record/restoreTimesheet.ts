import type { TimesheetFragment } from '#/data/dashboard/documents'
import { addTimesheetToDays, removeTimesheetFromDays } from './days'
import { type EditedField, editedFields } from './fields'
import { patchTimesheet, readTimesheet } from './timesheet'

/** Supervisors read a little less of some fields than the worker does. */
type EditedContent = { readonly [Field in EditedField]?: unknown }

const textOf = (content: EditedContent) =>
  JSON.stringify(editedFields.map(([field, read]) => (content[field] ? read(content[field]) : null)))

/** Whether two states of a timesheet differ in what its editor writes. */
export const differs = (one: EditedContent, other: EditedContent): boolean => textOf(one) !== textOf(other)

/** Gives a timesheet back the state in which its editor found it. */
export function restoreTimesheet(snapshot: TimesheetFragment): void {
  const edited = readTimesheet(snapshot.id)
  if (!edited) return
  const isMoved = edited.date !== snapshot.date
  if (isMoved) removeTimesheetFromDays(edited)
  patchTimesheet(snapshot.id, Object.fromEntries(editedFields.map(([field]) => [field, snapshot[field]])))
  if (isMoved) addTimesheetToDays(snapshot)
}
