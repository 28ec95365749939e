/*
 * Checks that dates and places in the strip translate into each other both ways, in three time
 * zones and under a clock frozen in the middle of 2026.
 */
import { Settings } from 'luxon'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { stripDays } from './stripDays'

const zone = Settings.defaultZone
// The expected ends, 2025-01-01 and 2027-12-31, belong to this frozen date.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-06-15T00:00:00Z') }))
afterEach(() => {
  vi.useRealTimers()
  Settings.defaultZone = zone
})

test.each(['Australia/Sydney', 'America/New_York', 'UTC'])(
  'each day has its own place in the strip, also where the clocks change (%s)',
  (name) => {
    // Set before the strip is built, since Luxon makes dates in the current default zone.
    Settings.defaultZone = name
    const days = stripDays()
    const shown = Array.from({ length: days.count }, (_, index) => days.at(index)!)
    expect([shown[0].toISODate(), shown.at(-1)!.toISODate()]).toEqual(['2025-01-01', '2027-12-31'])
    shown.forEach((day, index) => {
      expect(days.indexOf(day)).toBe(index)
      // The hour must not count: 23:00 still belongs to the same place.
      expect(days.indexOf(day.set({ hour: 23 }))).toBe(index)
    })
  },
)

test('outside its years the strip has no days', () => {
  const days = stripDays()
  expect([days.at(-1), days.at(days.count)]).toEqual([undefined, undefined])
})
