import type { NormalizedCacheObject, StoreObject } from '@apollo/client'
import { OfflineStore } from '#/offline/OfflineStore'
import { host } from '#/offline/host'
import { isStorageFull, storageService } from '#/offline/storageService'
import { isTabInUse } from '#/offline/tabInUse'
import type { DashboardCache } from './cache/DashboardCache'
import { editedRecords, isEditField } from './cache/edits'
import { forEachReference, namesOneOf, rawRecord } from './cache/rawRecord'
import { cacheId } from './cacheId'
import { dashboardCache } from './dashboardCache'
import { serviceOfRecord } from './mutationServices'

type Records = Record<string, StoreObject>

/**
 * The whole cache is written to the device only now and then. What the worker does in between is kept apart, a few
 * records at a time: after a crash the device shows it again, and nobody checks in a second time.
 *
 * These are the records that were changed here since the whole cache was written.
 */
const touched = new Set<string>()
export const recentlyChanged = (): Iterable<string> => touched

let lastChange = 0

/** The fields of the root record that lead to the work of days, and to what is being edited. */
const isKept = (field: string) =>
  field === 'dailyLogs' || field.startsWith('workerDay(') || isEditField(field)

function collect(cache: DashboardCache): Records {
  const records: Records = {}
  /** A record is of use only with all that it names. */
  const takeAll = (id: string): StoreObject | undefined => {
    const known = records[id]
    if (known) return known
    const record = rawRecord(cache, id)
    if (record) records[id] = record
    forEachReference(record, takeAll)
    return record
  }
  for (const id of touched) {
    const date = takeAll(id)?.date
    // The other work of the day may be younger than the stored cache as well.
    if (typeof date === 'string')
      for (const day of ['DailyLog', 'WorkerDay', 'DailyWorkerHours']) takeAll(cacheId(day, date))
  }
  const root = rawRecord(cache, 'ROOT_QUERY') ?? {}
  // After a crash the device shows them where it did before.
  const lists = Object.entries(root).filter(([, answer]) => namesOneOf(touched, answer))
  for (const [, list] of lists) forEachReference(list, takeAll)
  const kept = [...Object.entries(root).filter(([field]) => isKept(field)), ...lists]
  return { ...records, ROOT_QUERY: Object.fromEntries(kept) }
}

const SETTLE_MS = 200
const WRITE_AGAIN_MS = 10_000
let timer: ReturnType<typeof setTimeout> | undefined

let writing: Promise<void> = Promise.resolve()
let next: Promise<void> | undefined

/** The device has not taken the latest changes: what waits in the queue may be more than the stored records show. */
let isBehind = false
export const areRecordsBehind = (): boolean => isBehind

async function noteBehind(is: boolean): Promise<void> {
  if (is === isBehind) return
  await (is
    ? storageService.setItem('graph_cache_behind', true)
    : storageService.removeItem('graph_cache_behind'))
  isBehind = is
}

async function write(): Promise<void> {
  next = undefined
  // One that comes late, of a session that is over, must not lie over what the next worker finds.
  if (touched.size === 0 || !isTabInUse()) return
  try {
    const records = collect(dashboardCache())
    // After a crash nothing is shown as done that the queue has not kept, and so would not send.
    if ((await OfflineStore.offlineService?.written()) === false) throw new Error('The queue is not kept')
    await storageService.setItem('graph_cache_recent', records)
    await noteBehind(false)
  } catch (error) {
    console.error('[gt]: Unable to keep the latest changes:', error)
    // What was sent is made anew from the queue; what is being edited is nowhere else.
    if (!isBehind && isStorageFull(error) && editedRecords(dashboardCache()).size > 0) host.notKept(true)
    await noteBehind(true).catch(console.error)
    clearTimeout(timer)
    timer = setTimeout(() => void saveRecentRecords(), WRITE_AGAIN_MS)
  }
}

/** Done when the records lie on the device as they are now. */
export function saveRecentRecords(...ids: string[]): Promise<void> {
  for (const id of ids) touched.add(id)
  if (ids.length > 0) lastChange = performance.now()
  // Whoever comes while one write runs shares the next one.
  next ??= writing = writing.then(write)
  return next
}

let settling: ReturnType<typeof setTimeout> | undefined

/** Called at each change that the app itself makes in the cache. Who changes on and on shall not lose it all. */
export function noteOwnChange(): void {
  if (touched.size === 0) return
  lastChange = performance.now()
  settling ??= setTimeout(() => {
    settling = undefined
    void saveRecentRecords()
  }, SETTLE_MS)
}

/** The whole cache was written as it was at a time: from now on only what is still unsent is followed. */
export async function forgetRecentRecords(
  writtenAt = Infinity,
  unsent: Iterable<string> = [],
): Promise<void> {
  if (lastChange > writtenAt) return
  touched.clear()
  for (const id of unsent) touched.add(id)
  // What is being written now goes as well.
  const removed = writing.then(() => storageService.removeItem('graph_cache_recent'))
  writing = removed.catch(() => undefined)
  await removed
  await noteBehind(false)
}

/** Adds to the stored cache what was done after it was written. */
export async function addRecentRecords(snapshot: NormalizedCacheObject): Promise<void> {
  try {
    isBehind = !!(await storageService.getItem('graph_cache_behind'))
    const recent = (await storageService.getItem('graph_cache_recent')) as Records | null
    if (!recent) return
    const { ROOT_QUERY: days, ...records } = recent
    // They are followed until the whole cache is written again.
    for (const id of Object.keys(records)) if (serviceOfRecord(id)) touched.add(id)
    Object.assign(snapshot, records, { ROOT_QUERY: { __typename: 'Query', ...snapshot.ROOT_QUERY, ...days } })
  } catch (error) {
    console.error('[gt]: Unable to read the latest changes:', error)
  }
}
