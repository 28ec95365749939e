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

const collections = Object.fromEntries(
  Object.entries(paged).map(([name, { limit }]) => [
    name,
    new PagedCollection(DataStore[name as PagedName], limit),
  ]),
) as unknown as Collections

/** What the older screens have read of the query API, list by list. */
export const PagedStore = { ...collections, autocomplete: new AutocompleteCache() }

/** After a write that shows in many lists. */
export function flushPagedStores(): void {
  for (const collection of Object.values(PagedStore)) collection.flushCache()
}

onSessionEnd(() => {
  for (const collection of Object.values(collections)) collection.forget()
  PagedStore.autocomplete.flushCache()
})
