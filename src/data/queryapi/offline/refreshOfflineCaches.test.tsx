/*
 * Runs the refresh of the offline lists on a fake clock, with a single mock in place of three
 * loaders, so that its calls add up over all lists. The tests move the clock by hand and check
 * when loaders start, when a refresh counts as complete and which time is then noted. Refreshes
 * share state that belongs to the session, so each test begins with cleared session data, a ready
 * session and a connection.
 */
import { DateTime } from 'luxon'
import { runInAction } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import { AppStore } from '#/state/stores/AppStore'
import { learnServerTime } from '#/util/serverTime'
import { clearSessionData } from '#/util/sessionEnd'
import { noteThrough } from '#/offline/nextChance'
import { OfflineStore } from '#/offline/OfflineStore'
import { NoAnswer } from '#/offline/queue/outcome'
import { storageService } from '#/offline/storageService'
import { refreshOfflineCaches, refreshOfflineCachesIfStale } from './refreshOfflineCaches'

/**
 * vi.mock is moved above the imports, and its factory needs this mock, so it has to be hoisted
 * with it.
 */
const load = vi.hoisted(() => vi.fn(async () => undefined as void))
vi.mock('./listLoaders', () => ({ offlineLoaders: [load, load, load] }))

const signIn = () => runInAction(() => Object.assign(AppStore, { sessionReady: true }))
const start = DateTime.fromISO('2024-05-06T10:00:00')

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'performance'], now: start.toMillis() })
  load.mockReset()
  clearSessionData()
  signIn()
  OfflineStore.setConnection('online')
  OfflineStore.setLastOnlineTime(undefined)
  // Vitest runs a function returned from beforeEach after the test, which gives the real clock
  // back.
  return () => vi.useRealTimers()
})

test('the loaders start one after the other, and the next refresh asks from the start of this one', async () => {
  const done = refreshOfflineCaches()
  // The second call joins the running refresh. Loaders start at 0, 500 and 1000 ms, so two have
  // begun at 999 ms and the total stays at three.
  const second = refreshOfflineCaches()
  await vi.advanceTimersByTimeAsync(999)
  expect(load).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(1)
  await Promise.all([done, second])
  expect(load).toHaveBeenCalledTimes(3)
  expect(OfflineStore.lastUpdatedTime?.toMillis()).toBe(start.toMillis())
  const stored = await storageService.getItem('offline.lastOnlineTime')
  expect(stored).toBe(start.toISO({ suppressMilliseconds: true }))
})

test('a device whose clock is wrong misses nothing', async () => {
  const learn = (iat: number) => learnServerTime(`.${btoa(JSON.stringify({ iat, exp: iat + 3600 }))}.`)
  // The server's clock shows 07:00 while the device says 10:00. Noting the device's time would
  // make the next refresh skip three hours of changes.
  const atServer = start.minus({ hours: 3 }).toSeconds()
  learn(atServer)
  const done = refreshOfflineCaches()
  await vi.advanceTimersByTimeAsync(1000)
  await done
  expect(OfflineStore.lastUpdatedTime?.toSeconds()).toBe(atServer)
  // Brings the learned time back in line with the device's clock for the tests that follow.
  learn(Date.now() / 1000)
})

test.each([
  ['the connection went', () => OfflineStore.setConnection('offline')],
  ['the user went', () => AppStore.logoutClear()],
])('the time is not noted when %s meanwhile', async (_, happen) => {
  load.mockImplementation(async () => happen())
  const done = refreshOfflineCaches()
  await vi.advanceTimersByTimeAsync(1000)
  await done
  expect(OfflineStore.lastUpdatedTime).toBeUndefined()
})

test('a list that had no answer is asked for alone as soon as anything gets through; until then none counts as fresh', async () => {
  // Only the first call fails, so the list at place 0 stays missing while the other two are
  // loaded.
  load.mockRejectedValueOnce(new NoAnswer())
  const done = refreshOfflineCaches()
  await vi.advanceTimersByTimeAsync(5000)
  await done
  expect([load.mock.calls.length, OfflineStore.lastUpdatedTime]).toEqual([3, undefined])
  // The others are there: nobody loads them twice.
  await refreshOfflineCachesIfStale()
  noteThrough()
  await vi.advanceTimersByTimeAsync(6000)
  expect(load).toHaveBeenCalledTimes(4)
  // The time noted is the start of the refresh, not that of the late answer, so changes made in
  // between are asked for next time.
  await vi.waitFor(() => expect(OfflineStore.lastUpdatedTime?.toMillis()).toBe(start.toMillis()))
})

test('whoever signs in during a refresh gets one of their own, once their session stands', async () => {
  const first = refreshOfflineCaches()
  await vi.advanceTimersByTimeAsync(100)
  AppStore.logoutClear()
  clearSessionData()
  // No session is ready here, so this call loads nothing: the total is one load from before the
  // logout and three from after the sign-in.
  await refreshOfflineCaches()
  signIn()
  const second = refreshOfflineCaches()
  await vi.advanceTimersByTimeAsync(1000)
  await Promise.all([first, second])
  expect(load).toHaveBeenCalledTimes(1 + 3)
  expect(OfflineStore.lastUpdatedTime?.toMillis()).toBe(start.toMillis() + 100)
})

test('nothing is refreshed while unsent changes go out', async () => {
  const setSyncing = (isSyncing: boolean) => runInAction(() => Object.assign(OfflineStore, { isSyncing }))
  setSyncing(true)
  const done = refreshOfflineCaches()
  await vi.advanceTimersByTimeAsync(1000)
  expect(load).not.toHaveBeenCalled()
  setSyncing(false)
  await vi.advanceTimersByTimeAsync(1000)
  await done
  expect(load).toHaveBeenCalledTimes(3)
})

// Minutes are cut to whole ones and 120 still counts as fresh: 120.9 becomes 120 and loads
// nothing, while 121 loads all three.
test.each([
  [undefined, 3],
  [120.9, 0],
  [121, 3],
])('lists that are %s minutes old: %s loads', async (minutes, loads) => {
  OfflineStore.setLastOnlineTime(minutes === undefined ? undefined : start.minus({ minutes }))
  const checked = refreshOfflineCachesIfStale()
  // Five seconds pass before a stale refresh begins, and its last loader starts one second later.
  await vi.advanceTimersByTimeAsync(6000)
  await checked
  expect(load).toHaveBeenCalledTimes(loads)
})
