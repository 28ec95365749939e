/*
 * Pins how legacy rows add up: signed by rule, less the break, written as hours and minutes.
 */
import { expect, test } from 'vitest'
import { getLegacyTotalTime, type ActivityTimes } from './legacyTime'

const row = (start_time: string, end_time: string, activity: ActivityTimes['activity'] = null) => ({
  start_time,
  end_time,
  activity,
})

// Second case: 22:00 to 02:00 wraps to 240 minutes, rule -1 takes off 60, leaving 180; the last
// falls to -1, hence a bare '0'.
test.each<[string, ActivityTimes[], number]>([
  [
    '7:30',
    [
      row('08:00', '12:00', { rule: 1 }),
      row('12:00', '12:30', { rule: 0 }),
      row('12:30', '16:30', { rule: '1' }),
    ],
    30,
  ],
  ['3:00', [row('22:00', '02:00'), row('09:00', '10:00', { rule: -1 })], 0],
  ['0:00', [row('08:00', '09:00', {})], 0],
  ['0', [row('08:00', '09:00')], 61],
])('%s', (total, rows, breakMinutes) => {
  expect(getLegacyTotalTime(rows, breakMinutes)).toBe(total)
})
