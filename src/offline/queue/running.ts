import type { ChangeState, QueuedChange, QueuedGraphOperation, QueuedOperation } from './queuedChange'
import type { ChangeEvent, QueueEvent } from './queueEvents'

interface Running<Event, Context> {
  send(event: Event): void
  getSnapshot(): { context: Context; value: unknown; matches(state: string): boolean }
  /** Calls back at each event, whether it changed anything or not. */
  subscribe(listener: () => void): { unsubscribe(): void }
}

/** One running change; its record is `getSnapshot().context`. */
export type ChangeRef<Change extends QueuedChange = QueuedChange> = Running<ChangeEvent, Change>

export const stateOf = (change: ChangeRef) => change.getSnapshot().value as ChangeState

export interface QueueContext {
  operationServices: ChangeRef<QueuedOperation>[]
  graphOperationServices: ChangeRef<QueuedGraphOperation>[]
}

/** The running queue of unsent changes. */
export type OfflineService = Running<QueueEvent, QueueContext>
