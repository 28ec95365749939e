import { RouteStore } from '#/state/navigation/RouteStore'
import { routeTransitionDuration } from '#/state/navigation/routeTransitionDuration'
import { AppStore } from '#/state/stores/AppStore'
import type { EntityRow } from '../stores/entityTypes'
import type { PagedCollection } from '../stores/PagedCollection'
import { PagedStore, type PagedName } from '../stores/PagedStore'
import { OfflineStore } from '#/offline/OfflineStore'
import { personalClient } from '../../clients/GraphQLBatchClient'
import { unsentRecords } from '../offline/lists/keepUnsent'
import { rowsOf } from '../rowsOf'
import { descending, type ListOptions, type ListQueryParams } from './ListQueryParams'
import { readOfflineList, withUnsent } from './offlineReaders'
import { isAskedByItself } from '#/data/reading/quietly'
import { nextTurn } from '#/util/turns'
import { wait } from '#/util/wait'

export interface ListFetchOptions<Row> {
  /** Applied to what the server or the device gives, before it is stored. */
  transform?: (rows: Row[]) => Row[]
  /** The variables go out as they are, without the usual options. */
  hasRawVariables?: boolean
  /** What the query selects. */
  selects?: unknown
  /** The query asks for less than a whole record. */
  isPartial?: boolean
  /** The device's own list does not answer this query: it holds the user's records, not those asked for. */
  hasNoOfflineList?: boolean
  /** A failure opens no dialog: the screen does without. */
  isQuiet?: boolean
}

/** Rows. */
const LONG = 50

/**
 * Reads a list into `PagedStore`, where the screens find it under the same `params`. Null when it can't be had.
 * `alias` is the list's name in the answer.
 */
export async function CreateFetch<Name extends PagedName>(
  alias: string,
  store: Name,
  variables: ListQueryParams,
  query: string,
  params: object,
  options: ListFetchOptions<EntityRow<Name>> = {},
): Promise<EntityRow<Name>[] | null> {
  type Row = EntityRow<Name>
  const { transform = (rows: Row[]) => rows, isPartial, isQuiet = isAskedByItself() } = options
  const collection = PagedStore[store] as unknown as PagedCollection<Row>
  const keep = (rows: Row[], isFromDevice = false) => {
    const kept = transform(rows)
    collection.setData(kept, params, { isPartial, isFromDevice })
    return kept
  }

  const { session } = AppStore
  // Filling a list would disturb the page that is still sliding in.
  if (Date.now() - RouteStore.getLastRouteChangeTime() < routeTransitionDuration()) {
    collection.isFetching = true
    await wait(routeTransitionDuration())
  }
  if (collection.hasData(params)) {
    collection.isFetching = false
    return collection.getData(params).filter((row) => row !== undefined)
  }
  await AppStore.device.ready
  if (OfflineStore.isOffline && !options.hasNoOfflineList) {
    const rows = await readOfflineList(store, variables)
    collection.isFetching = false
    if (AppStore.session !== session) return null
    if (rows) return keep(rows as Row[], true)
  }

  collection.isFetching = true
  const sent = options.hasRawVariables
    ? variables
    : { ...variables, options: withDefaults(variables.options, collection.limit) }
  const unsent = unsentRecords()
  const answer = await personalClient.query<Record<string, unknown>>(
    { query, variables: { ...sent } },
    !isQuiet,
  )
  collection.isFetching = false
  if (!answer.success) return null
  const answered = answer.body[alias]
  // To read a long answer took its time already: taps and whatever moves come first.
  if (Array.isArray(answered) && answered.length > LONG) await nextTurn()
  const rows = await withUnsent(store, rowsOf<Row>(answered, options.selects), unsent)
  return AppStore.session === session ? keep(rows) : null
}

function withDefaults(options: ListOptions | undefined, limit: number): ListOptions {
  const { where_format, ...rest }: ListOptions = {
    page: 0,
    order_by: descending('id').map((key) => ({ ...key, values: {} })),
    where_format: 'and',
    limit,
    ...options,
  }
  return rest.matches_any ? rest : { ...rest, where_format }
}
