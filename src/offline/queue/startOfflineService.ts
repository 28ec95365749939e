/*
 * Ties the state machine of the queue to two stored lists, one for each kind of change. Once the
 * stored changes have been read, an event of the actor saves both lists and raises `queueVersion`,
 * by which screens learn of it. `putDown` and `pickUp` pass the queue between tabs: the first
 * stops the saving here when all is written, the second reads the lists anew and lets the saving
 * go on. `isPutDown` and `elsewhere` carry this state from one method to the other.
 */
import { createActor, waitFor } from 'xstate'
import { endsSoon } from '#/util/endsSoon'
import { turnToThisTab } from '../tabInUse'
import { makeOfflineQueueMachine, SYNC_INTERVAL_MS } from './offlineQueueMachine'
import type { QueuedGraphOperation, QueuedOperation } from './queuedChange'
import { queueVersion } from './queueVersion'
import { type ChangeRef, contextOf, type OfflineService, stateOf } from './running'
import { StoredQueue } from './StoredQueue'

/** What is on its way when the worker turns to another tab. */
const LAST_ANSWER_MS = 2000

/** Makes and starts the queue. It brings back what is stored once it hears `GRAPH_CLIENT_INITIALISED`. */
export function startOfflineService({ syncInterval = SYNC_INTERVAL_MS } = {}): OfflineService {
  const stored = {
    operationServices: new StoredQueue<QueuedOperation>('offline.queue'),
    graphOperationServices: new StoredQueue<QueuedGraphOperation>('offline.graphQueue'),
  }
  // Ids of the changes that this tab held when it put the queue down. The machine holds the same
  // set, so it must be filled in place and not replaced.
  const elsewhere = new Set<string>()
  const actor = createActor(makeOfflineQueueMachine(stored, syncInterval, elsewhere))
  const changes = () => Object.values(contextOf(service)).flat() as ChangeRef[]
  let isPutDown = false
  const areWritten = async () => {
    const areKept = await Promise.all(Object.values(stored).map((queue) => queue.written()))
    return areKept.every(Boolean)
  }
  const service: OfflineService = Object.assign(
    actor as unknown as Omit<OfflineService, 'written' | 'putDown' | 'pickUp'>,
    {
      async written() {
        const isNew = (change: ChangeRef) => !elsewhere.has(contextOf(change).queueId)
        // While the queue is put down, nothing is saved here. A change whose id is not in
        // `elsewhere` was made after that and would lie nowhere but in memory.
        if (isPutDown && changes().some(isNew)) await turnToThisTab()
        await waitFor(actor, (snapshot) => !snapshot.matches('initialising'))
        return areWritten()
      },
      async putDown() {
        actor.send({ type: 'PUT_DOWN' })
        const isDone = () => changes().every((change) => stateOf(change) !== 'syncing')
        await endsSoon(waitFor(actor, isDone), LAST_ANSWER_MS)
        await areWritten()
        // Set after the writes, so that an answer that comes in during the wait is still saved.
        isPutDown = true
        for (const change of changes()) elsewhere.add(contextOf(change).queueId)
      },
      async pickUp(showRecords: () => void) {
        for (const queue of Object.values(stored)) queue.forget()
        const data = {
          operationServices: await stored.operationServices.read(),
          graphOperationServices: await stored.graphOperationServices.read(),
        }
        // Nothing is awaited from here on, and the flag falls before the event, so that the
        // subscriber below saves what `PICK_UP` brings. If a read fails, the flag stays and
        // nothing is written over.
        isPutDown = false
        showRecords()
        actor.send({ type: 'PICK_UP', data })
      },
    },
  )
  service.subscribe(() => {
    const snapshot = service.getSnapshot()
    // What is stored must have been read before anything is written over it.
    if (snapshot.matches('initialising')) return
    if (!isPutDown) {
      stored.operationServices.save(snapshot.context.operationServices)
      stored.graphOperationServices.save(snapshot.context.graphOperationServices)
    }
    queueVersion(queueVersion() + 1)
  })
  actor.start()
  return service
}
