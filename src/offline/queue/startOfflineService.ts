import { createActor, waitFor } from 'xstate'
import { makeOfflineQueueMachine, SYNC_INTERVAL_MS } from './offlineQueueMachine'
import type { QueuedGraphOperation, QueuedOperation } from './queuedChange'
import { queueVersion } from './queueVersion'
import type { OfflineService } from './running'
import { StoredQueue } from './StoredQueue'

/** Makes and starts the queue. It brings back what is stored once it hears `GRAPH_CLIENT_INITIALISED`. */
export function startOfflineService({ syncInterval = SYNC_INTERVAL_MS } = {}): OfflineService {
  const stored = {
    operationServices: new StoredQueue<QueuedOperation>('offline.queue'),
    graphOperationServices: new StoredQueue<QueuedGraphOperation>('offline.graphQueue'),
  }
  const actor = createActor(makeOfflineQueueMachine(stored, syncInterval))
  const written = async () => {
    await waitFor(actor, (snapshot) => !snapshot.matches('initialising'))
    const areKept = await Promise.all(Object.values(stored).map((queue) => queue.written()))
    return areKept.every(Boolean)
  }
  const service: OfflineService = Object.assign(actor as unknown as Omit<OfflineService, 'written'>, {
    written,
  })
  service.subscribe(() => {
    const snapshot = service.getSnapshot()
    // What is stored must have been read before anything is written over it.
    if (snapshot.matches('initialising')) return
    stored.operationServices.save(snapshot.context.operationServices)
    stored.graphOperationServices.save(snapshot.context.graphOperationServices)
    queueVersion(queueVersion() + 1)
  })
  actor.start()
  return service
}
