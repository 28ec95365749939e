import type { ApolloCache, ApolloClient, DocumentNode, NormalizedCacheObject } from '@apollo/client'
import { DateTime } from 'luxon'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { whileSessionLasts } from '#/state/session'
import { OfflineStore } from '#/offline/OfflineStore'
import { queuedChanges } from '#/offline/queue/lookups'
import { contextOf } from '#/offline/queue/running'
import { isStorageFull, storageService } from '#/offline/storageService'
import { isTabInUse } from '#/offline/tabInUse'
import { oneByOne } from '#/util/oneByOne'
import type { DashboardCache } from './cache/DashboardCache'
import { editedRecords } from './cache/edits'
import { entriesOf, namesOneOf, rawRecord } from './cache/rawRecord'
import { cacheId } from './cacheId'
import { type Kept, reduceSnapshot, withoutPictures } from './cacheSnapshot'
import { dailyLogFetchDays, datesAroundToday } from './dailyLogRange'
import { documentOperationName } from './documentOperation'
import { forgetLists, isListField, saveLists } from './lists/storedLists'
import { serviceOfRecord } from './mutationServices'
import {
  queriedWorkerDayDates,
  restoreQueriedWorkerDayDates,
  saveQueriedWorkerDayDates,
} from './queriedWorkerDays'
import { addRecentRecords, forgetRecentRecords, recentlyChanged, saveRecentRecords } from './recentRecords'
import { readSnapshot, writeSnapshot } from './snapshotStorage'
import { getSyncTimes, isSyncStale, partName, setSyncTimes } from './syncTimes'

const CACHE_KEY = 'graph_cache'
const SYNC_TIMES_KEY = 'graph_synced_at'

/** What is being edited at a time is not much more than what was begun and forgotten. */
const EDITS_KEPT = 20

/** The records of unsent changes, and those that are being edited. */
const unsentRecords = (cache: ApolloCache) =>
  new Set([
    ...queuedChanges().graphOperationServices.map((change) => contextOf(change).cacheId),
    ...[...editedRecords(cache).values()].slice(-EDITS_KEPT),
  ])

/** The worker days that are kept: those with unsent timesheets and those around today. */
export function getWorkerDayDatesToPersist(cache: ApolloCache): string[] {
  if (!FeatureFlags.today_is_special.isEnabled()) return []
  const unsent = unsentRecords(cache)
  const withUnsent = queriedWorkerDayDates().filter((date) =>
    namesOneOf(unsent, rawRecord(cache, cacheId('WorkerDay', date))?.timesheets),
  )
  return [...new Set([...withUnsent, ...datesAroundToday()])]
}

/** While online a restart can ask again: two weeks and what is unsent will do. */
function whatToKeep(cache: ApolloCache, workerDays: readonly string[]): Kept {
  const unsent = unsentRecords(cache)
  const fields = new Set([
    'dailyLogs',
    'cachedActivities',
    ...workerDays.map((date) => `workerDay(${JSON.stringify({ date })})`),
  ])
  const now = DateTime.now()
  return {
    isKept: (field, answer) => fields.has(field) || namesOneOf(unsent, answer),
    isKeptDay: ({ date, feed }) =>
      Math.abs(DateTime.fromISO(String(date)).diff(now, 'days').days) <= dailyLogFetchDays ||
      namesOneOf(unsent, feed),
    roots: [...unsent, ...recentlyChanged()],
  }
}

/** Without a connection everything is kept, but for the lists, which lie apart. */
const allButLists = (cache: ApolloCache, { __META }: NormalizedCacheObject): Kept => ({
  isKept: (field) => !isListField(field),
  isKeptDay: () => true,
  roots: [...unsentRecords(cache), ...recentlyChanged(), ...(__META?.extraRootIds ?? [])],
})

const write = (whole: NormalizedCacheObject, kept: Kept) =>
  writeSnapshot(CACHE_KEY, withoutPictures(reduceSnapshot(whole, kept)))

let isShrunk = false
/** As soon as it holds what is stored. */
let loaded: ApolloCache | undefined

/** Other things need the room: the days that can be fetched again go. */
export async function makeRoomInCache(): Promise<void> {
  if (loaded && !isShrunk) await saveLess(loaded).catch(console.error)
}

async function saveLess(cache: ApolloCache): Promise<void> {
  isShrunk = true
  const whole = cache.extract() as NormalizedCacheObject
  // It makes room for its successor.
  await storageService.removeItem(CACHE_KEY)
  await write(whole, whatToKeep(cache, getWorkerDayDatesToPersist(cache)))
}

const inTurn = oneByOne()

/** Keeps the cache on the device; called each time the app leaves the foreground. */
export const saveDashboardCache = (cache: ApolloCache): Promise<void> =>
  inTurn(() => (isTabInUse() ? save(cache) : undefined))

const save = (cache: ApolloCache): Promise<void> =>
  whileSessionLasts(async (here) => {
    // The latest changes are laid over the whole cache at a start: one that is ended in between must not find older ones.
    if ([...recentlyChanged()].length > 0) await here(saveRecentRecords())
    const startedAt = performance.now()
    const workerDays = getWorkerDayDatesToPersist(cache)
    const whole = cache.extract() as NormalizedCacheObject
    try {
      const kept = OfflineStore.isOffline ? allButLists(cache, whole) : whatToKeep(cache, workerDays)
      await here(write(whole, kept))
      isShrunk = false
    } catch (error) {
      if (!isStorageFull(error)) throw error
      await here(saveLess(cache))
    }
    await here(saveLists(cache as DashboardCache, whole))
    await here(storageService.setItem(SYNC_TIMES_KEY, getSyncTimes()))
    await here(saveQueriedWorkerDayDates(workerDays))
    await here(forgetRecentRecords(startedAt, unsentRecords(cache)))
  })

/** Brings the stored cache back; called before anything is queried. Whatever can't be read is done without. */
export async function loadDashboardCache(client: ApolloClient): Promise<void> {
  await Promise.all([
    loadRecords(client),
    restoreQueriedWorkerDayDates().catch(console.error),
    storageService.getItem(SYNC_TIMES_KEY, {}).then(setSyncTimes, () => setSyncTimes({})),
  ])
  loaded = client.cache
}

export async function readStoredRecords(): Promise<NormalizedCacheObject> {
  const snapshot = await readSnapshot(CACHE_KEY)
  await addRecentRecords(snapshot)
  return snapshot
}

/** Lays what another tab has left over what this one knows. Tells whether the worker's own records are other ones now. */
export function showStoredRecords(cache: ApolloCache, stored: NormalizedCacheObject): boolean {
  const known = cache.extract() as NormalizedCacheObject
  const merged: NormalizedCacheObject = { ...known }
  for (const [id, record] of Object.entries(stored)) {
    if (id === '__META') continue
    // The reference lists go with this tab's own times of their last changes.
    const fields = Object.entries(record ?? {}).filter(([field]) => !field.startsWith('cached'))
    merged[id] = { ...known[id], ...Object.fromEntries(fields) }
  }
  const isChanged = (id: string) => JSON.stringify(merged[id]) !== JSON.stringify(known[id])
  const isOther = Object.keys(stored).some(
    (id) => serviceOfRecord(id) && [id, ...entriesOf(merged[id]!)].some(isChanged),
  )
  cache.restore(merged)
  // Tells the screens.
  cache.batch({ update: () => undefined })
  return isOther
}

async function loadRecords(client: ApolloClient): Promise<void> {
  const snapshot = await readStoredRecords()
  if (Object.keys(snapshot).length > 0) client.cache.restore(snapshot)
}

/** Lays the records of all unsent changes beside the stored cache, from where they can be set aside. */
export async function saveUnsentRecords({ cache }: ApolloClient): Promise<void> {
  const unsent = unsentRecords(cache)
  // Another tab may have some.
  if (unsent.size > 0) await saveRecentRecords(...unsent)
}

/** Takes up the records that have come back to the device since the cache was loaded. */
export async function reloadRecentRecords({ cache }: ApolloClient): Promise<void> {
  const snapshot = cache.extract() as NormalizedCacheObject
  await addRecentRecords(snapshot)
  cache.restore(snapshot)
}

/** Forgets the cache in memory and on the device. The screens must be gone: they would keep showing the old data. */
export async function resetDashboardCache(client: ApolloClient): Promise<void> {
  setSyncTimes({})
  queriedWorkerDayDates([])
  await client.clearStore()
  await storageService.removeItem(CACHE_KEY)
  await forgetLists(client.cache as DashboardCache)
  await forgetRecentRecords()
}

/** How the daily log asks for a day: from the device when offline, from the server when the last answer is old. */
export function getFetchPolicy(
  document: DocumentNode,
  day: string,
): 'cache-only' | 'network-only' | 'cache-first' {
  if (OfflineStore.isOffline) return 'cache-only'
  return isSyncStale(partName(documentOperationName(document), day)) ? 'network-only' : 'cache-first'
}
