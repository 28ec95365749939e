import { nextFrame } from './nextFrame'

const waiting = new Set<() => void>()
/** What somebody is looking at goes before all else. */
const seen = new Set<() => void>()
let isRunning = false

/** Milliseconds after which a frame has no time left for a turn: something else was done in it. */
const FULL_MS = 16

async function goOn(): Promise<void> {
  if (isRunning) return
  isRunning = true
  while (seen.size + waiting.size > 0) {
    if ((await nextFrame()) > FULL_MS) await nextFrame()
    const queue = seen.size > 0 ? seen : waiting
    const [take] = queue
    if (take) queue.delete(take)
    take?.()
  }
  isRunning = false
}

/**
 * Calls back in a frame in which nobody else has a turn: what is done in turns never holds up a finger, however much
 * comes at once. Gives the way to step back.
 */
export function inTurn(take: () => void, isSeen = false): () => void {
  const queue = isSeen ? seen : waiting
  queue.add(take)
  void goOn()
  return () => void queue.delete(take)
}

/** The same, for work that waits for its turn. */
export const nextTurn = (): Promise<void> => new Promise((resolve) => inTurn(resolve))
