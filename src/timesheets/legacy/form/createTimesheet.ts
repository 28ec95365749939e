import { createTimesheets } from '#/data/queryapi/writes/timesheets'
import { AppStore } from '#/state/stores/AppStore'
import type { SubmittedTimesheet } from './timesheetValues'

/** The user's own. */
export const createTimesheet = (timesheet: SubmittedTimesheet, draft: string) =>
  createTimesheets([{ ...timesheet, user: { id: Number(AppStore.user!.user_id) } }], draft)
