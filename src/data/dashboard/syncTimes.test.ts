import { afterEach, expect, it, vi } from 'vitest'
import { learnServerTime } from '#/util/serverTime'
import { isSyncStale, lastSyncedAt, markSynced, setSyncTimes } from './syncTimes'

const hour = 3_600_000
const now = Date.UTC(2027, 0, 4, 8)
/** Good for a day, as a server with the right time makes it. */
const token = `a.${btoa(JSON.stringify({ iat: now / 1000, exp: now / 1000 + 24 * 3600 }))}.c`

afterEach(() => vi.useRealTimers())

it('asks for changes since a time of the server, also on a phone whose clock is hours ahead', () => {
  vi.useFakeTimers({ now: now + 5 * hour })
  learnServerTime(token)
  markSynced('sites')
  expect(lastSyncedAt('sites')?.toMillis()).toBe(now)
  expect(isSyncStale('sites')).toBe(false)
})

it('asks for everything after a time that can’t be', () => {
  vi.useFakeTimers({ now })
  learnServerTime(token)
  setSyncTimes({ sites: now + 5 * hour })
  expect(isSyncStale('sites')).toBe(true)
  expect(lastSyncedAt('sites')).toBeUndefined()
})
