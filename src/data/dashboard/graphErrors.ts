import { CombinedGraphQLErrors, ServerError, ServerParseError } from '@apollo/client'
import { NoAnswer, Refused } from '#/offline/queue/outcome'

/** What the worker reads of a failure: the server's first message, or why there was no answer. */
export function getGraphErrorMessages(error: unknown, fallback?: string): string[] {
  if (!error) return []
  if (!CombinedGraphQLErrors.is(error)) return error instanceof Error ? [error.message] : []
  const message = error.errors[0]?.message ?? fallback
  return message ? [message] : []
}

/** The server answered, but for this moment or this session only. */
const passing = new Set([401, 408, 425, 429, 502, 503, 504])

/** Tells a server that said no from one that did not answer the change at all. */
export function toOutcome(error: unknown, fallback?: string): Refused | NoAnswer {
  const messages = getGraphErrorMessages(error, fallback)
  if (CombinedGraphQLErrors.is(error)) {
    const isSessionOver = error.errors.some(({ extensions }) => extensions?.code === 'UNAUTHENTICATED')
    return isSessionOver ? new NoAnswer(messages[0]) : new Refused(messages)
  }
  if ((ServerError.is(error) || ServerParseError.is(error)) && !passing.has(error.statusCode))
    return new Refused(messages)
  return new NoAnswer(messages[0], { cause: error })
}
