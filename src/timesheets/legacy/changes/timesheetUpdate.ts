import type { LegacyTimesheet } from '#/data/queryapi/records'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import type { TimesheetChange } from '#/data/queryapi/writes/payloads'
import { currentId } from '#/offline/adoptedIds'
import { toPayload, valuesOf, type SubmittedTimesheet, type TimesheetValues } from '../form/timesheetValues'

type MaybeReference = { id: EntityId } | null | undefined

const idOf = (record: MaybeReference) => Number(record?.id ?? 0)
const idsOf = (records: readonly MaybeReference[] | null | undefined) => (records ?? []).map(idOf).sort()

/** What makes each field the same as before, whatever else stands in it. */
const gist = (timesheet: SubmittedTimesheet) => ({
  submitted_date: timesheet.submitted_date,
  client: idOf(timesheet.client),
  project: idOf(timesheet.project),
  task: idOf(timesheet.task),
  assets: idsOf(timesheet.assets),
  allowances: idsOf(timesheet.allowances),
  location: timesheet.location,
  comments: timesheet.comments,
  activities: timesheet.activities.map((row) => [idOf(row.activity), row.start_time, row.end_time]),
  break_time: timesheet.break_time,
  docket: timesheet.docket,
  digital_docket: idOf(timesheet.digital_docket),
})

/** Sends only what was changed: a list that stays as it is might be shorter here than at the server. */
export function getTimesheetUpdate(
  timesheet: SubmittedTimesheet,
  earlier: LegacyTimesheet,
  /** What the worker began with: the record may have been read anew since. */
  first: TimesheetValues = valuesOf(earlier),
): TimesheetChange {
  const before = toPayload(first)
  const [now, then] = [gist(timesheet), gist(before)].map((its) => new Map(Object.entries(its)))
  const isChanged = (name: string, value: unknown) =>
    now!.has(name) ? JSON.stringify(now!.get(name)) !== JSON.stringify(then!.get(name)) : !!value
  const changes = Object.entries(timesheet).filter(([name, value]) => isChanged(name, value))
  return {
    ...Object.fromEntries(changes),
    ...(before.docket && !timesheet.docket && { docket: { image: null } }),
    // It may have been sent since.
    id: Number(currentId(earlier.id)),
    ...(earlier.user && { user: { id: earlier.user.id } }),
  }
}
