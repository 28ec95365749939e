import type { NormalizedCacheObject } from '@apollo/client'
import { storageService } from '#/offline/storageService'
import type { DashboardCache } from '../cache/DashboardCache'
import { reduceSnapshot } from '../cacheSnapshot'
import { readSnapshot, writeSnapshot } from '../snapshotStorage'
import { cachedListQueries } from './cachedLists'

/**
 * The reference lists may hold tens of thousands of records. They lie apart from the rest of the cache, so that the app
 * is up before they are read: at their first use.
 */
const LISTS_KEY = 'graph_cache_lists'

/** All lists but the activities, which the day itself needs. */
const fields = new Set(
  cachedListQueries.map(({ cacheField }) => cacheField).filter((field) => field !== 'cachedActivities'),
)
export const isListField = (field: string): boolean => fields.has(field)

const loads = new WeakMap<DashboardCache, Promise<void>>()
const loaded = new WeakSet<DashboardCache>()

/** Done when the stored lists are in the cache. */
export function loadLists(cache: DashboardCache): Promise<void> {
  const load =
    loads.get(cache) ??
    readSnapshot(LISTS_KEY).then((lists) => {
      // The session may be over by now.
      if (loads.get(cache) !== load) return
      cache.add(lists)
      loaded.add(cache)
    })
  loads.set(cache, load)
  return load
}

/** The lists inside a snapshot; nothing while those on the device have not been read. */
export const takeLists = (
  cache: DashboardCache,
  whole: NormalizedCacheObject,
): NormalizedCacheObject | undefined =>
  loaded.has(cache)
    ? reduceSnapshot(whole, { isKept: isListField, isKeptDay: () => false, roots: [] })
    : undefined

export const saveLists = (lists: NormalizedCacheObject): Promise<void> => writeSnapshot(LISTS_KEY, lists)

export function forgetLists(cache: DashboardCache): Promise<void> {
  loads.delete(cache)
  loaded.delete(cache)
  return storageService.removeItem(LISTS_KEY)
}
