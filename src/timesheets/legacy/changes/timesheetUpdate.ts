import { changedValues } from '#/data/queryapi/offline/timesheetFields'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import type { TimesheetChange } from '#/data/queryapi/writes/payloads'
import { currentId } from '#/offline/adoptedIds'
import { toPayload, valuesOf, type SubmittedTimesheet, type TimesheetValues } from '../form/timesheetValues'

/** Sends only what was changed: a list that stays as it is might be shorter here than at the server. */
export function getTimesheetUpdate(
  timesheet: SubmittedTimesheet,
  earlier: LegacyTimesheet,
  /** What the worker began with: the record may have been read anew since. */
  first: TimesheetValues = valuesOf(earlier),
): TimesheetChange {
  const before = toPayload(first)
  const changed = changedValues(timesheet, before)
  const { activities, break_time, utcOffset } = timesheet
  // The server would put another day or break together with times that the worker has not seen.
  const hours =
    'submitted_date' in changed || 'break_time' in changed ? { activities, break_time } : undefined
  return {
    ...changed,
    ...hours,
    ...((hours || 'activities' in changed) && { utcOffset }),
    ...(before.docket && !timesheet.docket && { docket: { image: null } }),
    // It may have been sent since.
    id: Number(currentId(earlier.id)),
    ...(earlier.user && { user: { id: earlier.user.id } }),
  }
}
