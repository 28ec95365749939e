import type { TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { createTimesheets, seenTimesheets } from '#/data/queryapi/writes/timesheets'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { areMeant } from '../crew/areMeant'
import type { SubmittedTimesheet } from './timesheetValues'

/** The worker's supervisor, or they themselves by another device, may have written these hours meanwhile. */
export async function createIfMeant(
  timesheet: TimesheetPayload,
  draft: string,
): Promise<{ success?: boolean }> {
  const here = inThisSession()
  if (!(await here(areMeant([timesheet], draft, seenTimesheets())))) return { success: false }
  return here(createTimesheets([timesheet], draft))
}

/** The user's own, without a shift. */
export const createTimesheet = (timesheet: SubmittedTimesheet, draft: string) =>
  createIfMeant({ ...timesheet, user: { id: Number(AppStore.user!.user_id) } }, draft)
