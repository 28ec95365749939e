/**
 * The queue of unsent changes.
 *
 * Every change that may be made without a connection goes through here, also while there is one: it is written to the
 * device first, then sent, and leaves the device when the server has taken it. Whoever made it waits a moment for the
 * server's word; without one it goes on as if it had succeeded, and the queue sees to the rest. So an app that is
 * closed, or a connection that drops, at any step loses nothing.
 *
 * What keeps changes from being doubled, lost or mixed up:
 * - A change is sent with its `queueId`, and the server carries out one id once. What may have reached the server
 *   (`sent`) is therefore never altered: a later edit of the same record waits behind it as a change of its own.
 *   An edit joins an earlier change only while the server can't know that one, or has refused it.
 * - The changes of one record are sent one after another, and none overtakes an earlier one that failed.
 * - A change belongs to its `owner` and is sent only while a session of that user in that tenant stands.
 *
 * What can become of a change that is being sent: the server takes it (success); the server refuses it (`Refused`: it
 * stays as the worker left it, to be corrected, sent again or discarded); or there is no answer (`NoAnswer`: it is sent
 * again by itself).
 *
 * Two kinds of change share this engine: REST operations, whose uploader reads the record anew when it is sent
 * (`operationKinds`), and mutations of the dashboard API, which carry their variables (`#/data/dashboard`).
 */

/** The worker and tenant that a change belongs to. */
export interface QueueOwner {
  tenantId: string
  userId: number
}

export interface QueuedChange {
  /** Names the change for its whole life, also to the server. */
  queueId: string
  owner?: QueueOwner
  /** The server may have it: it was sent, and no refusal came back. */
  sent?: boolean
  /** The second, by the servers' clock, before which no server can have it. */
  sentSince?: number
  /** This is not its first way to the server, and the earlier one may have led there. */
  isRepeated?: boolean
  /** How often in a row no answer came. */
  unanswered?: number
  /** Not to be sent before this time: it is worth no other try yet, or waits for a part that is still to come. */
  retryAt?: number
}

/** The kinds of change that go to the command and query APIs. */
export type OfflineAction =
  | 'formCreate'
  | 'formUpdate'
  | 'formSubmit'
  | 'inProgressFormUpdate'
  | 'docketCreate'
  | 'timesheetCreate'
  | 'timesheetUpdate'
  | 'allocationConfirm'
  | 'allocationDecline'
  | 'allocationCheckin'
  | 'allocationCheckout'

export interface QueuedOperation extends QueuedChange {
  action: OfflineAction
  /** The record as its offline list or draft store knows it. */
  entityId: string
  /** What the list of failed changes calls it, in the words of the moment at which it was made. */
  title: string
  /** The record was made on the device, so that discarding the change discards the record too. */
  createdOffline: boolean
  /** The record as it was when sending it last failed. */
  failedPayload?: unknown
  /** Why the server has refused it. */
  errorMessages?: string[]
}

export interface GraphOperation {
  operationName: string
  variables: Record<string, unknown>
  /** Of an update: what can only be told as long as the record's create has not been taken. */
  whileNew?: Record<string, unknown>
  /** Of an update: the record as the server had it, or was to get it, when the worker changed it. */
  base?: unknown
  /** What its maker had been told of the record by then, such as why the change before it was refused. */
  told?: readonly string[]
}

export interface QueuedGraphOperation extends QueuedChange {
  operation: GraphOperation
  /** The record's id in the dashboard cache. */
  cacheId: string
  errorMessages?: string[]
}

export type ChangeState = 'pending' | 'syncing' | 'failed' | 'discarding' | 'success' | 'removed'
