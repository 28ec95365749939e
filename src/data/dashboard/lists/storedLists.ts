import type { NormalizedCacheObject } from '@apollo/client'
import { nextTurn } from '#/util/turns'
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

/** Caches whose lists are not on the device as they are now. */
const changed = new WeakSet<DashboardCache>()
export const noteChangedLists = (cache: DashboardCache) => changed.add(cache)

const loads = new WeakMap<DashboardCache, Promise<void>>()
const loaded = new WeakSet<DashboardCache>()

/** Done when the stored lists are in the cache. */
export function loadLists(cache: DashboardCache): Promise<void> {
  const load =
    loads.get(cache) ??
    readSnapshot(LISTS_KEY).then(async (lists) => {
      // Each step over thousands of records takes a frame of its own.
      await nextTurn()
      // The session may be over by now.
      if (loads.get(cache) !== load) return
      cache.add(lists)
      loaded.add(cache)
      await nextTurn()
    })
  loads.set(cache, load)
  return load
}

/** Keeps the lists of a snapshot, if they are other ones than those on the device: writing them takes long. */
export async function saveLists(cache: DashboardCache, whole: NormalizedCacheObject): Promise<void> {
  if (!loaded.has(cache) || !changed.delete(cache)) return
  const lists = reduceSnapshot(whole, { isKept: isListField, isKeptDay: () => false, roots: [] })
  try {
    await writeSnapshot(LISTS_KEY, lists)
  } catch (error) {
    changed.add(cache)
    throw error
  }
}

export function forgetLists(cache: DashboardCache): Promise<void> {
  loads.delete(cache)
  loaded.delete(cache)
  return storageService.removeItem(LISTS_KEY)
}
