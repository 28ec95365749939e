import { sessionOwner } from '../sessionOwner'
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
