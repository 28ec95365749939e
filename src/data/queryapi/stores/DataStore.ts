import { madeWhenAsked } from '#/util/madeWhenAsked'
import { onSessionEnd } from '#/util/sessionEnd'
import { EntityCollection } from './EntityCollection'
import { entityTypes, type EntityName, type EntityRow } from './entityTypes'

type Collections = { readonly [Name in EntityName]: EntityCollection<EntityRow<Name>> }

/** What the older screens have read of the query API, record by record. */
export const DataStore = madeWhenAsked(entityTypes, ({ type }) => {
  const collection = new EntityCollection(type)
  onSessionEnd(() => collection.flushCache())
  return collection
}) as unknown as Collections
