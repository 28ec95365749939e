/*
 * Pins how a shift from 22:00 to 02:30 is placed: its end falls on the next day, and both texts
 * carry +11:00.
 */
import { Settings } from 'luxon'
import { expect, test, vi } from 'vitest'
import { makeOfflineTimesheet } from './timesheetRecords'

test('times stay as the worker wrote them in the night in which the clock is put forward', () => {
  Settings.defaultZone = 'Australia/Sydney'
  // Sydney skips 02:00 to 03:00 on this day, and now lies after the jump.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-10-04T09:00:00+11:00') })
  const activities = [{ activity: { id: 1, rule: 1 }, start_time: '22:00', end_time: '02:30' }]
  const record = makeOfflineTimesheet({ user: { id: 11 }, activities })
  vi.useRealTimers()
  Settings.defaultZone = 'system'
  expect(record).toMatchObject({
    start_time: '2026-10-04T22:00:00+11:00',
    end_time: '2026-10-05T02:30:00+11:00',
    total_time: '4:30',
  })
})
