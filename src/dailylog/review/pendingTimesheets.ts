import { gql } from '@apollo/client'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { getDailyLog, type TimesheetFragment } from '#/data/dashboard/documents'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { isPendingSubmissionByUser } from '#/timesheets/submission/isPendingSubmissionByUser'

/** What waits for the worker's signature, on any day that the device knows. */
export const pendingTimesheets = (): TimesheetFragment[] =>
  (dashboardCache().readQuery({ query: getDailyLog })?.dailyLogs ?? [])
    .flatMap(({ feed }) => feed ?? [])
    .filter((item) => isPendingSubmissionByUser(item, AppStore.user!.user_id))

/** Only names them: writing what was read over the records would take the offsets from their times. */
const reviewed = gql`
  query reviewed {
    pendingSubmissionTimesheets
  }
`

/** Shows them all, to be signed together. */
export function openTimesheetReview(): void {
  const timesheets = pendingTimesheets().map(({ id }) => ({ __ref: cacheId('Timesheet', id) }))
  dashboardCache().writeQuery({ query: reviewed, data: { pendingSubmissionTimesheets: timesheets } })
  RouteStore.push('/dailyLog/timesheets/review')
}
