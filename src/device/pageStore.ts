import { createStore, type UseStore } from 'idb-keyval'
import { json, list, record, text } from '#/util/parsers'

/*
 * A browser may put a page aside for the way back while it still reads or writes. WebKit then lets nobody else at the database,
 * and the next start waits for ever. So whatever is under way when the page goes is given up, and done again on its return.
 * What it was writing lies in the page's own storage meanwhile, and whoever comes first writes it: this page, another tab or
 * the next start.
 */

export const LEFT_WRITES = 'left_writes'

/** Without a value the key is removed. */
type Entry = [key: string, value?: unknown]
interface LeftWrite {
  database: string
  name: string
  entries: Entry[]
}
interface Running extends LeftWrite {
  transaction: IDBTransaction
  isGivenUp?: boolean
}

export const parseLeftWrites = json(
  list(record<LeftWrite>({ database: text, name: text, entries: list((entry) => entry as Entry) })),
)

const running = new Set<Running>()
let left: LeftWrite[] = []
/** Resolves when the page is back: whether what it has given up still lies there, so that nobody has gone on since. */
let away: Promise<boolean> | undefined
let comeBack: (isStillThere: boolean) => void = () => undefined

/** Takes what would be written, and does nothing. */
const notepad = (entries: Entry[]) =>
  ({
    put: (value: unknown, key: IDBValidKey) => entries.push([String(key), value]),
    delete: (key: IDBValidKey) => entries.push([String(key)]),
    get: () => ({}),
    transaction: {},
  }) as unknown as IDBObjectStore

/** Notes what is written for as long as that isn't done. */
function follow(store: IDBObjectStore, entries: Entry[]): void {
  const notes = notepad(entries)
  const { prototype } = IDBObjectStore
  store.put = (value, key) => {
    notes.put(value, key)
    return prototype.put.call(store, value, key)
  }
  store.delete = (key) => {
    notes.delete(key)
    return prototype.delete.call(store, key)
  }
}

function keepApart({ database, name, entries }: LeftWrite): void {
  if (entries.length === 0) return
  const writes = [...left, { database, name, entries }]
  try {
    localStorage.setItem(LEFT_WRITES, JSON.stringify(writes))
    left = writes
  } catch (error) {
    console.warn('[gt]: Too much to be kept apart while the page is away:', error)
  }
}

function giveUp(work: Running): void {
  try {
    work.transaction.abort()
  } catch {
    // It is through.
    return
  }
  work.isGivenUp = true
  keepApart(work)
}

function putAside(): void {
  away = new Promise((resolve) => (comeBack = resolve))
  left = []
  localStorage.setItem(LEFT_WRITES, '[]')
  running.forEach(giveUp)
}

function goOn(): void {
  const isStillThere = localStorage.getItem(LEFT_WRITES) !== null
  localStorage.removeItem(LEFT_WRITES)
  away = undefined
  comeBack(isStillThere)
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
    const isWrite = mode === 'readwrite'
    /** What was given up is done again, unless somebody else has written it meanwhile. */
    const doOnReturn = async () =>
      !away || (await away) || !isWrite ? store(mode, work) : (undefined as never)
    if (away) {
      // A transaction that is begun now could not be given up any more.
      const entries: Entry[] = []
      if (isWrite) void work(notepad(entries))
      keepApart({ database, name, entries })
      return doOnReturn()
    }
    let begun: Running | undefined
    try {
      return await open(mode, (objects) => {
        begun = { database, name, entries: [], transaction: objects.transaction }
        const mine = begun
        running.add(mine)
        for (const end of ['complete', 'abort'])
          objects.transaction.addEventListener(end, () => running.delete(mine))
        if (isWrite) follow(objects, begun.entries)
        const result = work(objects)
        // The database was still being opened.
        if (away) giveUp(begun)
        return result
      })
    } catch (error) {
      if (begun?.isGivenUp) return doOnReturn()
      throw error
    }
  }
  stores.set(database, store)
  return store
}

if (typeof window !== 'undefined') {
  takeOver()
  window.addEventListener('pagehide', ({ persisted }) => persisted && putAside())
  window.addEventListener('pageshow', ({ persisted }) => persisted && goOn())
  window.addEventListener('storage', ({ key, newValue }) => key === LEFT_WRITES && newValue && takeOver())
}
