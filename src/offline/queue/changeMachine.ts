import { assign, fromPromise, sendParent, setup } from 'xstate'
import { earliestServerTime } from '#/util/serverTime'
import { NoAnswer, Occupied, Refused, Withdrawn } from './outcome'
import type { ChangeState, QueuedChange } from './queuedChange'
import type { ChangeEvent } from './queueEvents'

/** What is particular to one of the two kinds of change. */
export interface ChangeBehaviour<Change extends QueuedChange> {
  /** Done when the server has it; throws `Refused`, `NoAnswer` or `Withdrawn`, or anything else for a failure. */
  send(change: Change): Promise<unknown>
  /** What the change shall remember of a failure, beside what every change does. */
  describeFailure(change: Change, error: unknown): Promise<Partial<Change>>
  /** There is something to correct in it; else the worker can only have it sent again. */
  canBeReviewed(change: Change): boolean
  review(change: Change): void
  /** Takes back what the change did on the device. */
  discard(change: Change): Promise<unknown>
}

/** Without an answer a change waits longer each time; the worker hears of it after the third. */
const FIRST_WAIT = 5_000
export const LONGEST_WAIT = 300_000
const QUIET_TRIES = 3

interface Attempt {
  next: ChangeState
  changes: Partial<QueuedChange>
}

async function attempt(change: QueuedChange, behaviour: ChangeBehaviour<QueuedChange>): Promise<Attempt> {
  try {
    await behaviour.send(change)
    return { next: 'success', changes: {} }
  } catch (error) {
    if (error instanceof Withdrawn) return { next: 'removed', changes: {} }
    const changes: Partial<QueuedChange> = error instanceof Refused ? { sent: false } : {}
    changes.unanswered = 0
    if (error instanceof NoAnswer) {
      const { unanswered = 0 } = change
      changes.unanswered =
        error instanceof Occupied ? Math.min(unanswered + 1, QUIET_TRIES - 1) : unanswered + 1
      changes.retryAt = Date.now() + Math.min(FIRST_WAIT * 2 ** unanswered, LONGEST_WAIT)
      if (changes.unanswered < QUIET_TRIES) return { next: 'pending', changes }
    }
    const description = await behaviour.describeFailure(change, error).catch((cause: unknown) => {
      console.error(`[gt]: Unable to describe the failure of ${change.queueId}:`, cause)
    })
    return { next: 'failed', changes: { ...description, ...changes } }
  }
}

/** The life of one change. The queue hears `CHANGE_MOVED` at each step. */
export function makeChangeMachine(
  behaviour: () => ChangeBehaviour<QueuedChange>,
  isStored: () => Promise<unknown>,
) {
  return setup({
    types: {
      context: {} as QueuedChange,
      input: {} as QueuedChange,
      events: {} as ChangeEvent,
    },
    actors: {
      attempt: fromPromise<Attempt, QueuedChange>(async ({ input, signal }) => {
        // Nothing goes out that does not lie on the device, if it can be kept there, or that was taken back meanwhile.
        await isStored()
        return signal.aborted ? { next: 'removed', changes: {} } : attempt(input, behaviour())
      }),
      discard: fromPromise<unknown, QueuedChange>(({ input }) => behaviour().discard(input)),
    },
    guards: {
      canBeReviewed: ({ context }) => behaviour().canBeReviewed(context),
    },
    actions: {
      tell: sendParent(({ context: { queueId } }) => ({ type: 'CHANGE_MOVED', data: { queueId } })),
      review: ({ context }) => behaviour().review(context),
      waitForTurn: assign({ retryAt: undefined }),
    },
  }).createMachine({
    context: ({ input }) => input,
    initial: 'pending',
    on: {
      UPDATE_OPERATION_CONTEXT: { actions: [assign(({ event }) => event.data), 'tell'] },
      MANUALLY_FIXED: '.success',
    },
    states: {
      pending: {
        entry: 'tell',
        on: { SYNC: 'syncing', RETRY: { actions: ['waitForTurn', 'tell'] } },
      },
      syncing: {
        entry: [
          assign(({ context: { sent, sentSince } }) => ({
            sent: true,
            sentSince: sent ? sentSince : Math.floor(earliestServerTime() / 1000) * 1000,
            isRepeated: sent,
            retryAt: undefined,
          })),
          'tell',
        ],
        invoke: {
          src: 'attempt',
          input: ({ context }) => context,
          onDone: (['success', 'removed', 'pending', 'failed'] as const).map((next) => ({
            guard: ({ event }) => event.output.next === next,
            target: next,
            actions: assign(({ event }) => event.output.changes),
          })),
        },
      },
      failed: {
        entry: 'tell',
        on: {
          SYNC: 'syncing',
          RETRY: { target: 'pending', actions: 'waitForTurn' },
          FIX: [
            { guard: 'canBeReviewed', actions: 'review' },
            { target: 'pending', actions: 'waitForTurn' },
          ],
          MANUALLY_SELECTED: { actions: 'review' },
          MANUALLY_DISCARDED: 'discarding',
        },
      },
      discarding: {
        entry: 'tell',
        // What can't be taken back must not bring back a change that the worker gave up.
        invoke: { src: 'discard', input: ({ context }) => context, onDone: 'removed', onError: 'removed' },
      },
      success: { type: 'final', entry: 'tell' },
      removed: { type: 'final', entry: 'tell' },
    },
  })
}
