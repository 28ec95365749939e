import { OfflineStore } from '../OfflineStore'
import { operationsOf } from './lookups'
import { type OperationFamily, recordName } from './operationKinds'
import type { NewOfflineAction } from './queueEvents'

/**
 * Hands the change of a record that lies on the device to the queue; it is sent at once when there is a connection.
 * Done when the change lies on the device too: the app may be closed.
 */
export async function queueOfflineAction(data: NewOfflineAction): Promise<void> {
  const { offlineService } = OfflineStore
  offlineService?.send({ type: 'ADD_OPERATION_SERVICE', data })
  await offlineService?.written()
}

/** The worker has repaired a failed change on its own screen, and the repair stands for it. */
export function markAsFixed(queueId: string): void {
  OfflineStore.offlineService?.send({ type: 'MANUALLY_FIXED_OPERATION_SERVICE', data: { queueId } })
}

/**
 * A record made on the device has got its id from the server: what still waits to be sent for it goes by that id from
 * now on.
 */
export function rekeyOfflineActions(
  family: OperationFamily,
  oldId: string | number,
  newId: string | number,
): void {
  for (const change of operationsOf(recordName(family, oldId)))
    change.send({ type: 'UPDATE_OPERATION_CONTEXT', data: { entityId: String(newId) } })
}
