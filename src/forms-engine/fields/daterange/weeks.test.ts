import { expect, test } from 'vitest'
import { dateRangeRequiredValidation } from './dateRangeRequiredValidation'
import {
  getRepeatedDays,
  getSelectedDates,
  isDateRangeValid,
  setRepeatDay,
  toggleAll,
  toggleDay,
  toggleWeek,
  weeksForRange,
} from './weeks'

/** Wednesday to the Tuesday after next: two days before and five after are no part of it. */
const span = { startDate: '2024-03-06T22:30:00+11:00', endDate: '2024-03-19' }

test('lays the span out in calendar weeks by the days that are written in it', () => {
  const weeks = weeksForRange(span)
  const open = weeks.map((week) => week.map(({ disabled }) => (disabled ? '-' : 'o')).join(''))
  expect(open).toEqual(['--ooooo', 'ooooooo', 'oo-----'])
  expect(weeks[0]![2]).toEqual({ id: 'wednesday', date: '2024-03-06', checked: false, disabled: false })
})

test('carries the choice into a later end: single days stay, a weekday of every week goes on', () => {
  const everyFriday = setRepeatDay({ dayName: 'friday', checked: true, weeks: weeksForRange(span) })
  const chosen = toggleDay(everyFriday, 1, 'monday')
  const longer = weeksForRange({ ...span, endDate: '2024-03-29' }, chosen)
  expect(getSelectedDates(longer)).toEqual([
    '2024-03-08',
    '2024-03-11',
    '2024-03-15',
    '2024-03-22',
    '2024-03-29',
  ])
  expect(getSelectedDates(weeksForRange({ ...span, endDate: '2024-03-12' }, longer))).toEqual([
    '2024-03-08',
    '2024-03-11',
  ])
})

test('all, or a week, is switched on unless it is on; days outside the span stay off', () => {
  const weeks = weeksForRange(span)
  const all = toggleAll(toggleDay(weeks, 0, 'friday'))
  expect(getSelectedDates(all)).toHaveLength(14)
  expect(toggleAll(all)).toEqual(weeks)
  const firstOff = toggleWeek(all, 0)
  expect(getSelectedDates(firstOff)).toHaveLength(9)
  expect(getSelectedDates(toggleWeek(toggleDay(firstOff, 0, 'friday'), 0))).toHaveLength(14)
  expect(toggleWeek(all, 7)).toEqual(all)
  expect(toggleDay(weeks, 0, 'monday')).toEqual(weeks)
})

test('a weekday repeats where it is on in every week that offers it', () => {
  const weeks = setRepeatDay({ dayName: 'wednesday', checked: true, weeks: weeksForRange(span) })
  expect(getRepeatedDays(weeks)).toMatchObject({ wednesday: true, friday: false })
  expect(getRepeatedDays(weeksForRange({ startDate: '2024-03-06', endDate: '2024-03-06' }))).toMatchObject({
    tuesday: null,
    wednesday: false,
  })
  expect(new Set(Object.values(getRepeatedDays([])))).toEqual(new Set([null]))
})

test.each([
  [7, '2024-03-01', '2024-03-08', true],
  [7, '2024-03-01', '2024-03-09', false],
  [0, '2024-03-01', '2024-09-09', true],
  [undefined, '2024-03-01', '2024-03-01', true],
  [undefined, '2024-03-02', '2024-03-01', false],
  [7, '2024-03-01', null, true],
])('with at most %s days, %s to %s is a range: %s', (most, start, end, isValid) => {
  expect(isDateRangeValid(most, start, end)).toBe(isValid)
})

test('a required range needs a day', () => {
  const check = (fieldValue: unknown) =>
    dateRangeRequiredValidation({
      fieldValue,
      formValue: {},
      defaultValue: null,
      hasData: true,
      metadata: { id: 1, type: 'daterange', is_required: true },
    })
  const weeks = weeksForRange(span)
  expect([null, weeks, toggleDay(weeks, 1, 'monday')].map(check)).toEqual([['Required.'], ['Required.'], []])
})
