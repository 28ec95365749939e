import { type ApolloClient, ApolloLink, type OperationVariables } from '@apollo/client'
import { delayWhen, from, of } from 'rxjs'
import { endsSoon } from '#/util/endsSoon'
import { earliestServerTime } from '#/util/serverTime'
import { inThisSession } from '#/state/session'
import { OfflineStore } from '#/offline/OfflineStore'
import type { DashboardCache } from '../cache/DashboardCache'
import { getActivities } from '../documents'
import type { CachedList, ListChanges, ListRecord } from '../lists/CachedList'
import { findCachedListQuery } from '../lists/cachedLists'
import { isListField, loadLists, noteChangedLists } from '../lists/storedLists'
import { isSyncStale, lastSyncedAt, markSynced, STALE_AFTER_MS } from '../syncTimes'

type Items = readonly ListRecord[]

/** Answers the queries of the reference lists from the device, after it has asked for changes when it is time to. */
export const cachedListLink = new ApolloLink(({ query, variables, client }) => {
  const list = findCachedListQuery(query)!
  return from(currentList(client, list).then((items) => toAnswer(client, list, items, variables)))
})

/**
 * For days with shifts: whoever sees one may begin it, and the connection may go a moment later. What they choose from then
 * comes with the first day.
 */
export const withActivitiesLink = new ApolloLink((operation, forward) => {
  const { client } = operation
  const list = findCachedListQuery(getActivities)!
  const isThere = !!storedList(client.cache as DashboardCache, list)
  const coming = isThere ? of(true) : from(endsSoon(syncList(client, list, undefined)))
  return forward(operation).pipe(delayWhen(() => coming))
})

const toAnswer = (client: ApolloClient, list: CachedList, items: Items, variables: OperationVariables) => ({
  data: list.answer(items, variables, client.cache),
})

async function currentList(client: ApolloClient, list: CachedList): Promise<Items> {
  const cache = client.cache as DashboardCache
  const here = inThisSession()
  if (isListField(list.cacheField)) await here(loadLists(cache))
  const stored = storedList(cache, list)
  if (stored && !(OfflineStore.isOnline && isSyncStale(list.name))) return stored
  try {
    return await here(syncList(client, list, stored))
  } catch (error) {
    here()
    if (!stored) throw error
    console.error(`[gt]: Unable to bring ${list.name} up to date:`, error)
    return stored
  }
}

/** Read from the cache once: going through thousands of its records takes longer than a keystroke may. */
function storedList(cache: DashboardCache, list: CachedList): Items | undefined {
  const known = cache.lists.get(list.name)
  if (known) return known
  const items = cache.plainList(list.cacheField) as Items | undefined
  if (items) cache.lists.set(list.name, items)
  return items
}

/** Pickers that open together share one sync. */
const running = new Map<string, Promise<Items>>()

function syncList(client: ApolloClient, list: CachedList, stored: Items | undefined): Promise<Items> {
  const sync = running.get(list.name) ?? askForChanges(client, list, stored)
  running.set(list.name, sync)
  return sync.finally(() => running.delete(list.name))
}

async function askForChanges(
  client: ApolloClient,
  list: CachedList,
  stored: Items | undefined,
): Promise<Items> {
  const { syncQuery, cacheQuery, field } = list.rules
  const cache = client.cache as DashboardCache
  const askedAt = earliestServerTime()
  const here = inThisSession()
  // The clocks of device and server may differ a little; what arrives twice does no harm.
  const since = stored && lastSyncedAt(list.name)?.minus(STALE_AFTER_MS).toISO()
  const { data } = await here(
    client.query({
      query: syncQuery,
      variables: since ? { modifiedAfter: since } : {},
      fetchPolicy: 'no-cache',
    }),
  )
  const changes = (data?.offlineChanges as Record<string, ListChanges> | null | undefined)?.[field]
  if (!changes) throw new Error('The answer holds no changes')
  const isUnchanged = stored && changes.update.length + changes.remove.length === 0
  const items = isUnchanged ? stored : list.merge(since ? stored : undefined, changes)
  if (!isUnchanged) {
    cache.writeQuery({ query: cacheQuery, data: { __typename: 'Query', [list.cacheField]: items } })
    noteChangedLists(cache)
  }
  cache.lists.set(list.name, items)
  markSynced(list.name, askedAt)
  return items
}
