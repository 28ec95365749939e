/*
 * Builds the state machine that holds the two queues of unsent changes, each change a child actor
 * of its own. After the graph client is there, the stored changes are read and spawned, and the
 * machine goes on to offline, syncing or online. Syncing replays what waits with a pause between
 * changes, prepares for being online and then goes to online, where changes are sent as they come.
 * The children report each step with `CHANGE_MOVED`, upon which a finished change is taken out, or
 * a refused one may be merged with a later edit. `stored` and `elsewhere` are shared with the
 * caller and altered in here.
 */
import { type AnyActorRef, assign, fromPromise, setup } from 'xstate'
import { nextMillisId } from '#/util/ids'
import { currentId } from '../adoptedIds'
import { OfflineStore } from '../OfflineStore'
import { makeChangeMachine } from './changeMachine'
import { operationKinds } from './operationKinds'
import type { QueuedChange, QueuedGraphOperation, QueuedOperation } from './queuedChange'
import type { NewOfflineAction, QueueEvent } from './queueEvents'
import { isOurs, queueHost, type QueueKind } from './queueHost'
import { placeChange } from './queueOrder'
import { restOperations } from './restOperations'
import { type ChangeRef, contextOf, type QueueContext, stateOf } from './running'
import { sendInTurn } from './sendInTurn'
import type { StoredQueue } from './StoredQueue'

/** The milliseconds between two changes of one queue when the connection returns. */
export const SYNC_INTERVAL_MS = 500

type QueueName = keyof QueueContext
const queueNames = ['operationServices', 'graphOperationServices'] as const

export interface StoredQueues {
  operationServices: StoredQueue<QueuedOperation>
  graphOperationServices: StoredQueue<QueuedGraphOperation>
}

/** Both queues work alike; only the functions of their kind tell the changes apart. */
type Queues = Record<QueueName, ChangeRef[]>
type AnyKind = QueueKind<QueuedChange>

interface Addition {
  name: QueueName
  change: QueuedChange
}

const mapQueues = (queue: (name: QueueName) => ChangeRef[]): Queues => ({
  operationServices: queue('operationServices'),
  graphOperationServices: queue('graphOperationServices'),
})

const idOf = (change: ChangeRef) => contextOf(change).queueId

/**
 * Gives undefined for a change that has gone meanwhile, so an event about it does nothing.
 */
const find = (queue: readonly ChangeRef[], queueId: string) =>
  queue.find((change) => idOf(change) === queueId)

/**
 * `PLACE_AGAIN` is raised by the machine itself, in `joinFollower`, and is therefore no part of
 * `QueueEvent`.
 */
type Heard = QueueEvent | { type: 'PLACE_AGAIN'; data: Addition }

const queueIdOf = (event: Heard) =>
  'data' in event && 'queueId' in event.data ? event.data.queueId : undefined

/**
 * Brings the three events that place a change into one form, so that `place` can treat them alike.
 * A graph operation arrives complete with its `queueId`; one for the query API is given its id and
 * owner here.
 */
function additionOf(event: Heard): Addition | undefined {
  if (event.type === 'PLACE_AGAIN') return event.data
  if (event.type === 'ADD_GRAPH_OPERATION_SERVICE')
    return { name: 'graphOperationServices', change: event.data }
  if (event.type !== 'ADD_OPERATION_SERVICE') return undefined
  return { name: 'operationServices', change: newOperation(event.data) }
}

function newOperation(given: NewOfflineAction): QueuedOperation {
  const { action, entityId, title } = given
  // Decided by the kind of action alone, not by whether the device is offline at the moment.
  const createdOffline = !!operationKinds[action].creates
  return {
    queueId: String(nextMillisId()),
    owner: queueHost.owner(),
    action,
    entityId: currentId(entityId),
    title,
    createdOffline,
  }
}

/**
 * A failed change is not over: it stays in its queue until it is sent again, fixed or discarded.
 */
const isOver = (change: ChangeRef | undefined) => !!change && ['success', 'removed'].includes(stateOf(change))

/** `elsewhere`: the ids of changes that another tab goes on with. They are only shown here. */
export function makeOfflineQueueMachine(
  stored: StoredQueues,
  syncInterval = SYNC_INTERVAL_MS,
  elsewhere = new Set<string>(),
) {
  const kindOf = (name: QueueName) =>
    (name === 'operationServices' ? restOperations : queueHost.graph) as unknown as AnyKind
  // Each change waits for its own queue to be written before it goes out. The answer of `written`
  // is not looked at, so a device that can't store anything does not hold up the sending.
  const changeOf = (name: QueueName) =>
    makeChangeMachine(
      () => kindOf(name),
      () => stored[name].written(),
    )
  // The two queues are sent side by side, so a slow change in one does not hold up the other;
  // `replay` is done only when both are through.
  const sendBoth = (forever: boolean) =>
    fromPromise<unknown, QueueActor>(({ input: service, signal }) =>
      Promise.all(
        queueNames.map((name) =>
          sendInTurn({
            // Read anew at each call, because every addition or removal puts another array into
            // the context.
            queue: () => contextOf(service)[name],
            relations: kindOf(name),
            maySend: () => queueHost.sessionReady(),
            onEvent: (listener) => {
              const subscription = service.subscribe(listener)
              return () => subscription.unsubscribe()
            },
            interval: forever ? 0 : syncInterval,
            forever,
            signal,
          }),
        ),
      ),
    )

  // The two change machines bear the names of the context's fields; `spawn(name, …)` relies on
  // that.
  const queue = setup({
    types: { context: {} as Queues, events: {} as Heard },
    actors: {
      operationServices: changeOf('operationServices'),
      graphOperationServices: changeOf('graphOperationServices'),
      restore: fromPromise(async () => ({
        operationServices: await stored.operationServices.read(),
        graphOperationServices: await stored.graphOperationServices.read(),
      })),
      replay: sendBoth(false),
      sendAsTheyCome: sendBoth(true),
      prepareForOnline: fromPromise(async () => {
        // Failures end here because the state that invokes this has only an `onDone`: a rejection
        // would keep the machine from going on to `online`.
        try {
          await queueHost.prepareForOnline()
          await OfflineStore.clearOfflineSessionStartTime()
        } catch (error) {
          console.error('[gt]: Unable to prepare for being online:', error)
        }
      }),
    },
    guards: {
      isOffline: () => OfflineStore.isOffline,
      // Failed changes count as work too, since `retryAll` makes them pending again. Without a
      // session the machine goes to `online` instead and starts syncing from there on
      // `SESSION_READY`.
      hasWork: ({ context }) =>
        queueHost.sessionReady() && queueNames.some((name) => context[name].length > 0),
    },
  })

  const place = queue.enqueueActions(({ context, event, enqueue }) => {
    const addition = additionOf(event)
    if (!addition) return
    const { name, change } = addition
    // On `PLACE_AGAIN` the change stands in the queue already and must not be compared with
    // itself.
    const others = context[name].filter((other) => idOf(other) !== change.queueId)
    // What another tab goes on with is neither joined nor replaced, but stays in `others` and so
    // remains in the queue.
    const ours = others.filter((other) => !elsewhere.has(idOf(other)))
    const { replaced, joined, added } = placeChange(ours, change, kindOf(name))
    if (joined) {
      enqueue(() => {
        // The content comes before the `RETRY`, so that a failed change is pending only once it
        // has the new content. A change that is being sent ignores `RETRY`.
        joined.into.send({ type: 'UPDATE_OPERATION_CONTEXT', data: joined.as })
        joined.into.send({ type: 'RETRY' })
      })
    }
    for (const other of replaced) enqueue.stopChild(other as unknown as AnyActorRef)
    const kept = others.filter((other) => !replaced.includes(other))
    // The order of the queue is kept and the newcomer goes last: with A, B and C waiting, B
    // replaced and D added, the queue becomes A, C, D.
    enqueue.assign(({ spawn }) => ({
      [name]: added ? [...kept, spawn(name, { input: added }) as ChangeRef] : kept,
    }))
  })

  /** Takes changes out of the queues; whatever they were about to do is over. */
  const keepOnly = (isKept: (change: ChangeRef, event: Heard, name: QueueName) => boolean) =>
    queue.enqueueActions(({ context, event, enqueue }) => {
      // `isKept` is asked exactly once for each change, which matters because `leave` does more
      // than answer. Both queues are sorted out before any child is stopped.
      const kept = mapQueues((name) => context[name].filter((change) => isKept(change, event, name)))
      for (const name of queueNames)
        for (const change of context[name])
          if (!kept[name].includes(change)) enqueue.stopChild(change as unknown as AnyActorRef)
      enqueue.assign(kept)
    })

  // An event without a `queueId` removes nothing, as no change has the id undefined.
  const remove = keepOnly((change, event) => idOf(change) !== queueIdOf(event))

  /** What was refused stays as the worker left it: an edit that waited behind it belongs to it now. */
  const joinFollower = queue.enqueueActions(({ context, event, enqueue }) => {
    for (const name of queueNames) {
      const refused = context[name].find((change) => idOf(change) === queueIdOf(event))
      // Only a refusal sets `sent` back to false. A change that failed for want of an answer may
      // have reached the server, so nothing is merged into it.
      if (!refused || stateOf(refused) !== 'failed' || contextOf(refused).sent) continue
      const { record } = kindOf(name)
      // The earliest later change of the same record that was never sent: behind a refused A, with
      // B of another record and C of the same one, it is C.
      const follower = context[name]
        .slice(context[name].indexOf(refused) + 1)
        .map(contextOf)
        .find((change) => !change.sent && record(change) === record(contextOf(refused)))
      if (!follower) continue
      // This only tries out whether the two fit together. The placing itself is left to
      // `PLACE_AGAIN`, which compares the follower with the whole queue.
      const { replaced, joined } = placeChange([refused], follower, kindOf(name))
      if (joined || replaced.length > 0)
        enqueue.raise({ type: 'PLACE_AGAIN', data: { name, change: follower } })
    }
  })

  // The id has to be forgotten before the queue is saved without the change: a write drops stored
  // entries that are known but no longer queued. Answers false so that `keepOnly` takes the change
  // out.
  const leave = (name: QueueName, { queueId }: QueuedChange) => {
    stored[name].leave(queueId)
    return false
  }
  /** Changes of another worker wait on the device for their owner. */
  const leaveForeign = keepOnly((change, _event, name) => {
    const record = contextOf(change)
    return !queueHost.owner() || isOurs(record.owner) || leave(name, record)
  })
  // The entries stay on the device. After `OWNER_CHANGED` the restoring that follows reads them
  // again, without those of another worker.
  const leaveAll = keepOnly((change, _event, name) => leave(name, contextOf(change)))
  /** Changes of earlier versions belong to whoever works here now. */
  const claim = queue.createAction(({ context }) => {
    // While no owner is known nothing is claimed, and a change that has an owner keeps it.
    const owner = queueHost.owner()
    for (const change of queueNames.flatMap((name) => context[name]))
      if (owner && !contextOf(change).owner)
        change.send({ type: 'UPDATE_OPERATION_CONTEXT', data: { owner } })
  })

  /** What was made here meanwhile is younger. */
  const pickUp = queue.enqueueActions(({ context, event, enqueue }) => {
    if (event.type !== 'PICK_UP') return
    // The first pass collects the changes listed in `elsewhere`, the second all others. It has to
    // come before `elsewhere` is cleared.
    const [former, latest] = [true, false].map((isElsewhere) =>
      mapQueues((name) => context[name].filter((change) => elsewhere.has(idOf(change)) === isElsewhere)),
    ) as [Queues, Queues]
    // The changes in the event take the place of these; keeping both would put the same change
    // into the queue twice.
    for (const name of queueNames)
      for (const change of former[name]) enqueue.stopChild(change as unknown as AnyActorRef)
    elsewhere.clear()
    enqueue.assign(({ spawn }) =>
      mapQueues((name) => [
        ...event.data[name].map((change) => spawn(name, { input: change }) as ChangeRef),
        ...latest[name],
      ]),
    )
    // The records that come from the device know nothing of them yet.
    const younger = latest.graphOperationServices.map(contextOf)
    enqueue(() =>
      queueHost.graphRestored([
        ...event.data.graphOperationServices,
        ...(younger as unknown as QueuedGraphOperation[]),
      ]),
    )
  })

  // Failed changes become pending and waiting ones lose their `retryAt`. After four unanswered
  // tries, for example, the next one without an answer sets it 5,000 × 2^4 = 80,000 ms ahead; a
  // reconnection does not wait for that.
  const retryAll = queue.createAction(({ context }) => {
    for (const name of queueNames) for (const change of context[name]) change.send({ type: 'RETRY' })
  })

  const comingOnline = () => queueHost.comingOnline()

  // Changes can be added in any state, as the root handles those events. A state's own handler
  // goes first: in `elsewhere` a new owner only empties the queues and restores nothing. If its
  // guard fails, the root's still runs, so `SESSION_READY` without work in `online` sorts out the
  // owners all the same.
  return queue.createMachine({
    id: 'offlineQueue',
    context: mapQueues(() => []),
    initial: 'initialising',
    on: {
      ADD_OPERATION_SERVICE: { actions: place },
      ADD_GRAPH_OPERATION_SERVICE: { actions: place },
      PLACE_AGAIN: { actions: place },
      REMOVE_OPERATION_SERVICE: { actions: remove },
      REMOVE_GRAPH_OPERATION_SERVICE: { actions: remove },
      MANUALLY_FIXED_OPERATION_SERVICE: {
        // The change is not removed here: it goes to `success` from whatever state it is in, and
        // its `CHANGE_MOVED` then takes it out.
        actions: ({ context, event }) =>
          find(context.operationServices, event.data.queueId)?.send({ type: 'MANUALLY_FIXED' }),
      },
      CHANGE_MOVED: [
        {
          // The event carries only an id, so the state is read from the change itself, in
          // whichever queue it is.
          guard: ({ context, event }) =>
            queueNames.some((name) => isOver(find(context[name], event.data.queueId))),
          actions: remove,
        },
        { actions: joinFollower },
      ],
      SESSION_READY: { actions: [leaveForeign, claim] },
      OWNER_CHANGED: { target: '.initialising.restoring', actions: leaveAll },
      LOGOUT: { actions: leaveAll },
      PUT_DOWN: '.elsewhere',
      PICK_UP: { target: '.initialising.restored', actions: pickUp },
    },
    states: {
      elsewhere: { on: { OWNER_CHANGED: { actions: leaveAll } } },
      initialising: {
        initial: 'idle',
        states: {
          idle: { on: { GRAPH_CLIENT_INITIALISED: 'restoring' } },
          restoring: {
            invoke: {
              src: 'restore',
              onDone: {
                target: 'restored',
                actions: [
                  // What was made meanwhile is younger than what was stored.
                  assign(({ context, event, spawn }) =>
                    mapQueues((name) => [
                      ...event.output[name].map((change) => spawn(name, { input: change }) as ChangeRef),
                      ...context[name],
                    ]),
                  ),
                  ({ event }) => queueHost.graphRestored(event.output.graphOperationServices),
                ],
              },
            },
          },
          restored: { type: 'final' },
        },
        // The connection may have changed since the start.
        onDone: [
          { guard: 'isOffline', target: 'offline' },
          { guard: 'hasWork', target: 'syncing' },
          { target: 'online' },
        ],
      },
      online: {
        invoke: { src: 'sendAsTheyCome', input: ({ self }) => self as QueueActor },
        on: {
          OFFLINE: 'offline',
          SESSION_READY: { guard: 'hasWork', target: 'syncing', actions: [leaveForeign, claim] },
        },
      },
      offline: {
        on: {
          ONLINE: [
            { guard: 'hasWork', target: 'syncing', actions: comingOnline },
            { target: 'online', actions: comingOnline },
          ],
        },
      },
      syncing: {
        initial: 'reconnecting',
        on: { OFFLINE: 'offline' },
        states: {
          reconnecting: {
            entry: retryAll,
            invoke: {
              src: 'replay',
              // The actor itself rather than its context, so that the replay also sees changes
              // that are added while it runs.
              input: ({ self }) => self as QueueActor,
              onDone: 'preparingForOnline',
            },
          },
          preparingForOnline: {
            invoke: { src: 'prepareForOnline', onDone: '#offlineQueue.online' },
          },
        },
      },
    },
  })
}

/** As much of the queue service as its own senders need. */
interface QueueActor {
  getSnapshot(): { context: Queues }
  subscribe(listener: () => void): { unsubscribe(): void }
}
