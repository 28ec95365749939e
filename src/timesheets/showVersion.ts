import { differingFields, type TimesheetVersion } from './merging/mergeTimesheets'
import { type AnyTimesheet, fromContent, toContent } from './record/fields'
import { patchTimesheet } from './record/timesheet'

/**
 * Writes those fields of a timesheet that are other ones in a version of it, and tells whether it could: entries whose
 * activities the device doesn't know don't show, unless they `must`.
 */
export function showVersion(
  timesheet: AnyTimesheet & { id: string },
  version: TimesheetVersion,
  must = false,
): boolean {
  const missed = differingFields(toContent(timesheet), { ...version, leftAt: null })
  const fields = fromContent(Object.fromEntries(missed.map((field) => [field, version[field]])))
  const canShow = must || !fields.activities?.some(({ activity }) => !activity)
  if (canShow && missed.length > 0) patchTimesheet(timesheet.id, fields)
  return canShow
}
