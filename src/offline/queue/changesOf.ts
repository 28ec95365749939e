import { OfflineStore } from '../OfflineStore'
import { NOBODY, sessionOwner } from '../sessionOwner'
import { storageService } from '../storageService'
import type { QueuedChange, QueuedGraphOperation, QueuedOperation } from './queuedChange'

export interface StoredChanges {
  operations: QueuedOperation[]
  graphOperations: QueuedGraphOperation[]
}

/** What waits on the device to be sent in a worker's name, in whichever tab it was made. */
export async function changesOf(worker: string): Promise<StoredChanges> {
  const isTheirs = ({ owner }: QueuedChange) =>
    !owner || sessionOwner(owner.tenantId, owner.userId) === worker
  const [operations, graphOperations] = await Promise.all([
    storageService.getItem('offline.queue', []),
    storageService.getItem('offline.graphQueue', []),
  ])
  return { operations: operations.filter(isTheirs), graphOperations: graphOperations.filter(isTheirs) }
}

/** How many changes of who is signed in the server does not have yet. */
export async function countUnsent(): Promise<number> {
  await OfflineStore.offlineService?.written()
  const worker = await storageService.getItem('session_owner')
  const { operations, graphOperations } = await changesOf(worker ?? NOBODY)
  return operations.length + graphOperations.length
}
