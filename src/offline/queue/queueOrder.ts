import { LONGEST_WAIT } from './changeMachine'
import type { QueuedChange } from './queuedChange'
import { type ChangeRef, contextOf, stateOf } from './running'

/** How the changes of one queue stand to each other. */
export interface ChangeRelations<Change extends QueuedChange> {
  /** Changes with the same text are changes of one record. */
  record(change: Change): string
  /** Another record whose change must not be overtaken, unless it failed. */
  precondition(change: Change): string | undefined
  /**
   * The one change that stands for both, under the id of the one that stays; nothing when both are needed. The server
   * knows neither of them.
   */
  join(earlier: Change, later: Change): Change | undefined
}

export interface Placement<Change extends QueuedChange> {
  /** Changes that the new one stands for. */
  replaced: ChangeRef<Change>[]
  /** An earlier change that now stands for the new one too, and what it becomes. */
  joined?: { into: ChangeRef<Change>; as: Change }
  /** What is to be queued at the end. */
  added?: Change
}

/** Where a later change goes: into an earlier one of its record, in its place, or behind it. */
export function placeChange<Change extends QueuedChange>(
  queue: readonly ChangeRef<Change>[],
  change: Change,
  { record, join }: ChangeRelations<Change>,
): Placement<Change> {
  const replaced: ChangeRef<Change>[] = []
  let added = change
  for (const into of queue.toReversed()) {
    const earlier = contextOf(into)
    if (record(earlier) !== record(change) || !['pending', 'failed'].includes(stateOf(into))) continue
    // What the server may have is never altered, nor anything before it.
    if (earlier.sent) break
    const as = join(earlier, added)
    if (!as) continue
    if (as.queueId === earlier.queueId) return { replaced, joined: { into, as } }
    replaced.push(into)
    added = as
  }
  return { replaced, added }
}

interface Turn<Change extends QueuedChange> {
  /** The first change that may go out now without overtaking another one of its record. */
  next?: ChangeRef<Change>
  /** Some change is on its way. */
  isSending: boolean
  /** When the next change that had no answer is worth another try. */
  retryAt: number
}

export function whoseTurn<Change extends QueuedChange>(
  queue: readonly ChangeRef<Change>[],
  { record, precondition }: ChangeRelations<Change>,
): Turn<Change> {
  const turn: Turn<Change> = { isSending: false, retryAt: Infinity }
  const waiting = new Map<string, boolean>()
  for (const ref of queue) {
    const change = contextOf(ref)
    const state = stateOf(ref)
    const isPending = state === 'pending'
    const isFree = !waiting.has(record(change)) && !waiting.get(precondition(change) ?? '')
    if (state === 'syncing') turn.isSending = true
    else if (isFree && (isPending || (state === 'failed' && change.retryAt))) {
      const wait = (change.retryAt ?? 0) - Date.now()
      // It can't be longer, unless the device's clock was set back meanwhile.
      if (wait <= 0 || wait > LONGEST_WAIT) turn.next ??= ref
      else turn.retryAt = Math.min(turn.retryAt, change.retryAt!)
    }
    if (isPending || state === 'syncing' || state === 'failed')
      waiting.set(record(change), waiting.get(record(change)) || state !== 'failed')
  }
  return turn
}
