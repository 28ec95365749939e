import { DateTime, Settings } from 'luxon'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import * as dates from './dates'
import { dateInWords, hoursInWords, weekdayLetters } from './inWords'

const { dateFormatters, makeFormattedDate, timeRangeUtils } = dates

beforeEach(() => {
  Settings.defaultZone = 'Australia/Brisbane'
  Settings.defaultLocale = 'en'
})
afterEach(() => {
  Settings.defaultZone = 'system'
  Settings.defaultLocale = 'en'
})

const range = (startAt: string, endAt: string) => ({
  startAt: `2024-05-07T${startAt}:00+10:00`,
  endAt: `2024-05-07T${endAt}:00+10:00`,
})

const inThreeLanguages = (text: () => string) =>
  ['en', 'es', 'fr'].map((locale) => {
    Settings.defaultLocale = locale
    return text()
  })

describe('FormattedDate', () => {
  test.each([
    ['day', 'Tuesday', 'martes', 'mardi'],
    ['time', '3:04 PM', '15:04', '15:04'],
    ['date', '05/07/2024', '07/05/2024', '07/05/2024'],
    ['stringDate', 'May 7, 2024', '7 de mayo de 2024', '7 mai 2024'],
    ['longStringDateTime', 'May 7, 2024, 3:04 pm', '7 de mayo de 2024, 3:04 p. m.', '7 mai 2024, 3:04 pm'],
    ['apiPost', ...Array<string>(3).fill('2024-05-07T15:04:05+10:00')],
  ] as const)('%s in three languages', (kind, ...texts) => {
    expect(inThreeLanguages(() => makeFormattedDate('2024-05-07T15:04:05').as(kind))).toEqual(texts)
  })

  test('reads as much of a text as its format names', () => {
    const read = (text: string, format: dates.DateInputFormat) =>
      makeFormattedDate(text, format).as('apiPost')
    expect(read('2024-05-07T15:04:05+02:00', 'stringTime')).toBe('2024-05-07T15:04:05+10:00')
    expect(read('2024-05-07T15:04:05+02:00', 'timeZone')).toBe('2024-05-07T23:04:05+10:00')
    expect(read('2024-05-07T15:04:05', 'datePicker')).toBe('2024-05-07T00:00:00+10:00')
    expect(makeFormattedDate('7:05', 'shortTime').as('timePicker')).toBe('07:05')
  })

  test('a range without its start is no text', () => {
    expect(dates.timeRangeText({ start_time: '2024-05-07T07:00:00', end_time: '2024-05-07T15:30:00' })).toBe(
      '7:00 AM - 3:30 PM',
    )
    expect(dates.timeRangeText({ end_time: '2024-05-07T07:00:00' } as never)).toBeNull()
  })
})

test.each([
  ['2024-05-07T15:30:00', '3:30 PM', '3:30 PM'],
  ['2024-05-08T03:00:00', '3:00 AM (Wed 8 May)', '3:00 AM'],
  ['2024-05-08T08:01:00', '8:01 AM (Wed 8 May)', '8:01 AM (Wed 8 May)'],
])('an end at %s reads %s, and %s in a range', (end, text, inRange) => {
  const start = '2024-05-07T07:00:00'
  expect(dateFormatters.formatEndTime(start, end)).toBe(text)
  expect(dateFormatters.formatTimeRange(start, end)).toBe(`7:00 AM - ${inRange}`)
})

test('a wall time stays as written, a day is the device’s', () => {
  expect(dateFormatters.formatIsoTime('2024-05-07T06:30:00-04:00')).toBe('6:30 AM')
  // A time that the device's clock leaves out that day
  Settings.defaultZone = 'Australia/Sydney'
  expect(dateFormatters.formatIsoTime('2026-10-04T02:30:00')).toBe('2:30 AM')
  Settings.defaultZone = 'Australia/Brisbane'
  expect(dateFormatters.formatDateTime('2024-05-07T20:30:00Z')).toBe('May 8, 2024, 6:30 AM')
  expect(dateFormatters.toIsoDate('2024-05-07T20:30:00Z')).toBe('2024-05-08')
})

test.each([
  [0, '0:00'],
  [7.5, '7:30'],
  [0.1, '0:06'],
  [7.9999, '8:00'],
  [-5 / 12, '-0:25'],
])('%d hours are %s', (hours, text) => {
  expect(dateFormatters.formatDecimalHours(hours)).toBe(text)
})

describe('in words', () => {
  test.each([
    ['ccc, LLL d', 'Tue, May 7', 'mar, 7 may', 'mar. 7 mai'],
    ['ccc, d LLL', 'Tue, 7 May', 'mar, 7 may', 'mar. 7 mai'],
    ['ccc, dd LLL yyyy', 'Tue, 07 May 2024', 'mar, 07 may 2024', 'mar. 07 mai 2024'],
    ['LLLL yyyy', 'May 2024', 'mayo de 2024', 'mai 2024'],
    ['dd LLL yy', '07 May 24', '07 may 24', '07 mai 24'],
  ])('a date as %s has the order of its language', (pattern, ...texts) => {
    expect(inThreeLanguages(() => dateInWords(DateTime.fromISO('2024-05-07'), pattern))).toEqual(texts)
  })

  test.each([
    [0, '-', '-', '-'],
    [1, '1hr', '1 h', '1 h'],
    [0.5, '0hrs 30mins', '0 h 30 min', '0 h 30 min'],
    [7.75, '7hrs 45mins', '7 h 45 min', '7 h 45 min'],
    [2.0167, '2hrs 1min', '2 h 1 min', '2 h 1 min'],
    [7.996, '8hrs', '8 h', '8 h'],
  ])('%d hours have the units of the language', (hours, ...texts) => {
    expect(inThreeLanguages(() => hoursInWords(hours))).toEqual(texts)
  })

  test('the weekdays of a calendar have their letters', () => {
    expect(inThreeLanguages(() => weekdayLetters().join(''))).toEqual(['MTWTFSS', 'LMXJVSD', 'LMMJVSD'])
  })
})

describe('time ranges', () => {
  test('overlap', () => {
    expect(timeRangeUtils.rangesOverlap(range('08:00', '10:00'), range('10:00', '12:00'))).toBe(false)
    const others = [range('07:00', '09:00'), { startAt: null }, range('11:00', '13:00')]
    expect(timeRangeUtils.overlapHours(range('08:00', '12:00'), others)).toBe(2)
    expect(timeRangeUtils.findOverlappingRange(range('10:00', '12:00'), others)).toBe(others[2])
  })

  test('the first and the last of mixed offsets are found by the moment', () => {
    const early = { startAt: '2024-05-07T09:00:00+10:00', endAt: '2024-05-07T10:00:00+10:00' }
    const late = { startAt: '2024-05-07T02:00:00+00:00', endAt: '2024-05-07T03:00:00+00:00' }
    expect(timeRangeUtils.earliestStart([{}, late, early])).toBe(early.startAt)
    expect(timeRangeUtils.latestEnd([late, early])).toBe(late.endAt)
    expect(timeRangeUtils.earliestStart([])).toBeNull()
  })

  test('an end in the night belongs to the next day', () => {
    expect(timeRangeUtils.fixOvernightEnd(range('22:00', '06:00')).endAt).toBe('2024-05-08T06:00:00+10:00')
    const evening = range('22:00', '23:00')
    expect(timeRangeUtils.fixOvernightEnd(evening)).toBe(evening)
  })

  test.each([
    ['2024-05-08T14:00:00+10:00', '2024-05-07T14:00:00+10:00'],
    ['2024-05-07T06:00:00+10:00', '2024-05-08T06:00:00+10:00'],
    ['2024-05-08T08:00:00+10:00', '2024-05-08T08:00:00+10:00'],
  ])('an end at %s stays within a day of 8:00', (end, kept) => {
    expect(timeRangeUtils.keepEndWithinDay('2024-05-07T08:00:00+10:00', end)).toBe(kept)
  })

  test.each([
    ['2024-04-06T20:00:00+11:00', '2024-04-07T20:00:00+10:00', '2024-04-07T20:00:00+10:00'],
    ['2024-10-05T20:00:00+10:00', '2024-10-06T20:30:00+11:00', '2024-10-05T20:30:00+10:00'],
  ])('on the night when the clocks change, a day after %s is the same hour', (start, end, kept) => {
    Settings.defaultZone = 'Australia/Sydney'
    expect(timeRangeUtils.keepEndWithinDay(start, end)).toBe(kept)
  })

  test('move and round', () => {
    expect(timeRangeUtils.moveRangeTo('2024-05-09T23:00:00+10:00', range('08:00', '10:00')).endAt).toBe(
      '2024-05-10T01:00:00+10:00',
    )
    const round = (text: string) =>
      timeRangeUtils.roundToNearestMinute(DateTime.fromISO(text)).toFormat('HH:mm:ss.SSS')
    expect([round('2024-05-07T10:14:29.999'), round('2024-05-07T10:14:30')]).toEqual([
      '10:14:00.000',
      '10:15:00.000',
    ])
  })
})

test('the calendar holds every day from last year to next year', () => {
  vi.useFakeTimers({ now: new Date('2024-05-07T00:00:00Z') })
  const { earliest, latest } = dates.calendarBounds()
  const days = dates.daysInRange(earliest, latest).map((day) => day.toISODate())
  expect([days.length, days[0], days.at(-1)]).toEqual([365 + 366 + 365, '2023-01-01', '2025-12-31'])
  expect(dates.daysInRange(latest, earliest)).toEqual([latest])
  vi.useRealTimers()
})
