/*
 * Checks that shift times and days follow the clock written in the text, not the zone of the
 * phone. The time ranges run under two far-apart default zones and must read the same in both; the
 * grouping is checked for its days and its order.
 */
import { Settings } from 'luxon'
import { afterEach, expect, test } from 'vitest'
import { shiftsByDate, shiftTimeRangeText } from './shiftTimes'

afterEach(() => {
  // The default zone is global to Luxon, so a zone left behind would leak into the next test.
  Settings.defaultZone = 'system'
})

const night = 'May 8, 2024, 6:00 AM'

test.each([
  ['2024-05-07T07:00:00+10:00', '2024-05-07T15:30:00+10:00', '7:00 AM - 3:30 PM'],
  ['2024-05-07T07:00:00', '2024-05-07T15:30:00', '7:00 AM - 3:30 PM'],
  ['2024-05-07T22:00:00+10:00', '2024-05-08T06:00:00+10:00', `10:00 PM - ${night}`],
  ['2024-05-07T22:00:00', '2024-05-08T06:00:00', `10:00 PM - ${night}`],
  [null, '2024-05-08T06:00:00', ''],
])('from %s to %s a phone in any zone says "%s"', (startAt, endAt, text) => {
  // In May these zones are at +10 and -6 hours. Converted to Denver, 7:00 AM at +10:00 would
  // become 3:00 PM of the day before.
  for (const zone of ['Australia/Sydney', 'America/Denver']) {
    Settings.defaultZone = zone
    expect(shiftTimeRangeText(startAt, endAt)).toBe(text)
  }
})

test('shifts stand under the day of their site, where it first comes', () => {
  // The last start is still May 7 in UTC, yet belongs under May 8. The null start has index 2, and
  // so id 2 is in no day.
  const shifts = ['2024-05-08T23:30:00+10:00', '2024-05-07T07:00:00+10:00', null, '2024-05-08T00:30:00+10:00']
  const days = shiftsByDate(shifts.map((startAt, id) => ({ id, startAt })))
  expect(days.map(([day, list]) => [day, list.map(({ id }) => id)])).toEqual([
    ['2024-05-08', [0, 3]],
    ['2024-05-07', [1]],
  ])
})
