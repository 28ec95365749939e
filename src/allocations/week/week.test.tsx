import { Settings } from 'luxon'
import { afterEach, expect, it } from 'vitest'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { getStatusColoursByDay } from './getStatusColoursByDay'
import { groupAllocationsByWeekDay } from './groupAllocationsByWeekDay'
import { getIsoWeekRange, getWeekLabel, neighbourWeek } from './isoWeek'

const { defaultLocale } = Settings
afterEach(() => void (Settings.defaultLocale = defaultLocale))

const allocation = (id: number, day: number, more: object = {}) =>
  ({ id, date: `2024-05-0${day}T00:00:00`, ...more }) as LegacyAllocation

it('gives each day its shifts whatever their order, those at work first', () => {
  const atWork = { check_in_time: '2024-05-07T07:00:00+10:00' }
  const shifts = [
    allocation(1, 7),
    allocation(2, 9),
    allocation(3, 7, atWork),
    allocation(4, 7, { ...atWork, check_out_time: '2024-05-07T15:00:00+10:00' }),
    // Of the week before.
    allocation(5, 5),
  ]
  const days = groupAllocationsByWeekDay(shifts, '2024-05-12')
  expect(days.map(({ date, allocations }) => [date.slice(-2), ...allocations.map(({ id }) => id)])).toEqual([
    ['06'],
    ['07', 3, 1, 4],
    ['08'],
    ['09', 2],
    ['10'],
    ['11'],
    ['12'],
  ])
})

it('counts weeks from Monday to Sunday and names them in each language', () => {
  expect(getIsoWeekRange('2024-05-12')).toEqual({ from: '2024-05-06', to: '2024-05-12' })
  expect([neighbourWeek('2024-05-12', 1), neighbourWeek('2024-05-08', -1)]).toEqual([
    '2024-05-13',
    '2024-04-29',
  ])
  const labels = ['en', 'es', 'fr'].map((language) => {
    Settings.defaultLocale = language
    return getWeekLabel('2024-04-01')
  })
  expect(labels).toEqual(['1st Apr - 7th Apr', '1º abr - 7 abr', '1er avr. - 7 avr.'])
})

it('has one dot for each status of a day, in the order in which they came', () => {
  const statuses = ['confirmed', 'pending', 'confirmed', 'declined', 'invoiced']
  expect(
    getStatusColoursByDay(statuses.map((name) => ({ date: '2024-05-07T00:00:00', status: { name } }))),
  ).toEqual({ '2024-05-07': ['#7AC74F', '#FFBF1C', '#FF2C14'] })
})
