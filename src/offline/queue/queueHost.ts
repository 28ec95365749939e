import type { ChangeBehaviour } from './changeMachine'
import type { QueuedChange, QueuedGraphOperation, QueuedOperation, QueueOwner } from './queuedChange'
import type { ChangeRelations } from './queueOrder'

/** All that the queue needs to know of one kind of change. */
export type QueueKind<Change extends QueuedChange> = ChangeBehaviour<Change> & ChangeRelations<Change>

/**
 * Sends one change; done when the server has it. The record is read anew from its list, so that the latest edit goes
 * out, and `sendOnce` sees to it that the server has it once. Throw `Refused` for a definite no, `NoAnswer` when nothing
 * came back; anything else counts as failed, with the server's state unknown.
 */
export type Uploader = (operation: QueuedOperation) => Promise<unknown>

/** What the queue needs from the rooms above it, handed in as a whole. Until then nothing is sent. */
export interface QueueHost {
  /** The signed-in worker, also while the session can't be used. */
  owner(): QueueOwner | undefined
  /** A session stands in whose name changes may go out. */
  sessionReady(): boolean
  /** The mutations of the dashboard API. */
  graph: QueueKind<QueuedGraphOperation>
  /** The stored mutations are back: the device shows what they do, also when it was closed before it could. */
  graphRestored(changes: readonly QueuedGraphOperation[]): void
  /** Sends a REST operation. */
  upload: Uploader
  /** Opens the screen on which the worker corrects a failed REST operation. */
  reviewOperation(operation: QueuedOperation): void
  /** Takes what the device shows of a change that is now given up back to what the server has: perhaps nothing. */
  discardRecord(operation: QueuedOperation): Promise<unknown>
  /** The connection is back; never holds up the queue. */
  comingOnline(): void
  /** The waiting changes are through: the reference lists may be renewed. */
  prepareForOnline(): Promise<unknown>
}

const notConnected = (): never => {
  throw new Error('The queue of unsent changes is not connected')
}

export const queueHost: QueueHost = {
  owner: () => undefined,
  sessionReady: () => false,
  graph: {
    send: notConnected,
    describeFailure: async () => ({}),
    canBeReviewed: () => false,
    review: () => undefined,
    discard: async () => undefined,
    record: (change) => change.cacheId,
    precondition: () => undefined,
    join: () => undefined,
  },
  graphRestored: () => undefined,
  upload: notConnected,
  reviewOperation: () => undefined,
  discardRecord: async () => undefined,
  comingOnline: () => undefined,
  prepareForOnline: async () => undefined,
}

/** Whether a change belongs to who is signed in. One without an owner is anybody's. */
export function isOurs(owner: QueueOwner | undefined): boolean {
  const us = queueHost.owner()
  return !owner || (owner.tenantId === us?.tenantId && owner.userId === us.userId)
}

export function connectQueue(given: QueueHost): void {
  Object.assign(queueHost, given)
}
