import type { ApolloCache, Reference, StoreObject } from '@apollo/client'
import { Kind, type NameNode } from 'graphql'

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

const nameNode = (value: string): NameNode => ({ kind: Kind.NAME, value })

/** Writes fields as they are to be stored; a record that isn't there is made. */
export function writeRawRecord(cache: ApolloCache, id: string, fields: StoreObject): void {
  const selections = Object.keys(fields).map((name) => ({ kind: Kind.FIELD, name: nameNode(name) }) as const)
  const typeCondition = { kind: Kind.NAMED_TYPE, name: nameNode(String(fields.__typename)) } as const
  const selectionSet = { kind: Kind.SELECTION_SET, selections } as const
  const fragment = {
    kind: Kind.FRAGMENT_DEFINITION,
    name: nameNode('raw'),
    typeCondition,
    selectionSet,
  } as const
  cache.writeFragment({ id, fragment: { kind: Kind.DOCUMENT, definitions: [fragment] }, data: fields })
}

/** Calls back for each record that a stored value names. */
export function forEachReference(value: unknown, tell: (id: string) => void): void {
  if (!value || typeof value !== 'object') return
  const { __ref } = value as Partial<Reference>
  if (typeof __ref === 'string') tell(__ref)
  else for (const part of Object.values(value)) forEachReference(part, tell)
}

/** Whether a stored answer is one of these records, or a list with one of them. */
export const namesOneOf = (records: ReadonlySet<string>, answer: unknown): boolean =>
  (Array.isArray(answer) ? answer : [answer]).some((item) => records.has(item?.__ref))

/** Records that live and die with the one that names them. */
const part = /^(Labour|Break|TimesheetAssetTime|CapturedDocket):/
const entry = /^(Labour|Break|TimesheetAssetTime):/

const namesIn = (record: StoreObject, kind: RegExp) => {
  const names: string[] = []
  forEachReference(record, (id) => kind.test(id) && names.push(id))
  return names
}

/** The names of a record's own parts. */
export const partsOf = (record: StoreObject): string[] => namesIn(record, part)

/** Those of them that are changed in place. */
export const entriesOf = (record: StoreObject): string[] => namesIn(record, entry)
