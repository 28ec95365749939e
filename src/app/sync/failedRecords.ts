import { AppStore } from '#/state/stores/AppStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { getFormResultCacheId } from '#/data/dashboard/cacheId'
import { isFormAction } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { familyOf, recordFamilies } from '#/offline/queue/recordFamilies'

export const loadGivenUpRecords = () => import('#/data/queryapi/offline/lists/givenUpRecords')

/** Opens the screen on which the worker corrects what the server refused. */
export function openDeadLetter({ action, queueId }: QueuedOperation): void {
  const { repairScreen } = familyOf(action)
  if (repairScreen === recordFamilies.timesheet.repairScreen)
    LegacyAnalytics.track('Failed Timesheet', 'New', 'Opened')
  RouteStore.push(repairScreen, { queueId, dead_letter_queue_id: queueId })
}

/** Removes a record that was made on the device and is given up; one of the server's loses the edit only. */
export async function discardLocalCopies(operation: QueuedOperation): Promise<void> {
  const { action, entityId, createdOffline } = operation
  const { forgetRecord, restoreRecord } = await loadGivenUpRecords()
  if (!createdOffline) return restoreRecord(operation)
  await forgetRecord(operation)
  await familyOf(action).drafts?.remove(entityId)
  if (!isFormAction(action)) return
  AppStore.graphClient?.cache.evict({ id: getFormResultCacheId(Number(entityId)) })
}
