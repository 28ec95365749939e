import type { QueuedChange } from './queuedChange'
import { type ChangeRelations, whoseTurn } from './queueOrder'
import type { ChangeRef } from './running'

export interface Sending<Change extends QueuedChange> {
  queue: () => readonly ChangeRef<Change>[]
  relations: ChangeRelations<Change>
  /** A session stands in whose name changes may go out. */
  maySend: () => boolean
  /** Calls back at each event of the queue service, until the returned function is called. */
  onEvent: (listener: () => void) => () => void
  /** Milliseconds between two changes. */
  interval: number
  /** Goes on with whatever comes later; else it ends when nothing is left that can be sent. */
  forever: boolean
  signal: AbortSignal
}

/** Sends what waits, each change when it is its turn. */
export async function sendInTurn<Change extends QueuedChange>(sending: Sending<Change>): Promise<void> {
  const { queue, relations, maySend, onEvent, interval, forever, signal } = sending
  while (!signal.aborted) {
    const { next, isSending, retryAt } = whoseTurn(queue(), relations)
    if (next && maySend()) {
      next.send({ type: 'SYNC' })
      await pause(interval, signal)
    } else if (forever || isSending) {
      await pause(retryAt - Date.now(), signal, onEvent)
    } else return
  }
}

/** Waits for the time to pass, for an event or for the end, whatever comes first. */
function pause(ms: number, signal: AbortSignal, onEvent?: Sending<QueuedChange>['onEvent']): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      clearTimeout(timer)
      stopListening?.()
      signal.removeEventListener('abort', end)
      resolve()
    }
    // Longer than a timer can hold counts as for ever.
    const timer = ms < 2 ** 31 ? setTimeout(end, ms) : undefined
    const stopListening = onEvent?.(end)
    signal.addEventListener('abort', end)
  })
}
