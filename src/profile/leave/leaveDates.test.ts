import { Settings } from 'luxon'
import { afterEach, expect, test } from 'vitest'
import { fullLeaveDates, leaveMonth, shortLeaveDates, toLeaveTimes } from './leaveDates'

afterEach(() => {
  Settings.defaultZone = 'system'
})

// The clocks change on these nights; in Santiago there is no midnight then.
test.each([
  ['Australia/Sydney', '2026-10-04'],
  ['America/Denver', '2026-11-01'],
  ['America/Santiago', '2026-09-06'],
])('leave is on the day that was asked for in %s', (zone, day) => {
  Settings.defaultZone = zone
  const leave = toLeaveTimes(day, day)
  const [year, month, date] = day.split('-').map(Number)
  const name = ['Sep', 'Oct', 'Nov'][month! - 9]!
  expect(shortLeaveDates(leave)).toBe(`${date} ${name}`)
  expect(leaveMonth(leave)).toBe(`${name.toUpperCase()} ${year}`)
  expect(fullLeaveDates(leave)).not.toContain(' - ')
})

test('several days are told by the first and the last', () => {
  const leave = toLeaveTimes('2026-04-30', '2026-05-02')
  expect(shortLeaveDates(leave)).toBe('30 Apr - 2 May')
  expect(leaveMonth(leave)).toBe('APR 2026')
  expect(fullLeaveDates({ startAt: leave.startAt })).toBe('')
})
