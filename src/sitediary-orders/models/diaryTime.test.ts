import { DateTime } from 'luxon'
import { expect, test } from 'vitest'
import {
  formatDurationHours,
  formatMinutesAs12Hour,
  formatMinutesAsTime,
  setBlockTimeField,
  timeRangeFromDateTimes,
  timeRangeFromTimes,
  toDiaryDateTime,
  toDiaryInstant,
} from './diaryTime'

test.each([
  [0, '00:00', '12:00AM', '0:00 H'],
  [59, '00:59', '12:59AM', '0:59 H'],
  [450, '07:30', '7:30AM', '7:30 H'],
  [725, '12:05', '12:05PM', '12:05 H'],
  [1439, '23:59', '11:59PM', '23:59 H'],
  [1440, '00:00', '12:00AM (+1)', '24:00 H'],
  [1500, '01:00', '1:00AM (+1)', '25:00 H'],
])('%i minutes as a time, with halves of the day, and as a length', (minutes, time, halves, length) => {
  expect([
    formatMinutesAsTime(minutes),
    formatMinutesAs12Hour(minutes),
    formatDurationHours(minutes),
  ]).toEqual([time, halves, length])
})

test('a missing time and a negative length can be shown', () => {
  expect([formatMinutesAs12Hour(null), formatDurationHours(-30)]).toEqual(['--:--', '-0:30 H'])
})

test('minutes of the next day get its date, also at the end of a month and on a short day', () => {
  const leapDay = DateTime.fromISO('2028-02-29')
  expect([1439, 1440].map((minutes) => toDiaryDateTime(minutes, leapDay))).toEqual([
    '2028-02-29T23:59',
    '2028-03-01T00:00',
  ])
  expect([-60, 1500].map((minutes) => toDiaryInstant(minutes, leapDay).toFormat('d.M. HH:mm'))).toEqual([
    '28.2. 23:00',
    '1.3. 01:00',
  ])
})

test('a typed end follows its start, what the server has keeps its days, by the clock as it is written', () => {
  expect(timeRangeFromTimes('22:00', '06:00', '30')).toEqual({
    start: 1320,
    end: 1800,
    break: 30,
    total: 450,
  })
  expect(timeRangeFromTimes('07:00', '07:00')).toEqual({ start: 420, end: 420, break: 0, total: 0 })
  const stored = (start: string, end: string) =>
    timeRangeFromDateTimes('2027-05-01', {
      start_datetime: `2027-05-${start}`,
      end_datetime: `2027-05-${end}`,
    })
  expect(stored('01T07:00', '02T15:00')).toEqual({ start: 420, end: 2340, break: 0, total: 1920 })
  expect(stored('02T00:30', '02T06:00')).toEqual({ start: 1470, end: 1800, break: 0, total: 330 })
})

test('an end follows its start to the next day, and back', () => {
  const night = timeRangeFromTimes('22:00', '06:00', '30')
  expect(setBlockTimeField('end', 300, night)).toEqual({ start: 1320, end: 1740, break: 30, total: 390 })
  expect(setBlockTimeField('start', 300, night)).toEqual({ start: 300, end: 360, break: 30, total: 30 })
})
