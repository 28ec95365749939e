import { cacheId } from '../cacheId'

type ToVersion = (record: never) => unknown

/** By type: what is remembered of a record as the server has told it, so that it can be known later what changed here. */
const kinds: Record<string, ToVersion | undefined> = {}

/** `toVersion` may find that an answer holds too little of the record: then it gives nothing. */
export function rememberServerVersions(typename: string, toVersion: ToVersion): void {
  kinds[typename] = toVersion
}

/** The versions inside an answer, by the records' names in the cache. */
export function versionsIn(answer: unknown, found = new Map<string, unknown>()): Map<string, unknown> {
  if (!answer || typeof answer !== 'object') return found
  const { __typename: type, id } = answer as { __typename?: string; id?: string }
  const version = type && id && kinds[type]?.(answer as never)
  if (version) found.set(cacheId(type, id), version)
  for (const part of Object.values(answer)) versionsIn(part, found)
  return found
}
