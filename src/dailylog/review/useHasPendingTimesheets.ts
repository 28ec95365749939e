import { useQuery } from '@apollo/client/react'
import { getDailyLog } from '#/data/dashboard/documents'
import { AppStore } from '#/state/stores/AppStore'
import { isPendingSubmissionByUser } from '#/timesheets/submission/isPendingSubmissionByUser'

/** Whether any day that the device knows has a timesheet that waits for the worker's signature. */
export function useHasPendingTimesheets(): boolean {
  const { data } = useQuery(getDailyLog, { fetchPolicy: 'cache-only' })
  const userId = AppStore.user?.user_id
  return (
    !!userId &&
    (data?.dailyLogs ?? []).some(({ feed }) => feed?.some((item) => isPendingSubmissionByUser(item, userId)))
  )
}
