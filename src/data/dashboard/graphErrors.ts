import { CombinedGraphQLErrors, ServerError, ServerParseError } from '@apollo/client'
import { tellsOfExpiry } from '#/data/clients/sessionToken'
import { t } from '#/foundation/texts/translator'
import { NoAnswer, Refused } from '#/offline/queue/outcome'

/** No connection, or a page of somebody in between: each browser has words of its own for it, and none for a worker. */
const isLostConnection = (error: unknown) => error instanceof TypeError || ServerParseError.is(error)

/** What the worker reads of a failure: the server's first message, or why there was no answer. */
export function getGraphErrorMessages(error: unknown, fallback?: string): string[] {
  if (!error) return []
  if (isLostConnection(error)) return [t('error.noInternet')]
  if (!CombinedGraphQLErrors.is(error)) return error instanceof Error ? [error.message] : []
  const message = error.errors[0]?.message ?? fallback
  return message ? [message] : []
}

/** Answers for this moment or this session only. */
const passing = new Set([401, 408, 425, 429])

/**
 * Tells a server that said no from one that did not answer the change at all. A failure on its side, or a page of
 * somebody in between, says nothing of what it has done.
 */
export function toOutcome(error: unknown, fallback?: string): Refused | NoAnswer {
  if (error instanceof Refused) return error
  const messages = getGraphErrorMessages(error, fallback)
  if (CombinedGraphQLErrors.is(error)) {
    return error.errors.some(tellsOfExpiry) ? new NoAnswer(messages[0]) : new Refused(messages)
  }
  if (ServerError.is(error) && error.statusCode < 500 && !passing.has(error.statusCode))
    return new Refused(messages)
  return new NoAnswer(messages[0], { cause: error })
}

/** A question whose failure says whether it is worth asking again. */
export const withOutcome = <Answer>(asking: Promise<Answer>): Promise<Answer> =>
  asking.catch((error: unknown) => {
    throw toOutcome(error)
  })
