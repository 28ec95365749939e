import { DateTime } from 'luxon'
import { expect, test } from 'vitest'
import { weatherWindow } from './buildWeatherRequest'

const now = DateTime.fromISO('2024-05-10T09:20:00+10:00', { setZone: true })
const shift = (date: string, offset = '+10:00') => [
  { startAt: `${date}T07:00:00${offset}`, endAt: `${date}T15:30:00${offset}` },
]
const daysAgo = (days: number) => now.minus({ days }).toISODate()!

test.each([
  ['today, up to now', '2024-05-10', shift('2024-05-10'), ['03:00:00+10:00', '09:00:00+10:00']],
  ['today without work', '2024-05-10', [], ['05:00:00+10:00', '09:00:00+10:00']],
  ['a past day', '2024-05-09', shift('2024-05-09'), ['03:00:00+10:00', '15:00:00+10:00']],
  // Two hours behind the device, by the clock at the site.
  [
    'a site in another zone',
    '2024-05-10',
    shift('2024-05-10', '+08:00'),
    ['03:00:00+08:00', '07:00:00+08:00'],
  ],
  ['a past day without work', '2024-05-09', [], null],
  ['tomorrow', '2024-05-11', shift('2024-05-11'), null],
  ['the oldest day', daysAgo(1823), shift(daysAgo(1823)), ['03:00:00+10:00', '15:00:00+10:00']],
  ['the day before it', daysAgo(1824), shift(daysAgo(1824)), null],
])('%s', (_, date, work, hours) => {
  const window = weatherWindow(date, work, now)
  expect(window && [window.startAt, window.endAt].map((time) => time.slice(11))).toEqual(hours)
})
