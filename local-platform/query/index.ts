/*
 * Turns one POST into a run of GraphQL operations for a signed-in caller. Path and method are
 * checked first, then the token, then the body, so a caller without a valid token gets 401
 * whatever was sent. The `mutation` endpoint gets the schema and root for writes; the other two
 * share those for reads. A refusal within one operation lands in that operation's result, and the
 * others still run.
 */
import { readJson, Refusal, type Service } from '../http'
import type { Platform } from '../platform'
import { Asked } from './asked'
import { execute, type Arguments, type Fields, type Operation } from './execute'
import { lists } from './lists'
import { lookups } from './lookups'
import { readSchema, writeSchema } from './schema'
import { writes } from './writes'

/**
 * "/standard" and "/v5/standard" both give "standard"; the version is not captured, which keeps
 * the endpoint in group 1.
 */
const ENDPOINT = /^(?:\/v5)?\/(standard|personal|mutation)$/

/** The older GraphQL API: a list of operations in, their results out in the same order. */
export function queryApi(platform: Platform): Service {
  return async (call) => {
    const endpoint = ENDPOINT.exec(call.path)?.[1]
    if (!endpoint || call.method !== 'POST') return undefined
    // Made anew for each call, as it holds on to the tenant's work, which a reset replaces. All
    // operations of the call share it.
    const asked = new Asked(platform, await platform.authenticate(call), call)
    const operations = readJson<Operation[]>(call)
    if (!Array.isArray(operations)) throw new Refusal(400, 'A list of operations is expected')
    const { isPlain } = platform
    const service =
      endpoint === 'mutation'
        ? { schema: writeSchema, root: writes(asked) }
        : { schema: readSchema, root: reads(asked) }
    // `execute` is synchronous, so the operations run strictly one after another, and a later one
    // meets what earlier ones changed.
    return { body: operations.map((operation) => execute(operation, { ...service, isPlain })) }
  }
}

/**
 * Binds the caller to each read, because the resolver calls a field's function with its arguments
 * alone. Nothing is read until a document asks for the field. Should a name be in both, the one
 * from `lookups` wins.
 */
const reads = (asked: Asked): Fields =>
  Object.fromEntries(
    Object.entries({ ...lists, ...lookups }).map(([name, read]) => [
      name,
      (args: Arguments) => read(asked, args),
    ]),
  )
