import { cacheId } from '#/data/dashboard/cacheId'
import { useOffline } from '#/foundation/hooks'
import { useOfflineOperationErrors } from '#/offline/queue/useOfflineOperationErrors'

/** Why an earlier save of a timesheet did not get through; null unless it failed, and while nothing can be sent anyway. */
export function useRefusal(timesheetId: string): readonly string[] | null {
  const { offline } = useOffline()
  const { offlineErrors, failedOperation } = useOfflineOperationErrors(cacheId('Timesheet', timesheetId))
  return failedOperation && !offline ? (offlineErrors ?? []) : null
}
