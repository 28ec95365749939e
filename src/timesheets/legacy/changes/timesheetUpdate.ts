import type { ActivityTimes } from '#/data/queryapi/legacyTime'
import { changedValues } from '#/data/queryapi/offline/timesheetFields'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import type { TimesheetChange } from '#/data/queryapi/writes/payloads'
import { t } from '#/foundation/texts/translator'
import { currentId } from '#/offline/adoptedIds'
import { takeUpNewest } from '#/state/edits'
import { formatIsoTime } from '#/util/dates'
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
  hours: { activities, break_time, submitted_date, utcOffset },
})
type WithHours = ReturnType<typeof withHours>

/** Translation keys. */
const labels: { [Name in keyof WithHours]?: string } = {
  client: 'Client',
  project: 'Project',
  task: 'Task',
  assets: 'Assets',
  allowances: 'Allowances',
  location: 'Location',
  comments: 'Comments',
  docket: 'Docket',
  digital_docket: 'timesheet.digitalDocket',
}

const rowText = ({ start_time, end_time }: ActivityTimes) =>
  [start_time, end_time].map((time) => formatIsoTime(`2000-01-01T${time}`)).join(' - ')

function describe(name: keyof WithHours, newest: WithHours): string {
  if (name === 'hours') return newest.hours.activities.map(rowText).join(', ')
  const value = newest[name]
  return [t(labels[name]!), typeof value === 'string' ? value : Object(value).name].filter(Boolean).join(': ')
}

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
  const { hours, ...rest } = await takeUpNewest<WithHours>(edit, describe)
  return { ...rest, ...hours }
}
