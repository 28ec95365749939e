import { Settings } from 'luxon'
import { afterEach, describe, expect, test } from 'vitest'
import { parseTimeToMinutes, placeEnd, placeMoment, placeRows, placeTime } from './typedTimes'

afterEach(() => {
  Settings.defaultZone = 'system'
})

const day = '2027-05-04'
const plans = {
  day: { startAt: `${day}T07:00`, endAt: `${day}T15:00` },
  evening: { startAt: `${day}T15:00`, endAt: `${day}T23:00` },
  night: { startAt: `${day}T22:00`, endAt: '2027-05-05T06:00' },
  midnight: { startAt: `${day}T00:30`, endAt: `${day}T08:30` },
}

describe.each(['Australia/Brisbane', 'Australia/Sydney', 'Australia/Perth', 'America/Denver'])(
  'of a site in %s',
  (zone) => {
    test.each([
      ['day', '05:30', '05-04 05:30', true],
      ['day', '12:00', '05-04 12:00', true],
      ['day', '15:30', '05-04 15:30', true],
      ['day', '23:30', '05-04 23:30', false],
      ['day', '00:30', '05-04 00:30', false],
      ['evening', '14:30', '05-04 14:30', true],
      ['evening', '23:30', '05-04 23:30', true],
      ['evening', '00:15', '05-05 00:15', true],
      ['night', '21:00', '05-04 21:00', true],
      ['night', '23:00', '05-04 23:00', true],
      ['night', '01:00', '05-05 01:00', true],
      ['night', '07:00', '05-05 07:00', true],
      ['night', '14:00', '05-04 14:00', false],
      ['midnight', '23:30', '05-03 23:30', true],
      ['midnight', '01:00', '05-04 01:00', true],
      ['midnight', '09:00', '05-04 09:00', true],
    ] as const)('with a %s plan %s is %s', (plan, time, placed, isCertain) => {
      // Where the device is makes no difference.
      for (const device of ['Australia/Sydney', 'America/Denver']) {
        Settings.defaultZone = device
        const { at, ...rest } = placeMoment(time, { date: day, zone, near: [plans[plan]] })
        expect([at.toFormat('MM-dd HH:mm'), at.zoneName, rest.isCertain]).toEqual([placed, zone, isCertain])
      }
    })
  },
)

test.each([
  ['2026-04-04', '04:00', '2026-04-05T04:00:00.000+10:00'],
  ['2026-04-04', '23:00', '2026-04-04T23:00:00.000+11:00'],
  ['2026-10-03', '04:00', '2026-10-04T04:00:00.000+11:00'],
  ['2026-10-03', '23:00', '2026-10-03T23:00:00.000+10:00'],
  // An hour that the clock leaves out
  ['2026-10-03', '02:30', '2026-10-04T03:30:00.000+11:00'],
])('in the night from %s, when the clocks change, %s is %s', (date, time, moment) => {
  Settings.defaultZone = 'Australia/Brisbane'
  const near = [
    { startAt: `${date}T22:00:00`, endAt: `${date.slice(0, 8)}0${Number(date.at(-1)) + 1}T06:00:00` },
  ]
  expect(placeMoment(time, { date, zone: 'Australia/Sydney', near }).at.toISO()).toBe(moment)
})

test('what else was written counts as a plan does, as the moments that they are', () => {
  const place = (near: { startAt: string; endAt: string }[]) =>
    placeMoment('22:30', { date: day, zone: 'Australia/Brisbane', near })
  expect(place([{ startAt: `${day}T11:00:00Z`, endAt: `${day}T19:00:00Z` }])).toMatchObject({
    isCertain: true,
  })
  // Two days of work: either may be meant.
  const long = place([{ startAt: `${day}T07:00`, endAt: '2027-05-06T09:00' }])
  expect([long.at.toISODate(), long.isCertain]).toEqual([day, false])
})

test.each([
  // The first thing that is said of a day lies on it.
  ['01:00', undefined, 60, true],
  ['01:00', [1260, 1740], 1500, true],
  ['07:00', [1260, 1740], 420, true],
  // It was on the next day already.
  ['00:45', [1470, 1800], 1485, false],
])('%s, where only %s was written before, is %s', (time, stood, at, isCertain) => {
  const former = stood && { start: stood[0]!, end: stood[1]! }
  expect(placeTime(parseTimeToMinutes(time), [], former)).toEqual({ at, isCertain })
})

test('rows stay on their days, and one that was wrong leaves the night', () => {
  const rows = (...times: string[]) =>
    times.map((text) => ({ start_time: text.slice(0, 5), end_time: text.slice(6) }))
  const starts = (...[all, plan, former]: Parameters<typeof placeRows>) =>
    placeRows(all, plan, former).map(({ start }) => start)
  const night = [{ start: 1320, end: 1800 }]
  expect(starts(rows('20:00-01:00', '01:00-03:30'))).toEqual([1200, 1500])
  expect(starts(rows('12:00-15:00', '07:00-12:00'))).toEqual([720, 420])
  expect(starts(rows('00:30-06:00'), night)).toEqual([1470])
  expect(starts(rows('00:30-06:00'), [], night)).toEqual([1470])
  expect(starts(rows('07:00-15:00'), [], night)).toEqual([420])
})

test('an end comes within a day of its start', () => {
  expect([placeEnd(360, 1320), placeEnd(1380, 1320), placeEnd(120, 1500)]).toEqual([1800, 1380, 1560])
})
