import { differingFields, type TimesheetVersion } from './merging/mergeTimesheets'
import { type AnyTimesheet, fromContent, toContent } from './record/fields'
import { patchTimesheet } from './record/timesheet'

/**
 * Writes those fields of a timesheet that are other ones in a version of it. Entries whose activities the device doesn't
 * know stay as they are, unless they `must` change.
 */
export function showVersion(
  timesheet: AnyTimesheet & { id: string },
  version: TimesheetVersion,
  must = false,
): void {
  const missed = differingFields(toContent(timesheet), version)
  const fields = fromContent(Object.fromEntries(missed.map((field) => [field, version[field]])))
  const areKnown = fields.activities?.every(({ activity }) => activity) ?? true
  if (missed.length > 0 && (must || areKnown)) patchTimesheet(timesheet.id, fields)
}
