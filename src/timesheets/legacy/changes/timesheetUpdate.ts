import { changedValues, fieldText, type TimesheetField } from '#/data/queryapi/offline/timesheetFields'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import type { TimesheetChange } from '#/data/queryapi/writes/payloads'
import { currentId } from '#/offline/adoptedIds'
import { takeUpNewest } from '#/state/edits'
import { toPayload, valuesOf, type SubmittedTimesheet, type TimesheetValues } from '../form/timesheetValues'

/** Sends only what was changed: a list that stays as it is might be shorter here than at the server. */
export function getTimesheetUpdate(timesheet: SubmittedTimesheet, earlier: LegacyTimesheet): TimesheetChange {
  const before = toPayload(valuesOf(earlier))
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

/** Hours mean something as a whole only. */
const withHours = ({ activities, break_time, submitted_date, utcOffset, ...rest }: SubmittedTimesheet) => ({
  ...rest,
  activities: { activities, break_time, submitted_date, utcOffset },
})
type WithHours = ReturnType<typeof withHours>

/** What the worker has made of the timesheet that they `first` saw, over what others have made of it since. */
export async function takeUpTimesheet(
  own: SubmittedTimesheet,
  first: TimesheetValues,
  newest: LegacyTimesheet,
): Promise<SubmittedTimesheet> {
  const edit = {
    before: withHours(toPayload(first)),
    own: withHours(own),
    newest: withHours(toPayload(valuesOf(newest))),
  }
  const { activities: hours, ...rest } = await takeUpNewest<WithHours>(edit, (name) =>
    fieldText(name as TimesheetField, newest),
  )
  return { ...rest, ...hours }
}
