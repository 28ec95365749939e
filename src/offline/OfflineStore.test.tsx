/*
 * Checks how the connection, the user's forced offline mode and the queue's state combine into
 * what the app takes for offline or connected. A restart is played by a second `OfflineStoreClass`
 * that reads what the first one left in `storageService`, which is emptied before each test. The
 * shared `OfflineStore` keeps its state from test to test, so the block that uses it resets it
 * first. The last block runs `getNetworkStatus` against a played phone.
 */
import { DateTime } from 'luxon'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { leavePhone, playPhone } from '#/testing/recording'
import { forceOffline, goOffline, goOnline, leaveForcedOffline } from './connectivity'
import { host } from './host'
import { getNetworkStatus, OfflineStore, OfflineStoreClass, type OfflineService } from './OfflineStore'
import { storageService } from './storageService'

/** The queue's service, as far as the store knows it. */
function fakeService() {
  const events: string[] = []
  let state = 'online'
  let listener: (snapshot: object) => void = () => undefined
  const getSnapshot = () => ({
    matches: (asked: string) => asked === state,
    context: { operationServices: [], graphOperationServices: [] },
  })
  const service = {
    send: ({ type }: { type: string }) => void events.push(type),
    getSnapshot,
    subscribe: (given: typeof listener) => void (listener = given),
  } as unknown as OfflineService
  // The state changes before the listener is called: the store ignores the snapshot it is handed
  // and asks `getSnapshot` again.
  const enter = (next: string) => {
    state = next
    listener(getSnapshot())
  }
  return { service, events, enter }
}

const setOnline = (isOnline: boolean) => vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline)

beforeEach(() => storageService.clearAll())
afterEach(leavePhone)

it('starts an offline spell once, and goes on with it after a restart', async () => {
  setOnline(false)
  // Only `Date` is faked, so timers that storage may need go on. Month 4 is May.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 4, 6, 7) })
  await new OfflineStoreClass().initialise()
  vi.setSystemTime(new Date(2024, 4, 6, 9))
  // At 9:00 this store finds the 7:00 of the first one and writes no new start; going from
  // undefined to offline in `setConnection` doesn't write one either.
  const store = new OfflineStoreClass()
  await store.initialise()
  vi.useRealTimers()
  expect(store).toMatchObject({ connection: 'offline', isForcedOffline: false, lastOnlineTime: undefined })
  const since = await store.getOfflineSessionStartTime()
  expect(since?.toJSDate()).toEqual(new Date(2024, 4, 6, 7))
})

// `toTime` makes text of the value, so `{}` is read as '[object Object]' and is no valid time;
// forced offline needs exactly `true`, which a truthy 'yesterday' is not.
it.each(['yesterday', 42, ['x'], {}])('starts online where %j was stored', async (unreadable) => {
  for (const key of ['lastOnlineTime', 'offlineStartTime', 'isForcedOffline'] as const)
    await storageService.setItem(`offline.${key}`, unreadable)
  const store = new OfflineStoreClass()
  setOnline(true)
  await store.initialise()
  expect(store).toMatchObject({ lastOnlineTime: undefined, isOffline: false })
})

describe('the user’s offline mode and the connection', () => {
  const { service, events, enter } = fakeService()
  const states = () => [OfflineStore.isOffline, OfflineStore.isOnline, OfflineStore.isConnectedToInternet]

  beforeEach(async () => {
    await OfflineStore.setIsForcedOffline(false)
    OfflineStore.setConnection('online')
    OfflineStore.setOfflineService(service)
    // Last, and in place: the calls above already send to the service of an earlier round, and the
    // fake pushes into this very array.
    events.length = 0
  })

  it('keeps the queue offline until the user comes back', async () => {
    const refresh = vi.fn<() => Promise<void>>().mockRejectedValue(new Error('no signal'))
    Object.assign(host, { refreshOfflineCaches: refresh, logError: () => undefined })
    await forceOffline()
    expect(refresh).toHaveBeenCalledOnce()
    expect(states()).toEqual([true, true, true])
    goOffline()
    expect(states()).toEqual([true, false, false])
    goOnline()
    expect(states()).toEqual([true, true, true])
    // Forcing offline mode and losing the connection send one each; the return of the connection
    // sends none while offline mode is forced.
    expect(events).toEqual(['OFFLINE', 'OFFLINE'])
    await leaveForcedOffline()
    expect(states()).toEqual([false, true, true])
    expect(new Set(events.slice(2))).toEqual(new Set(['ONLINE']))
    const restarted = new OfflineStoreClass()
    await restarted.initialise()
    expect(restarted.isForcedOffline).toBe(false)
  })

  it('tells the queue of the connection again, in case it missed it while it started', () => {
    // The connection was online before, yet `setConnection` sends the event without comparing.
    goOnline()
    expect(events).toEqual(['ONLINE'])
  })

  it('counts as connected while the queue sends', () => {
    goOffline()
    expect(OfflineStore.isConnectedToInternet).toBe(false)
    enter('syncing')
    expect(OfflineStore.isConnectedToInternet).toBe(true)
    enter('online')
    expect(OfflineStore.isConnectedToInternet).toBe(false)
  })
})

it.each([
  ['2024-05-06T07:00:00', DateTime.local(2024, 5, 6, 7)],
  ['2024-05-06T07:00:00+09:30', DateTime.utc(2024, 5, 5, 21, 30)],
])('remembers the last refresh, stored as %s', async (stored, time) => {
  await storageService.setItem('offline.lastOnlineTime', stored)
  const store = new OfflineStoreClass()
  await store.initialise()
  // 07:00 at +09:30 is 21:30 UTC of the day before; milliseconds are compared because the two
  // times may differ in zone.
  expect(store.lastUpdatedTime?.toMillis()).toBe(time.toMillis())
})

describe('a phone’s network', () => {
  it.each([
    ['wifi', 0, 'online'],
    ['cellular', 0, 'online'],
    ['unknown', 3000, 'online'],
    ['none', 3000, 'offline'],
  ])('%s answers after %i ms: %s', async (type, wait, status) => {
    vi.useFakeTimers()
    const phone = playPhone()
    phone.answer('Network.getStatus', () => ({ connected: type !== 'none', connectionType: type }))
    const answer = vi.fn<(status: string) => void>()
    void getNetworkStatus().then(answer)
    // One millisecond short of the wait, at 2999 of 3000, there must be no answer yet; without a
    // wait this advances by 0.
    await vi.advanceTimersByTimeAsync(Math.max(0, wait - 1))
    if (wait) expect(answer).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    vi.useRealTimers()
    await vi.waitFor(() => expect(answer).toHaveBeenCalledWith(status))
  })

  it('never fails', async () => {
    const phone = playPhone()
    phone.answer('Network.getStatus', () => {
      throw new Error('no')
    })
    vi.spyOn(console, 'error').mockReturnValue()
    setOnline(true)
    expect(await getNetworkStatus()).toBe('online')
  })
})
