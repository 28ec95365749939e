import { isEditField } from './dashboard/cache/edits'
import { keepUnsent, listsWithUnsent, unsentRecords } from './queryapi/offline/lists/keepUnsent'
import { changeInTurn, getOfflineList } from './queryapi/offline/lists/updateOfflineList'
import { changesOf } from '#/offline/queue/changesOf'
import {
  keysOf,
  offlineDataPrefix,
  type KeyValueKey,
  type StorageKey,
  storageKeys,
} from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'

/** What one worker left, under the keys at which it lay. */
type Work = { [Key in StorageKey]?: unknown }
type LeftWork = Record<string, Work | undefined>

const isEmpty = (value: unknown) => Object.keys(Object(value)).length === 0

/**
 * Somebody else takes the device: the drafts of its owner, and the records that their unsent changes are about, wait
 * here until they are back. The changes themselves wait in the queue.
 */
export async function setWorkAside(owner: string): Promise<void> {
  const work: Work = {}
  const { operations, graphOperations } = await changesOf(owner)
  const unsent = unsentRecords(operations)
  for (const list of listsWithUnsent)
    work[`${offlineDataPrefix}${list}`] = keepUnsent(list, [], (await getOfflineList(list)) ?? [], unsent)
  // After the lists: a record that takes its id from the server meanwhile is in one of them.
  for (const key of keysOf('work')) work[key] = await storageService.getItem(key)
  const recent = await storageService.getItem('graph_cache_recent')
  const isEditing = Object.entries(recent?.ROOT_QUERY ?? {}).some(
    ([field, edit]) => isEditField(field) && edit,
  )
  if (graphOperations.length > 0 || isEditing) work.graph_cache_recent = recent
  const found = Object.entries(work).filter(([, value]) => !isEmpty(value))
  if (found.length === 0) return
  await storageService.changeItem('offline.leftWork', (stored) => {
    const all = Object(stored) as LeftWork
    const before = all[owner] ?? {}
    // The app may have been closed before all of it had left its place.
    const both = found.map(([key, value]) => [key, putBack(before[key as StorageKey], value)])
    return { ...all, [owner]: { ...before, ...Object.fromEntries(both) } }
  })
}

/** A crew's timesheet, of which an allocation has one, may have no id yet. */
const idOf = (row: { id?: unknown; allocation?: { id?: unknown } } | null) => row?.id ?? row?.allocation?.id

/** Beside what lies there: the app may have been closed before any of it had left its place. */
function putBack(left: unknown, there: unknown): unknown {
  if (!left) return there
  if (!Array.isArray(left)) return { ...Object(there), ...Object(left) }
  const ids = new Set(left.map(idOf))
  return [...left, ...(Array.isArray(there) ? there.filter((row) => !ids.has(idOf(row))) : [])]
}

/** The owner is back. Tells whether anything has waited for them. */
export async function takeWorkUp(owner: string): Promise<boolean> {
  const { [owner]: work } = await storageService.getItem('offline.leftWork', {})
  if (!work) return false
  const known = Object.entries(work).filter(([key]) => key in storageKeys) as [KeyValueKey, unknown][]
  for (const [key, left] of known)
    await changeInTurn(key.replace(offlineDataPrefix, ''), () =>
      storageService.changeItem(key, (there) => putBack(left, there)),
    )
  await storageService.changeItem('offline.leftWork', (stored) => {
    const { [owner]: _, ...others } = Object(stored) as LeftWork
    return others
  })
  return true
}
