import type { ApolloCache, Reference, StoreObject } from '@apollo/client'

/**
 * A record as it is stored: times with their offsets, other records as references, no computed fields. Reading through
 * the cache's rules and writing back would lose the offsets.
 */
export function rawRecord(cache: ApolloCache, id: string): StoreObject | undefined {
  let record: StoreObject | undefined
  cache.modify({
    id,
    broadcast: false,
    fields: (value, { storeFieldName }) => {
      record ??= {}
      record[storeFieldName] = value
      return value
    },
  })
  return record
}

/** Calls back for each record that a stored value names. */
export function forEachReference(value: unknown, tell: (id: string) => void): void {
  if (!value || typeof value !== 'object') return
  const { __ref } = value as Partial<Reference>
  if (typeof __ref === 'string') tell(__ref)
  else for (const part of Object.values(value)) forEachReference(part, tell)
}

/** Records that live and die with the one that names them. */
const part = /^(Labour|Break|TimesheetAssetTime|CapturedDocket):/

/** The names of a record's own parts. */
export function partsOf(record: StoreObject): string[] {
  const parts: string[] = []
  forEachReference(record, (id) => part.test(id) && parts.push(id))
  return parts
}
