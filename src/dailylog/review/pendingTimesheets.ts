import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { getDailyLogFetchRange, selectedDailyLogDate } from '#/data/dashboard/dailyLogRange'
import { getSigningState, type GetSigningStateQuery } from '#/data/dashboard/documents'
import { define } from '#/data/dashboard/documents/define'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { isPendingSubmissionByUser } from '#/timesheets/submission/isPendingSubmissionByUser'
import { loadDailyLogRange } from '../loadDays'

/** What waits for the worker's signature, by day. */
export const pendingIn = (days: GetSigningStateQuery | null | undefined): { id: string }[] =>
  (days?.dailyLogs ?? [])
    .flatMap(({ feed }) => feed ?? [])
    .filter((item) => isPendingSubmissionByUser(item, Number(AppStore.user?.user_id)))

/** Only names them: writing what was read over the records would take the offsets from their times. */
const reviewed = define('query reviewed { pendingSubmissionTimesheets }')

/** All that waits for the worker's signature on the days that the device has becomes what is reviewed. */
function listPendingTimesheets(): void {
  const cache = dashboardCache()
  const timesheets = pendingIn(cache.readQuery({ query: getSigningState }))
  const references = timesheets.map(({ id }) => ({ __ref: cacheId('Timesheet', id) }))
  cache.writeQuery({ query: reviewed, data: { pendingSubmissionTimesheets: references } })
}

/** Shows all that waits for the worker's signature, to be signed together. */
export function openTimesheetReview(): void {
  listPendingTimesheets()
  RouteStore.push('/dailyLog/timesheets/review')
}

/** For a review that was opened by its address, or reloaded. */
export const findPendingTimesheets = (): Promise<void> =>
  whileSessionLasts(async (here) => {
    await here(loadDailyLogRange(getDailyLogFetchRange(selectedDailyLogDate())))
    listPendingTimesheets()
  })
