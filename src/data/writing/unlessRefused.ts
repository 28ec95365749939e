import { NoAnswer, Refused } from '#/offline/queue/outcome'
import { sessionVar } from '#/util/sessionVar'

/** A server that refuses a question so often may only have stumbled: "nothing there" would double or take back what is. */
const STUMBLES = 2
/** How often in a row the server has refused a kind of question. */
const refusals = sessionVar(() => new Map<string, number>())

/** For what is asked before a write: nothing from a server that never tells; one that may only have stumbled has not answered. */
export async function unlessRefused<Found>(
  kind: string,
  question: () => Promise<Found> | undefined,
): Promise<Found | undefined> {
  const all = refusals()
  try {
    const found = await question()
    all.delete(kind)
    return found
  } catch (error) {
    if (!(error instanceof Refused)) throw error
    const times = all.get(kind) ?? 0
    all.set(kind, times + 1)
    if (times < STUMBLES) throw new NoAnswer(error.message, { cause: error })
    console.error(`[gt]: The server refuses to tell of ${kind}:`, error)
    return undefined
  }
}
