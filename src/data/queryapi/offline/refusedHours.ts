/*
 * Rebuilds refused hours from the offline lists: the shift's own check-in and check-out become the
 * single activity row of the timesheet linked to it.
 */
import { isoDatePart } from '#/util/dates'
import { fetchLegacyActivities } from '../reads/things'
import type { EntityId } from '../stores/entityTypes'
import { getOfflineList } from './lists/updateOfflineList'
import type { OfflineTimesheet } from './timesheetFields'

/** What was worked on a shift whose check-in or check-out was refused, as a timesheet that can be corrected. */
export async function readRefusedHours(allocationId: EntityId): Promise<OfflineTimesheet | null> {
  const shift = (await getOfflineList('allocations'))?.find(({ id }) => id === Number(allocationId))
  const timesheet = (await getOfflineList('timesheets'))?.find(({ id }) => id === shift?.timesheet?.id)
  // Without a check-in there are no hours to correct; a missing check-out passes and leaves the
  // end open.
  if (!shift?.check_in_time || !timesheet) return null
  // A project without activities gives null, and the row goes without one.
  const [activity = null] = await fetchLegacyActivities({ projectId: shift.order.project?.id })
  const row = { id: 0, activity, start_time: shift.check_in_time, end_time: shift.check_out_time }
  return {
    ...timesheet,
    submitted_date: isoDatePart(shift.check_in_time),
    timesheet_activities: [row as OfflineTimesheet['timesheet_activities'][number]],
  }
}
