import type { ChangeState, QueuedChange, QueuedGraphOperation, QueuedOperation } from './queuedChange'
import type { ChangeEvent, QueueEvent } from './queueEvents'

interface Snapshot<Context> {
  context: Context
  matches(state: string): boolean
}

interface Running<Event, Context> {
  send(event: Event): void
  getSnapshot(): Snapshot<Context>
  /** Calls back at each event, whether it changed anything or not. */
  subscribe(listener: (snapshot: Snapshot<Context>) => void): unknown
}

/** One running change: see `contextOf` and `stateOf`. */
export interface ChangeRef<Change extends QueuedChange = QueuedChange> extends Running<ChangeEvent, Change> {
  getSnapshot(): Snapshot<Change> & { value: ChangeState }
}

/** What a change, or the queue, holds at the moment. */
export const contextOf = <Context>(running: { getSnapshot(): { context: Context } }): Context =>
  running.getSnapshot().context

export const stateOf = (change: ChangeRef): ChangeState => change.getSnapshot().value

export interface QueueContext {
  operationServices: ChangeRef<QueuedOperation>[]
  graphOperationServices: ChangeRef<QueuedGraphOperation>[]
}

/** The running queue of unsent changes. */
export interface OfflineService extends Running<QueueEvent, QueueContext> {
  /** Done when the stored changes are back; tells whether those made until now lie on the device. */
  written(): Promise<boolean>
  /** Another tab goes on with the queue. Done when all of it lies on the device. */
  putDown(): Promise<void>
  /** Goes on with what lies on the device. `showRecords` runs in the same step. */
  pickUp(showRecords: () => void): Promise<void>
}
