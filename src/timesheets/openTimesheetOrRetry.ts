import { cacheId } from '#/data/dashboard/cacheId'
import { getMutationService } from '#/data/dashboard/mutationServices'
import type { GraphOperation } from '#/offline/queue/queuedChange'
import { openTimesheet } from './record/timesheet'

/** Opens a timesheet; one that could not be sent opens where it can be sent again. */
export function openTimesheetOrRetry(timesheetId: string, failedOperation: GraphOperation | null): void {
  const timesheet = cacheId('Timesheet', timesheetId)
  const retry = getMutationService(failedOperation?.operationName)?.makeErrorProperties(
    timesheet,
  ).onManualRetry
  if (retry) retry()
  else openTimesheet(timesheet)
}
