import { onSessionEnd } from '#/util/sessionEnd'
import { EntityCollection } from './EntityCollection'
import { entityTypes, type EntityName, type EntityRow } from './entityTypes'

type Collections = { readonly [Name in EntityName]: EntityCollection<EntityRow<Name>> }

/** What the older screens have read of the query API, record by record. */
export const DataStore = Object.fromEntries(
  Object.entries(entityTypes).map(([name, { type }]) => [name, new EntityCollection(type)]),
) as unknown as Collections

onSessionEnd(() => {
  for (const collection of Object.values(DataStore)) collection.flushCache()
})
