import { get, set, update } from 'idb-keyval'
import { beforeEach, expect, test, vi } from 'vitest'
import { LEFT_WRITES } from './pageStore'

/** A page of the app, with a memory of its own, that can be left and come back. */
async function openPage() {
  vi.resetModules()
  const listeners = new Map<string, EventListener>()
  const listening = vi
    .spyOn(window, 'addEventListener')
    .mockImplementation((type, listener) => void listeners.set(type, listener as EventListener))
  const { pageStore, rememberForChanges } = await import('./pageStore')
  listening.mockRestore()
  rememberForChanges(['drafts'])
  const fire = (type: string, init: object) => listeners.get(type)!(Object.assign(new Event(type), init))
  return {
    store: pageStore('keyval-store', 'keyval'),
    leave: (persisted = true) => fire('pagehide', { persisted }),
    comeBack: () => fire('pageshow', { persisted: true }),
    hear: () => fire('storage', { key: LEFT_WRITES, newValue: localStorage.getItem(LEFT_WRITES) }),
  }
}
const begun = () => Promise.resolve()
const add = (draft: string) => (drafts: string[] | undefined) => [...(drafts ?? []), draft]

beforeEach(async () => {
  localStorage.clear()
  const { store } = await openPage()
  await set('monday', 6, store)
  await set('drafts', ['prestart'], store)
})

test.each([
  ['put aside', true],
  ['closed', false],
])('what a page was writing when it was %s is there at the next start', async (_, isPutAside) => {
  const page = await openPage()
  await get('drafts', page.store)
  void set('monday', 8, page.store)
  void update('drafts', add('toolbox'), page.store)
  await begun()
  // WebKit forgets it.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockReturnValue(new EventTarget() as IDBRequest<IDBValidKey>)
  page.leave(isPutAside)
  void set('wednesday', 5, page.store)
  void update('drafts', add('incident'), page.store)

  vi.restoreAllMocks()
  const { store } = await openPage()
  expect(await Promise.all(['monday', 'wednesday', 'drafts'].map((key) => get(key, store)))).toEqual([
    8,
    5,
    ['prestart', 'toolbox', 'incident'],
  ])
})

test('a page that comes back goes on with what it was reading and writing', async () => {
  const page = await openPage()
  const read = get('monday', page.store)
  await begun()
  page.leave()
  const written = update<number>('monday', (before) => before! + 1, page.store)
  page.comeBack()
  expect([6, 7]).toContain(await read)
  await written
  expect(await get('monday', page.store)).toBe(7)
})

test('a page writes nothing more once another one has gone on', async () => {
  const [page, other] = [await openPage(), await openPage()]
  page.leave()
  void set('monday', 8, page.store)
  other.hear()
  await set('monday', 9, other.store)
  page.comeBack()
  void set('monday', 7, page.store)
  const { store } = await openPage()
  expect(await get('monday', store)).toBe(9)
})

test('what is too large to be kept apart takes nothing along', async () => {
  const page = await openPage()
  await get('monday', page.store)
  const { setItem } = Storage.prototype
  const keep = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (
    this: Storage,
    key,
    value,
  ) {
    if (value.length > 1000) throw new DOMException('full', 'QuotaExceededError')
    setItem.call(this, key, value)
  })
  void set('cache', 'x'.repeat(2000), page.store)
  void set('monday', 8, page.store)
  await begun()
  page.leave()
  keep.mockRestore()
  const { store } = await openPage()
  expect([await get('monday', store), await get('cache', store)]).toEqual([8, undefined])
})
