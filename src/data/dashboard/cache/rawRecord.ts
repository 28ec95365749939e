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

/** Records that live and die with the one that names them. */
const part = /^(Labour|Break|TimesheetAssetTime|CapturedDocket):/

/** The names of a record's own parts. */
export function partsOf(record: StoreObject): string[] {
  const parts: string[] = []
  JSON.stringify(record, (_name, value: unknown) => {
    const { __ref } = Object(value) as Reference
    if (typeof __ref === 'string' && part.test(__ref)) parts.push(__ref)
    return value
  })
  return parts
}
