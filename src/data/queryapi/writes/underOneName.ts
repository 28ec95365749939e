import { serverNow } from '#/util/serverTime'
import { sessionVar } from '#/util/sessionVar'
import type { FetchOptions } from '../../clients/ApiClient'

interface Try {
  name: string
  /** When it first went out, by the servers' clock. */
  since: number
}

/** Of writes that have not succeeded, by what they say. */
const tries = sessionVar(() => new Map<string, Try>())

/** Under which the server may have this already, for the queue's `sentAs`. */
export const nameOfUnanswered = (content: object): string | undefined =>
  tries().get(JSON.stringify(content))?.name

/** Whether the server may have this already from a try that brought others as well. */
export const wasAmongOthers = (content: object): boolean => {
  const text = JSON.stringify(content)
  return [...tries().keys()].some((sent) => sent.length > text.length + 2 && sent.includes(text))
}

/** An earlier try has gone out by this name, such as that of a change which failed in the queue. */
export const noteUnanswered = (content: object, name: string): unknown =>
  tries().set(JSON.stringify(content), { name, since: serverNow() })

/**
 * Sends a write of which the server may have taken an earlier try, when only its answer was lost: as long as the worker
 * sends the same again, it goes under the same name, and the server carries it out once.
 */
export async function underOneName<Answer extends { success: boolean }>(
  content: object,
  send: (options: FetchOptions, since: number) => Promise<Answer>,
): Promise<Answer> {
  const text = JSON.stringify(content)
  const earlier = tries().get(text)
  const own = earlier ?? { name: crypto.randomUUID(), since: serverNow() }
  tries().set(text, own)
  const answer = await send({ idempotencyKey: own.name, isRepeated: !!earlier }, own.since)
  if (answer.success) tries().delete(text)
  return answer
}
