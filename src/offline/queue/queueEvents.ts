import type { OfflineAction, QueuedGraphOperation, QueuedOperation } from './queuedChange'

export interface NewOfflineAction {
  action: OfflineAction
  entityId: string
  /** Translated: what the list of failed changes will call it. */
  title: string
}

interface Named {
  queueId: string
}

/** All that the queue service hears. */
export type QueueEvent =
  /** The dashboard cache is there: the stored changes may be brought back. */
  | { type: 'GRAPH_CLIENT_INITIALISED' }
  | { type: 'ONLINE' }
  | { type: 'OFFLINE' }
  /** A tenant session stands: changes may go out in its owner's name. */
  | { type: 'SESSION_READY' }
  /** The user has gone: their unsent changes wait on the device, and come back with them. */
  | { type: 'LOGOUT' }
  /** Somebody else has taken the device: the unsent changes stay on it, and those of the new owner are brought back. */
  | { type: 'OWNER_CHANGED' }
  /** The worker has turned to another tab, which sends what waits. */
  | { type: 'PUT_DOWN' }
  /** The worker is back: the changes as the other tab has left them. */
  | {
      type: 'PICK_UP'
      data: { operationServices: QueuedOperation[]; graphOperationServices: QueuedGraphOperation[] }
    }
  | { type: 'ADD_OPERATION_SERVICE'; data: NewOfflineAction }
  | { type: 'ADD_GRAPH_OPERATION_SERVICE'; data: QueuedGraphOperation }
  | { type: 'REMOVE_OPERATION_SERVICE'; data: Named }
  | { type: 'REMOVE_GRAPH_OPERATION_SERVICE'; data: Named }
  /** A failed item was repaired and saved on its own screen. */
  | { type: 'MANUALLY_FIXED_OPERATION_SERVICE'; data: Named }
  /** A change took a step in its life. */
  | { type: 'CHANGE_MOVED'; data: Named }

/** What one change hears. */
export type ChangeEvent =
  /** Send it. */
  | { type: 'SYNC' }
  /** Let it wait for its turn, however it fared before. */
  | { type: 'RETRY' }
  /** The worker chose it in the list of failed changes. */
  | { type: 'FIX' }
  | { type: 'MANUALLY_SELECTED' }
  | { type: 'MANUALLY_DISCARDED' }
  /** The record was repaired and saved on another road. */
  | { type: 'MANUALLY_FIXED' }
  | { type: 'UPDATE_OPERATION_CONTEXT'; data: Partial<QueuedOperation> | Partial<QueuedGraphOperation> }
