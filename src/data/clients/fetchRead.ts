import { onThrough } from '#/offline/nextChance'

/** Milliseconds without a word of an answer; twice as many for the next try, since the server itself may be slow. */
const PATIENCE = 15_000

/**
 * `fetch` for what changes nothing. Where the signal comes and goes, a request can be lost without a word: one that has waited long is sent
 * anew as soon as another is answered.
 */
export async function fetchRead(
  address: string | URL | Request,
  init: RequestInit = {},
  patience = PATIENCE,
): Promise<Response> {
  const { signal } = init
  const attempt = new AbortController()
  const giveUp = () => attempt.abort(signal?.reason)
  const sentAt = performance.now()
  const stopListening = onThrough(() => {
    if (performance.now() - sentAt >= patience) attempt.abort()
  })
  if (signal?.aborted) giveUp()
  signal?.addEventListener('abort', giveUp)
  try {
    return await fetch(address, { ...init, signal: attempt.signal })
  } catch (error) {
    if (!attempt.signal.aborted || signal?.aborted) throw error
    return fetchRead(address, init, patience * 2)
  } finally {
    stopListening()
  }
}
