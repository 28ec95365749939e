import { OfflineStore } from '../OfflineStore'
import type { NewOfflineAction } from './queueEvents'

/** Hands a write that lies on the device to the queue; it is sent at once when there is a connection. */
export function queueOfflineAction(data: NewOfflineAction): void {
  OfflineStore.offlineService?.send({ type: 'ADD_OPERATION_SERVICE', data })
}
