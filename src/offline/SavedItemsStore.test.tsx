/*
 * Runs the drafts' store over both of its homes, a phone's SQLite and the browser's key-value
 * store, and checks that memory and device agree. A restart is a new `SavedItemsStore` that loads
 * what an earlier one wrote. The first block runs its tests in both places; those after it cover
 * what belongs to one of them, such as owners on a phone or a full disk in a browser.
 */
import { autorun } from 'mobx'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { recordedSqlite } from '#/testing/recordedSqlite'
import { leavePhone, playPhone } from '#/testing/recording'
import { OfflineStore } from './OfflineStore'
import { SavedItemsStore } from './SavedItemsStore'
import { SqliteDatabase } from './SqliteDatabase'
import { storageService } from './storageService'

const sqlite = await recordedSqlite()

beforeEach(() => storageService.clearAll())
afterEach(leavePhone)

const draft = { id: 12, title: 'Daily form', item: { result_data: [{ value: 'a' }] }, orderId: 5 }

describe.each(['phone', 'browser'])('drafts in a %s', (place) => {
  /** The store of a freshly started app. */
  async function start() {
    const store = new SavedItemsStore('forms')
    await store.initialise(place === 'phone' ? new SqliteDatabase() : undefined)
    return store
  }

  beforeEach(async () => {
    if (place === 'phone') playPhone({}, { CapacitorSQLite: sqlite })
    // `clearAll` above empties the key-value store alone; the rows in `sqlite`, shared by the
    // whole file, have to go through the store.
    await (await start()).clear()
  })

  it('survive a restart with their ids, newest change first', async () => {
    const store = await start()
    // Added in one go: each `add` puts its draft into the map before it first waits, so the next
    // one can see that id as taken.
    const ids = await Promise.all([
      store.add(draft),
      store.add({ ...draft, title: 'Second' }),
      store.add(draft),
    ])
    expect(new Set(ids).size).toBe(3)
    // `findAll` sorts by `updatedTime`, so the clock moves on a minute to set the changed draft
    // apart from the others.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 })
    await store.update(ids[1]!, { id: 12, title: 'Changed' })
    vi.useRealTimers()
    const later = await start()
    expect(later.size).toBe(3)
    expect(later.findAll()[0]).toMatchObject({ savedId: ids[1], id: 12, title: 'Changed', orderId: 5 })
    expect(later.get(ids[0]!)).toMatchObject({ item: { id: ids[0], result_data: [{ value: 'a' }] } })
    expect(later.get('1')).toBeNull()
  })

  it('take the server’s id and leave the old one', async () => {
    const store = await start()
    const old = await store.add(draft)
    const removals: object[] = []
    store.listen({
      event: 'remove',
      callback: () => {
        throw new Error('A broken screen')
      },
    })
    const listener = store.listen({ event: 'remove', callback: (removal) => removals.push(removal) })
    vi.spyOn(console, 'error').mockReturnValue()
    // The draft is first made under the new id and then removed under the old one, so there is no
    // moment without it on the device.
    await store.update('4512', { ...draft, item: { ...draft.item, id: 4512 } })
    await store.remove(old, '4512')
    listener.remove()
    await store.remove('99')
    expect(removals).toEqual([{ old, new: '4512' }])
    expect((await start()).findAll().map(({ savedId }) => savedId)).toEqual(['4512'])
  })

  it('keep a draft that is added while the store loads again', async () => {
    const store = await start()
    const loading = store.initialise(store.sqlDB)
    // The load is still waiting for earlier writes here, so this write is issued before the load
    // reads; one counted during the read would make it read again.
    const id = await store.add(draft)
    await loading
    expect(store.get(id)).not.toBeNull()
    await store.add(draft)
    expect((await start()).size).toBe(2)
  })

  it('tell who watches', async () => {
    const store = await start()
    const sizes: number[] = []
    const stop = autorun(() => sizes.push(store.size))
    const id = await store.add(draft)
    await store.remove(id)
    stop()
    expect(sizes).toEqual([0, 1, 0])
  })
})

it('shows a phone’s drafts to the one who made them, and leaves those of others alone', async () => {
  playPhone({}, { CapacitorSQLite: sqlite })
  const startFor = async (owner: string) => {
    const store = new SavedItemsStore('crew_timesheets')
    await store.initialise(new SqliteDatabase(), owner)
    return store.findAll().map(({ title }) => title)
  }
  // An earlier version did not say whose a draft is.
  await new SqliteDatabase().insert('site_diary', { id: '1', title: 'Mia’s', item: {} })
  // The row has no owner, so the first user to start claims it; for acme/8 there is then nothing
  // left to claim, and the filter in `getAll` leaves the row out.
  expect(await startFor('acme/7')).toEqual(['Mia’s'])
  expect(await startFor('acme/8')).toEqual([])
  expect(await startFor('acme/7')).toEqual(['Mia’s'])
})

it('goes on without a draft that makes no sense', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const good = { ...draft, createdTime: '2024-05-06', updatedTime: '2024-05-06' }
  await storageService.setItem('forms_multisave', { 1: null, 2: 'half', 3: good, 4: { ...good, item: null } })
  const store = new SavedItemsStore('forms')
  await store.initialise()
  expect(store.findAll()).toEqual([{ ...good, savedId: '3' }])
})

it('forgets the drafts of a session that is over, and does not write them again', async () => {
  const store = new SavedItemsStore('dockets')
  await store.initialise()
  await store.add(draft)
  store.forget()
  await storageService.clearAll()
  expect([store.isReady, store.size]).toEqual([false, 0])
  await store.initialise()
  // The write adds to what the device holds, not to a copy in memory, so the earlier draft can't
  // come back with it.
  await store.add({ ...draft, title: 'Of the next user' })
  expect(store.findAll().map(({ title }) => title)).toEqual(['Of the next user'])
})

it('does not lose the drafts of earlier runs to one that is saved before the first load', async () => {
  const first = new SavedItemsStore('dockets')
  await first.initialise()
  await first.add(draft)
  const early = new SavedItemsStore('dockets')
  await early.add(draft)
  await early.initialise()
  expect(early.size).toBe(2)
})

it('takes a removed draft from a full device once there is room, however often there was none', async () => {
  const store = new SavedItemsStore('dockets')
  await store.initialise()
  const id = await store.add(draft)
  const onDevice = async () => Object.keys((await storageService.getItem('dockets_multisave', {})) as object)
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('The disk is full', 'QuotaExceededError')
  })
  // Memory has let go of the draft by now; the caller hears of the failed write, and the removal
  // waits for the next chance.
  await expect(store.remove(id)).rejects.toThrow('full')
  const connectAgain = () => {
    OfflineStore.setConnection('offline')
    OfflineStore.setConnection('online')
  }
  for (const tries of [2, 3]) {
    connectAgain()
    // At least, as a turn to offline may store its start time through the same `put`.
    await vi.waitFor(() => expect(full.mock.calls.length).toBeGreaterThanOrEqual(tries))
    // Gives the failed try time to settle, so that it is waiting again when the next chance comes.
    await new Promise((resolve) => setTimeout(resolve, 20))
  }
  expect(await onDevice()).toEqual([id])
  full.mockRestore()
  connectAgain()
  await vi.waitFor(async () => expect(await onDevice()).toEqual([]))
})
