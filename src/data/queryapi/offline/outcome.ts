import { errorText } from '#/util/errorText'
import { NoAnswer, Occupied, Refused } from '#/offline/queue/outcome'
import { NOT_SENT } from '../../clients/ApiResult'
import { tellsOfExpiry } from '../../clients/sessionToken'
import type { QueryResult } from '../../clients/GraphQLBatchClient'

/** The status of a write that waits until somebody else has left the record. */
export const OCCUPIED = 423

/** The server answered, but for this moment or this session only. */
const passing = new Set([NOT_SENT, OCCUPIED, 401, 408, 425, 429, 502, 503, 504])

const hasNoAnswer = (error: unknown) => error instanceof TypeError && error.message === 'Failed to fetch'

/** The server has not said what became of it: it may have it. */
export const isUnanswered = ({ status, error, ...answer }: QueryResult<unknown>): boolean =>
  !!answer.isUnanswered ||
  hasNoAnswer(error) ||
  passing.has(status) ||
  (Array.isArray(error) && error.some(tellsOfExpiry))

/** The server has not carried it out, and won't as long as it stays as it is. */
export const isRefused = (answer: QueryResult<unknown>): boolean =>
  // A refused operation of the query API comes with its errors; any other 500 says nothing about the change.
  !answer.success && !isUnanswered(answer) && (answer.status < 500 || Array.isArray(answer.error))

/** What the server has taken. Anything else fails as the queue of unsent changes wants to know it. */
export function taken<Body>(answer: QueryResult<Body>): Body {
  const { success, body, error } = answer
  if (success) return body
  const message = errorText(error)
  if (answer.status === OCCUPIED) throw new Occupied(message)
  if (isUnanswered(answer)) throw new NoAnswer(message, { cause: error })
  if (isRefused(answer)) throw new Refused([message])
  throw new Error(message, { cause: error })
}
