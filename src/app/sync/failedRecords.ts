import { AppStore } from '#/state/stores/AppStore'
import { DataStore } from '#/data/queryapi/stores/DataStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { makeLocalOnlyId } from '#/util/localIds'
import { forgetRecord } from '#/data/queryapi/offline/lists/forgetRecord'
import { restoreRecord } from '#/data/queryapi/offline/lists/restoreRecord'
import { operationKinds } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { connectQueue } from '#/offline/queue/queueHost'
import { DocketProgressStore, FormProgressStore } from '#/offline/progressStores'

/** Opens the screen on which the worker corrects what the server refused. */
function openDeadLetter({ action, queueId }: QueuedOperation): void {
  switch (operationKinds[action].family) {
    case 'form':
      return RouteStore.push('/form/failed/:dead_letter_queue_id', { dead_letter_queue_id: queueId })
    case 'timesheet':
      LegacyAnalytics.track('Failed Timesheet', 'New', 'Opened')
      return RouteStore.push('/timesheet/failed/:dead_letter_queue_id', { dead_letter_queue_id: queueId })
    case 'docket':
      return RouteStore.push('/digitaldocket/failed/:queueId', { queueId })
  }
}

/** Removes a record that was made on the device and is given up; one of the server's loses the edit only. */
async function discardLocalCopies(operation: QueuedOperation): Promise<void> {
  const { action, entityId, createdOffline } = operation
  if (!createdOffline) return restoreRecord(operation)
  await forgetRecord(operation)
  switch (operationKinds[action].family) {
    case 'form': {
      await FormProgressStore.remove(entityId)
      const cache = AppStore.graphClient?.cache
      const id = cache?.identify({ __typename: 'FormResult', id: makeLocalOnlyId(Number(entityId)) })
      if (id) cache?.evict({ id })
      break
    }
    case 'docket':
      await DocketProgressStore.remove(entityId)
      break
    case 'timesheet':
      DataStore.timesheets.delete(entityId)
  }
}

export const connectFailedRecords = (): void =>
  connectQueue({ reviewOperation: openDeadLetter, discardRecord: discardLocalCopies })
