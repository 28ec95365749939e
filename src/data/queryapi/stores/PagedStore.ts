import { onTabChange } from '#/offline/tabInUse'
import { madeWhenAsked } from '#/util/madeWhenAsked'
import { onSessionEnd } from '#/util/sessionEnd'
import { AutocompleteCache } from './AutocompleteCache'
import { DataStore } from './DataStore'
import { entityTypes, type EntityName, type EntityRow } from './entityTypes'
import { PagedCollection } from './PagedCollection'

/** Of these there are no lists. */
type SingleName = 'profile' | 'userAutocomplete'
export type PagedName = Exclude<EntityName, SingleName>

type Collections = { readonly [Name in PagedName]: PagedCollection<EntityRow<Name>> }

const { profile: _, userAutocomplete: __, ...paged } = entityTypes
const autocomplete = new AutocompleteCache()
const filled = new Set<{ flushCache: () => void }>([autocomplete])

const collections = madeWhenAsked(paged, ({ limit }, name) => {
  const collection = new PagedCollection(DataStore[name], limit)
  filled.add(collection)
  onSessionEnd(() => collection.forget())
  onTabChange(() => collection.expire())
  return collection
}) as unknown as Collections

/** What the older screens have read of the query API, list by list. */
export const PagedStore = Object.assign(collections, { autocomplete })

/** After a write that shows in many lists. */
export function flushPagedStores(): void {
  for (const collection of filled) collection.flushCache()
}

onSessionEnd(() => autocomplete.flushCache())
