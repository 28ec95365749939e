import { cacheId } from '#/data/dashboard/cacheId'
import { getMutationService } from '#/data/dashboard/mutationServices'
import type { GraphOperation } from '#/offline/queue/queuedChange'
import { openTimesheet } from './record/timesheet'

/** Opens a timesheet; one that could not be sent opens where it can be sent again. */
export function openTimesheetOrRetry(id: string, failedOperation: GraphOperation | null): void {
  const service = getMutationService(failedOperation?.operationName)
  const retry = service?.makeErrorProperties(cacheId('Timesheet', id)).onManualRetry
  if (retry) retry()
  else openTimesheet(id)
}
