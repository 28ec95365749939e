/*
 * Copies one submitted timesheet to each worker, has `areMeant` settle whether the copies shall go
 * out, and creates them in a single call.
 */
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { createTimesheets } from '#/data/queryapi/writes/timesheets'
import { inThisSession } from '#/state/session'
import type { SubmittedTimesheet } from '../form/timesheetValues'
import { areMeant } from './areMeant'

/** One timesheet for each of them. */
export async function writeForCrew(
  timesheet: SubmittedTimesheet,
  draft: string,
  userIds: readonly EntityId[],
): Promise<{ success?: boolean }> {
  const here = inThisSession()
  // The ids come out of the route as text, while the payload takes numbers: '15' becomes 15.
  const timesheets = userIds.map((id) => ({ ...timesheet, user: { id: Number(id) } }))
  if (!(await here(areMeant(timesheets, draft)))) return { success: false }
  return here(createTimesheets(timesheets, draft))
}
