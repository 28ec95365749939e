import { askServer } from '#/device/askServer'
import { mayProbe, onThrough } from '#/offline/nextChance'

/** Milliseconds without a word of an answer; twice as many after each try, since the server itself may be slow. */
const PATIENCE = 15_000
const LOOK_EVERY = 2000

/**
 * `fetch` for what changes nothing. Where the signal comes and goes, a request can be lost without a word: one that has
 * waited long is sent once more as soon as another is answered, or to find out whether anybody answers. What comes first
 * counts: the server may only have been slow.
 */
export const fetchRead = (address: string | URL | Request, init: RequestInit = {}): Promise<Response> =>
  new Promise((resolve, reject) => {
    const { signal } = init
    const tries = new Set<AbortController>()
    let patience = PATIENCE
    let sentAt = 0

    const send = async () => {
      const own = new AbortController()
      tries.add(own)
      sentAt = performance.now()
      try {
        const answer = await askServer(address, { ...init, signal: own.signal })
        end()
        for (const other of tries) if (other !== own) other.abort()
        resolve(answer)
      } catch (error) {
        tries.delete(own)
        if (tries.size > 0) return
        end()
        reject(error as Error)
      }
    }
    const isOverdue = () => performance.now() - sentAt >= patience
    const sendAgain = () => {
      patience *= 2
      void send()
    }
    const stopListening = onThrough(() => isOverdue() && sendAgain())
    const looking = setInterval(() => isOverdue() && mayProbe() && sendAgain(), LOOK_EVERY)
    const end = () => {
      stopListening()
      clearInterval(looking)
    }
    // Also while the answer is being read.
    const giveUp = () => tries.forEach((one) => one.abort(signal?.reason))
    signal?.addEventListener('abort', giveUp)
    void send()
    if (signal?.aborted) giveUp()
  })
