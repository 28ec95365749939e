import { AppStore } from '#/state/stores/AppStore'
import { DataStore } from '../stores/DataStore'
import type { EntityId, EntityName, EntityRow } from '../stores/entityTypes'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { plainCopy } from '#/offline/plainCopy'
import { reportApiError } from '../../clients/reportApiError'
import { askRows, type Question } from '../askRows'
import type { Fragment } from '../fragment'
import { unsentRecords } from '../offline/lists/keepUnsent'
import { isUnanswered, taken } from '../offline/outcome'
import { readOfflineRecord, withUnsent } from './offlineReaders'
import { isAskedByItself } from '#/data/reading/quietly'
import { inTime } from '#/util/wait'

export interface RecordFetchOptions {
  /** The root field, which is also the record's place in the answer. */
  alias: string
  fragment: Pick<Fragment<unknown>, 'name' | 'raw'>
  /** The id is longer than an `Int` can be. */
  isLongInt?: boolean
  /** Lays the answer over the record that is held. */
  updateExisting?: boolean
  /** No dialog tells of a failure. */
  isQuiet?: boolean
  /** As the server has it now: what is held serves only when that is silent or slow. */
  isNewest?: boolean
  /** It hardly ever changes: the device's own copy is as good when the server is silent or slow. */
  isSteady?: boolean
}

const PATIENCE_MS = 5000

interface Asked extends Pick<Question, 'operation' | 'declares'> {
  variables?: object
  /** What the device has of it, for a server that is silent or slow. */
  readStored?: () => Promise<unknown>
}

/** Asks for the rows of one root field; null when they can't be had. */
async function ask<Name extends EntityName>(
  store: Name,
  { alias, fragment, isQuiet }: RecordFetchOptions,
  { operation, declares, variables = {}, readStored }: Asked,
): Promise<EntityRow<Name>[] | null> {
  const question: Question<EntityRow<Name>> = { operation, field: alias, declares, selects: fragment }
  const asking = whileFetching(store, () =>
    askRows(question, variables, { isQuiet: isQuiet || !!readStored }),
  )
  if (readStored) {
    const answer = await inTime(asking, PATIENCE_MS)
    const stored = (!answer || isUnanswered(answer)) && (await readStored())
    if (stored) return [stored as EntityRow<Name>]
  }
  const answer = await asking
  if (answer.success) return answer.body
  // Without a connection the client has said so.
  if (readStored && !isQuiet && OfflineStore.isConnectedToInternet)
    void reportApiError({ error: answer.error })
  return null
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
  const isQuiet = options.isQuiet ?? isAskedByItself()
  const collection = DataStore[store]
  const held = id ? collection.hasCurrentData(id) && collection.get(id) : collection.first
  if (held && !options.isNewest) return plainCopy(held) as Row
  const record = await whileFetching(store, async () => {
    await AppStore.device.ready
    const readStored = async () =>
      held ? plainCopy(held) : id ? await readOfflineRecord(store, id) : undefined
    const isHere = OfflineStore.isOffline || !isServerId(id)
    const stored = isHere && (await readStored())
    if (stored) return stored as Row
    const { alias, isLongInt, isSteady } = options
    const unsent = unsentRecords()
    const rows = await ask(
      store,
      { ...options, isQuiet },
      {
        operation: `get${alias}`,
        declares: { id: isLongInt ? 'LongInt' : 'Int' },
        variables: { id: id ? Number(id) : undefined },
        readStored: isSteady || held ? readStored : undefined,
      },
    )
    return rows && (await withUnsent(store, rows, unsent))[0]
  })
  if (!record || AppStore.session !== session) return null
  const kept = transform(record)
  collection.setData([kept])
  return kept
}

/**
 * One record as the server has it now, for whoever compares before they write: the device's own copy never stands in for it.
 * Fails with `Refused` or `NoAnswer`; undefined when there is none. Without an id the one record there is.
 */
export async function readRecordAnew<Name extends EntityName>(
  { alias, fragment, isLongInt }: RecordFetchOptions,
  id?: EntityId,
): Promise<EntityRow<Name> | undefined> {
  const question: Question<EntityRow<Name>> = {
    operation: `get${alias}`,
    field: alias,
    declares: id === undefined ? undefined : { id: isLongInt ? 'LongInt' : 'Int' },
    selects: fragment,
  }
  const variables = id === undefined ? {} : { id: Number(id) }
  return taken(await askRows(question, variables, { isQuiet: true }))[0]
}

/** For hosts of the forms engine: the record of which one field has this value. The app takes `recordRead`. */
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
  const rows = await ask(store, options, {
    operation: operationName,
    declares: { exact: `${alias}_Exact` },
    variables: { exact: { [valueAlias]: value } },
  })
  if (!rows?.[0]) return null
  const [first, ...rest] = rows
  const record = updateExisting && held ? { ...held, ...first } : first
  collection.setData([record, ...rest])
  return record
}

/** The one record there is, such as the user's own; asked for once, unless it shall be the newest. */
export async function FetchFirst<Name extends EntityName>(
  options: RecordFetchOptions,
  store: Name,
): Promise<EntityRow<Name> | null> {
  const collection = DataStore[store]
  if (collection.first && !options.isNewest) return collection.first as EntityRow<Name>
  await AppStore.device.ready
  const rows = await ask(store, options, { operation: `get${options.alias}` })
  if (!rows?.[0]) return null
  collection.setData([rows[0]])
  return rows[0]
}
