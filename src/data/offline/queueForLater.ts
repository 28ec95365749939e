import { OfflineStore } from '#/offline/OfflineStore'
import { queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import type { NewOfflineAction } from '#/offline/queue/queueEvents'

/** Queues the change of a record that lies on the device. Done when the change lies there too: the app may be closed. */
export async function queueForLater(action: NewOfflineAction): Promise<void> {
  queueOfflineAction(action)
  await OfflineStore.offlineService?.written()
}
