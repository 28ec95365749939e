import { sessionVar } from '#/util/sessionVar'
import type { FetchOptions } from '../../clients/ApiClient'

/** Of writes that have not succeeded, by what they say. */
const names = sessionVar(() => new Map<string, string>())

/** Under which the server may have this already, for the queue's `sentAs`. */
export const nameOfUnanswered = (content: object): string | undefined => names().get(JSON.stringify(content))

/** An earlier try has gone out by this name, such as that of a change which failed in the queue. */
export const noteUnanswered = (content: object, name: string): unknown =>
  names().set(JSON.stringify(content), name)

/**
 * Sends a write of which the server may have taken an earlier try, when only its answer was lost: as long as the worker
 * sends the same again, it goes under the same name, and the server carries it out once.
 */
export async function underOneName<Answer extends { success: boolean }>(
  content: object,
  send: (options: FetchOptions) => Promise<Answer>,
): Promise<Answer> {
  const text = JSON.stringify(content)
  const earlier = names().get(text)
  const idempotencyKey = earlier ?? crypto.randomUUID()
  names().set(text, idempotencyKey)
  const answer = await send({ idempotencyKey, isRepeated: !!earlier })
  if (answer.success) names().delete(text)
  return answer
}
