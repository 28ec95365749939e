/*
 * Serves GraphQL over one path: finds the caller, parses the query, checks it against the schema
 * and runs it with a context that holds the work of the caller's tenant. Another method or path
 * gives undefined instead of an answer. The schema is made once and shared by all calls, while the
 * context is made anew for each.
 */
import { execute, GraphQLError, parse, specifiedRules, validate, type DocumentNode } from 'graphql'
import { readJson, Refusal, type Answer, type Service } from '../http'
import { sendPasswordReset } from '../identity/passwordReset'
import type { Platform } from '../platform'
import type { Context } from './context'
import { makeSchema, readRecord } from './schema'

/**
 * Codes by the status of a refusal; a status that is not listed, such as 410, goes out as REFUSED.
 */
const CODES: Record<number, string> = {
  400: 'BAD_USER_INPUT',
  403: 'FORBIDDEN',
  404: 'NOT_FOUND',
  409: 'CONFLICT',
}

/** The dashboard API: answers POST "/graphql" of both regions. */
export function dashboardApi(platform: Platform): Service {
  const schema = makeSchema()
  return async (call): Promise<Answer | undefined> => {
    if (call.method !== 'POST' || call.path !== '/graphql') return undefined
    const { query, variables, operationName } = readJson<{
      query?: string
      variables?: Record<string, unknown>
      operationName?: string
    }>(call)
    // Answered before the caller is authenticated, since whoever has lost a password cannot sign
    // in. The query is not parsed, and the schema plays no part.
    if (/^mutation requestPasswordReset\b/.test(String(query))) {
      sendPasswordReset(platform, String(variables?.clientId), String(variables?.username))
      return { body: { data: { requestPasswordReset: { success: true } } } }
    }
    const caller = await platform.authenticate(call)

    let document: DocumentNode
    try {
      document = parse(String(query))
    } catch (error) {
      return { status: 400, body: { errors: [error] } }
    }
    const faults = validate(schema, document, specifiedRules)
    if (faults.length) return { status: 400, body: { errors: faults } }

    const context: Context = {
      caller,
      work: platform.world.of(caller.tenantId),
      storage: platform.storage,
      isPlain: platform.isPlain,
      send: (mail) => platform.outbox.push(mail),
    }
    const { data, errors } = await execute({
      schema,
      document,
      operationName,
      variableValues: variables,
      contextValue: context,
      fieldResolver: readRecord,
    })
    return { body: errors ? { data, errors: errors.map(tell) } : { data } }
  }
}

/** A refusal in its own words; what went wrong inside stays inside. */
function tell(error: GraphQLError): GraphQLError {
  const { originalError: cause, nodes, path } = error
  // Without a cause the error is GraphQL's own, such as a variable of the wrong type, and goes out
  // unchanged.
  if (!cause) return error
  const isRefusal = cause instanceof Refusal
  if (!isRefusal) console.error(cause)
  return new GraphQLError(isRefusal ? cause.message : 'Internal server error', {
    nodes,
    path,
    extensions: { code: isRefusal ? (CODES[cause.status] ?? 'REFUSED') : 'INTERNAL_SERVER_ERROR' },
  })
}
