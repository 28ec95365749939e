import { createStore, type UseStore } from 'idb-keyval'
import { json, list, record, text } from '#/util/parsers'

/*
 * WebKit forgets what a page is still writing as it closes or is loaded anew. If it puts the page aside for the way back, it lets
 * nobody else at the database until that is done, and the next start waits for ever: so whatever is under way then is given up.
 * What was being written lies in the page's own storage until somebody writes it: this page on its return, or another tab or the
 * next start, whoever comes first.
 */

export const LEFT_WRITES = 'left_writes'

/** Without a value the key is removed. */
type Entry = [key: string, value?: unknown]
interface LeftWrite {
  database: string
  name: string
  entries: Entry[]
}
type Work = (store: IDBObjectStore) => unknown
interface Running extends LeftWrite {
  work: Work
  transaction: IDBTransaction
  isGivenUp?: boolean
}

export const parseLeftWrites = json(
  list(record<LeftWrite>({ database: text, name: text, entries: list((entry) => entry as Entry) })),
)

const running = new Set<Running>()
let left: LeftWrite[] = []
/** The page closes or is loaded anew: nobody knows how much of what it writes now gets through. */
let isClosing = false
/** While the page is put aside: resolves when it goes on. */
let away: Promise<void> | undefined
let goOn: () => void = () => undefined
/** Somebody has gone on with what lies on the device, perhaps as another user: nothing of this page counts any more. */
let isReplaced = false

/** Keys whose values are changed in place. */
const changing = new Set<string>()
/** These values, as this page has last read or written them: as it goes, none can be read any more. */
const seen = new Map<string, unknown>()

export function rememberForChanges(keys: readonly string[]): void {
  for (const key of keys) changing.add(key)
}

const see = (key: string, value: unknown) => changing.has(key) && seen.set(key, value)

/** Notes what is written, and remembers what a change would need. */
function follow(store: IDBObjectStore, entries: Entry[]): void {
  const { prototype } = IDBObjectStore
  store.get = (key: string) => {
    const request = prototype.get.call(store, key)
    request.addEventListener('success', () => see(key, request.result))
    return request
  }
  store.put = (value: unknown, key: string) => {
    entries.push([key, value])
    see(key, value)
    return prototype.put.call(store, value, key)
  }
  store.delete = (key: string) => {
    entries.push([key])
    see(key, undefined)
    return prototype.delete.call(store, key)
  }
}

/** What would be written, by what this page has seen. */
function whatItWrites(work: Work): Entry[] {
  const entries: Entry[] = []
  const notepad = {
    get: (key: string) => ({
      result: seen.get(key),
      set onsuccess(take: () => void) {
        if (seen.has(key)) take()
      },
    }),
    put: (value: unknown, key: string) => {
      entries.push([key, value])
      see(key, value)
    },
    delete: (key: string) => {
      entries.push([key])
      see(key, undefined)
    },
    transaction: {},
  }
  void work(notepad as unknown as IDBObjectStore)
  return entries
}

function keepApart(write?: LeftWrite): void {
  if (isReplaced) return
  if (write?.entries.length) left.push(write)
  for (;;)
    try {
      localStorage.setItem(LEFT_WRITES, JSON.stringify(left))
      return
    } catch (error) {
      console.warn('[gt]: Too much to be kept apart while the page is away:', error)
      if (left.length === 0) return
      // The cache: unsent work is small.
      const sizes = left.map((one) => JSON.stringify(one).length)
      left.splice(sizes.indexOf(Math.max(...sizes)), 1)
    }
}

/** Before the page of somebody who has left is loaded anew: theirs was cleared meanwhile. */
export function leaveNothing(): void {
  isReplaced = true
}

const keepRunning = ({ database, name, entries, work, transaction }: Running) =>
  transaction.mode === 'readwrite' &&
  keepApart({ database, name, entries: entries.length > 0 ? entries : whatItWrites(work) })

function giveUp(one: Running): void {
  try {
    one.transaction.abort()
  } catch {
    // It is through.
    return
  }
  one.isGivenUp = true
  keepRunning(one)
}

function leave({ persisted }: PageTransitionEvent): void {
  left = []
  isClosing = !persisted
  if (isClosing) return running.forEach(keepRunning)
  away = new Promise((resolve) => (goOn = resolve))
  keepApart()
  running.forEach(giveUp)
}

function comeBack(): void {
  isReplaced = localStorage.getItem(LEFT_WRITES) === null
  if (isReplaced) return location.reload()
  localStorage.removeItem(LEFT_WRITES)
  away = undefined
  goOn()
}

/** Writes what another page had to give up, before anybody here reads. */
function takeOver(): void {
  const writes = parseLeftWrites(localStorage.getItem(LEFT_WRITES)) ?? []
  localStorage.removeItem(LEFT_WRITES)
  for (const { database, name, entries } of writes)
    pageStore(database, name)('readwrite', (store) => {
      for (const [key, ...value] of entries)
        if (value.length > 0) store.put(value[0], key)
        else store.delete(key)
    }).catch((error: unknown) => console.error('[gt]: Unable to write what a page has left:', error))
}

const stores = new Map<string, UseStore>()

/** A key-value store of this browser, for the functions of `idb-keyval`. */
export function pageStore(database: string, name: string): UseStore {
  const known = stores.get(database)
  if (known) return known
  const open = createStore(database, name)
  const store: UseStore = async (mode, work) => {
    if ((away || isClosing) && mode === 'readwrite')
      keepApart({ database, name, entries: whatItWrites(work) })
    // A transaction that is begun while the page is put aside could not be given up any more.
    if (away) await away
    let begun: Running | undefined
    try {
      return await open(mode, (objects) => {
        const { transaction } = objects
        const mine: Running = { database, name, entries: [], work, transaction }
        begun = mine
        running.add(mine)
        for (const end of ['complete', 'abort']) transaction.addEventListener(end, () => running.delete(mine))
        follow(objects, mine.entries)
        const result = work(objects)
        // The database was still being opened.
        if (away) giveUp(mine)
        return result
      })
    } catch (error) {
      if (!begun?.isGivenUp) throw error
      await away
      return store(mode, work)
    }
  }
  stores.set(database, store)
  return store
}

if (typeof window !== 'undefined') {
  takeOver()
  window.addEventListener('pagehide', leave)
  window.addEventListener('pageshow', ({ persisted }) => persisted && comeBack())
  window.addEventListener('storage', ({ key, newValue }) => key === LEFT_WRITES && newValue && takeOver())
}
