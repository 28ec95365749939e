import { keepUnsent } from './queryapi/offline/lists/keepUnsent'
import { getOfflineList, inTurn } from './queryapi/offline/lists/updateOfflineList'
import { progressStores } from '#/offline/progressStores'
import { queuedChanges } from '#/offline/queue/lookups'
import { offlineDataPrefix, storageService } from '#/offline/storageService'
import { ADOPTIONS, LEFT_WORK, RECENT_RECORDS } from '#/offline/unsentWork'

/** What one worker left, under the keys at which it lay. */
type Work = Record<string, unknown>
type LeftWork = Record<string, Work | undefined>

const lists = ['formResults', 'digitalDockets', 'timesheets', 'allocations', 'allocationsMyTeam'] as const
const wholeKeys = [offlineDataPrefix + ADOPTIONS, ...progressStores.map((store) => store.indexedDBKey)]

const isEmpty = (value: unknown) => Object.keys(Object(value)).length === 0

/**
 * Somebody else takes the device: the drafts of its owner, and the records that their unsent changes are about, wait
 * here until they are back. The changes themselves wait in the queue.
 */
export async function setWorkAside(owner: string): Promise<void> {
  const work: Work = {}
  for (const list of lists)
    work[offlineDataPrefix + list] = keepUnsent(list, [], (await getOfflineList(list)) ?? [])
  // After the lists: a record that takes its id from the server meanwhile is in one of them.
  for (const key of wholeKeys) work[key] = await storageService.getItem(key)
  if (queuedChanges().graphOperationServices.length > 0)
    work[RECENT_RECORDS] = await storageService.getItem(RECENT_RECORDS)
  const found = Object.entries(work).filter(([, value]) => !isEmpty(value))
  if (found.length === 0) return
  await storageService.changeItem(LEFT_WORK, (stored) => {
    const all = Object(stored) as LeftWork
    // The app may have been closed before all of it had left its place.
    return { ...all, [owner]: { ...all[owner], ...Object.fromEntries(found) } }
  })
}

/** Beside what lies there: the app may have been closed before any of it had left its place. */
function putBack(left: unknown, there: unknown): unknown {
  if (!Array.isArray(left)) return { ...Object(there), ...Object(left) }
  const ids = new Set(left.map(({ id }) => id))
  return [...left, ...(Array.isArray(there) ? there.filter(({ id }) => !ids.has(id)) : [])]
}

/** The owner is back. Tells whether anything has waited for them. */
export async function takeWorkUp(owner: string): Promise<boolean> {
  const { [owner]: work } = await storageService.getItem<LeftWork>(LEFT_WORK, {})
  if (!work) return false
  for (const [key, left] of Object.entries(work))
    await inTurn(key.replace(offlineDataPrefix, ''), () =>
      storageService.changeItem(key, (there) => putBack(left, there)),
    )
  await storageService.changeItem(LEFT_WORK, (stored) => {
    const { [owner]: _, ...others } = Object(stored) as LeftWork
    return others
  })
  return true
}
