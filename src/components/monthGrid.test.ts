/*
 * Checks `monthGrid` by cutting each grid into leading days, the month's own days and trailing
 * days, and then looks at the outermost cells around a turn of the year.
 */
import { expect, test } from 'vitest'
import { monthGrid } from './monthGrid'

// Leading, own and trailing cells have to add up to 42: March 2026 with weeks from Monday has 6 +
// 31 + 5. Of the trailing cells only the number is compared.
test.each([
  ['a month that begins on a Monday', 2024, '07', 1, [], 31, 11],
  ['a month that begins on a Sunday', 2026, '03', 1, [23, 24, 25, 26, 27, 28], 31, 5],
  ['the turn of the year', 2026, '01', 1, [29, 30, 31], 31, 8],
  ['weeks that begin on Sunday', 2026, '03', 7, [], 31, 11],
  ['a leap year', 2024, '02', 1, [29, 30, 31], 29, 10],
] as const)('%s', (_, year, month, firstWeekday, leading, days, trailing) => {
  const grid = monthGrid(year, month, 15, firstWeekday)
  const own = grid.filter((day) => !day.isOtherMonth)
  expect(grid).toHaveLength(42)
  expect(grid.slice(0, leading.length).map(({ date }) => date)).toEqual(leading)
  expect(own.map(({ date }) => date)).toEqual(Array.from({ length: days }, (_, index) => index + 1))
  expect(grid.slice(leading.length + days)).toHaveLength(trailing)
  expect(own.filter((day) => day.isToday).map(({ date }) => date)).toEqual([15])
})

test('the cells around January and December know their months', () => {
  expect(monthGrid(2026, '01')[0]).toMatchObject({ month: '12', isOtherMonth: true })
  expect(monthGrid(2026, '12').at(-1)).toMatchObject({ month: '01', isOtherMonth: true })
})
