import { AppStore } from '#/state/stores/AppStore'
import { DataStore } from '../stores/DataStore'
import type { EntityId, EntityName, EntityRow } from '../stores/entityTypes'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { plainCopy } from '#/offline/plainCopy'
import { personalClient } from '../../clients/GraphQLBatchClient'
import { graphqlString, type Fragment } from '../fragment'
import { unsentRecords } from '../offline/lists/keepUnsent'
import { rowsOf } from '../rowsOf'
import { readOfflineRecord, withUnsent } from './offlineReaders'

export interface RecordFetchOptions {
  /** The root field, which is also the record's place in the answer. */
  alias: string
  fragment: Pick<Fragment<unknown>, 'name' | 'raw'>
  /** Names the query, which is else called "get" and the alias. */
  operationName?: string
  /** The id is longer than an `Int` can be. */
  isLongInt?: boolean
  /** Lays the answer over the record that is held. */
  updateExisting?: boolean
  /** No dialog tells of a failure. */
  isQuiet?: boolean
}

/** Asks for the rows of one root field; null when they can't be had. */
async function ask<Name extends EntityName>(
  store: Name,
  { alias, fragment, isQuiet }: RecordFetchOptions,
  operation: string,
  condition = '',
  variables: Record<string, unknown> = {},
): Promise<EntityRow<Name>[] | null> {
  const query = graphqlString`query ${operation} { ${alias}${condition} { ...${fragment.name} } } ${fragment.raw}`
  const answer = await whileFetching(store, () =>
    personalClient.query<Record<string, EntityRow<Name>[]>>({ query, variables }, !isQuiet),
  )
  return answer.success ? rowsOf(answer.body[alias], fragment) : null
}

async function whileFetching<Result>(store: EntityName, work: () => Promise<Result>): Promise<Result> {
  DataStore[store].isFetching = true
  try {
    return await work()
  } finally {
    DataStore[store].isFetching = false
  }
}

/** One record into `DataStore`; without an id any that is held, however old. Null when it can't be had. */
export async function FetchById<Name extends EntityName>(
  options: RecordFetchOptions,
  store: Name,
  id: EntityId | null | undefined,
  transform: (record: EntityRow<Name>) => EntityRow<Name> = (record) => record,
): Promise<EntityRow<Name> | null> {
  type Row = EntityRow<Name>
  const { session } = AppStore
  const collection = DataStore[store]
  const held = id ? collection.hasCurrentData(id) && collection.get(id) : collection.first
  if (held) return plainCopy(held) as Row
  const record = await whileFetching(store, async () => {
    await AppStore.device.ready
    const isHere = OfflineStore.isOffline || !isServerId(id)
    const stored = id && isHere && (await readOfflineRecord(store, id))
    if (stored) return stored as Row
    const { alias, operationName = `get${alias}`, isLongInt } = options
    const operation = `${operationName}($id: ${isLongInt ? 'LongInt' : 'Int'})`
    const unsent = unsentRecords()
    const rows = await ask(store, options, operation, '(id: $id)', { id: id ? Number(id) : undefined })
    return rows && (await withUnsent(store, rows, unsent))[0]
  })
  if (!record || AppStore.session !== session) return null
  const kept = transform(record)
  collection.setData([kept])
  return kept
}

/** The record of which one field has this value. */
export async function FetchByExact<Name extends EntityName>(
  options: RecordFetchOptions & { operationName: string },
  store: Name,
  { valueAlias, value }: { entityAlias: string; valueAlias: string; value: EntityId },
): Promise<EntityRow<Name> | null> {
  type Row = EntityRow<Name>
  const collection = DataStore[store]
  const held = collection.get(value)
  if (held && collection.hasCurrentData(value)) return plainCopy(held) as Row
  const { alias, operationName, updateExisting } = options
  const operation = `${operationName}($exact: ${alias}_Exact)`
  const rows = await ask(store, options, operation, '(exact: $exact)', { exact: { [valueAlias]: value } })
  if (!rows?.[0]) return null
  const [first, ...rest] = rows
  const record = updateExisting && held ? { ...held, ...first } : first
  collection.setData([record, ...rest])
  return record
}

/** The one record there is, such as the user's own; asked for once. */
export async function FetchFirst<Name extends EntityName>(
  options: RecordFetchOptions,
  store: Name,
): Promise<EntityRow<Name> | null> {
  const collection = DataStore[store]
  if (collection.first) return collection.first as EntityRow<Name>
  await AppStore.device.ready
  const rows = await ask(store, options, `get${options.alias}`)
  if (!rows?.[0]) return null
  collection.setData([rows[0]])
  return rows[0]
}
