import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { createTimesheets } from '#/data/queryapi/writes/timesheets'
import { AppStore } from '#/state/stores/AppStore'
import type { SubmittedTimesheet } from './timesheetValues'

/** One for each of these workers; without them the user's own. */
export const createTimesheet = (
  timesheet: SubmittedTimesheet,
  draft: string,
  userIds: readonly EntityId[] = [AppStore.user!.user_id],
) =>
  createTimesheets(
    userIds.map((id) => ({ ...timesheet, user: { id: Number(id) } })),
    draft,
  )
