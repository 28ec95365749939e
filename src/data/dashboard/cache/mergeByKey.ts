import type { FieldMergeFunction, Reference } from '@apollo/client'
import type { DashboardCache } from './DashboardCache'

export type MergeOptions = Parameters<FieldMergeFunction>[2]
export type List = readonly Reference[] | null | undefined

/**
 * Joins a list from the server with the stored one by a key of its records: what the server names takes its stored
 * place, what it doesn't name goes, unless it must stay. A record that must stay also wins over its other version.
 */
export function mergeByKey(
  key: string,
  mustStay: (item: Reference, options: MergeOptions) => boolean,
): FieldMergeFunction<List, List> {
  return (stored, incoming, options) => {
    const keyOf = (item: Reference) => options.readField<string | number>(key, item)
    const fresh = new Map(incoming?.map((item) => [keyOf(item), item]))
    const result: Reference[] = []
    const taken = new Set<unknown>()
    for (const item of stored ?? []) {
      const stays = mustStay(item, options)
      const itemKey = keyOf(item)
      const other = itemKey ? fresh.get(itemKey) : undefined
      // A record made here has no key before the server knows it.
      if ((!stays && !other) || (itemKey && taken.has(itemKey))) continue
      if (itemKey) taken.add(itemKey)
      result.push(stays ? item : other!)
    }
    // The app itself writes lists with records that have no key yet.
    const known = new Set(result.map(({ __ref }) => __ref))
    const isNew = (item: Reference) => !taken.has(keyOf(item)) && !known.has(item.__ref)
    return [...result, ...(incoming?.filter(isNew) ?? [])]
  }
}

/** The same for records that are made and changed without a connection: what the server can't know yet stays. */
export const mergeWithUnsent = (key: string): FieldMergeFunction<List, List> =>
  mergeByKey(key, ({ __ref }, { cache }) => (cache as DashboardCache).own.fields.has(__ref))
