import { DataStore } from '#/data/queryapi/stores/DataStore'
import { createTimesheets } from '#/data/queryapi/writes/timesheets'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { areMeant } from '../crew/areMeant'
import type { SubmittedTimesheet } from './timesheetValues'

/** The user's own. Their supervisor, or they themselves by another device, may have written these hours meanwhile. */
export async function createTimesheet(
  timesheet: SubmittedTimesheet,
  draft: string,
): Promise<{ success?: boolean }> {
  const here = inThisSession()
  const timesheets = [{ ...timesheet, user: { id: Number(AppStore.user!.user_id) } }]
  const known = [...DataStore.timesheets.items.keys()].map(Number)
  if (!(await here(areMeant(timesheets, draft, known)))) return { success: false }
  return here(createTimesheets(timesheets, draft))
}
