/*
 * Pins the exact wording of the two order texts: the date range of an order, and the count of its
 * shifts against its tasks. The expected values are whole sentences, so a changed translation or
 * date format fails here too.
 */
import { expect, test } from 'vitest'
import { orderDateRangeText, shiftCountText } from './orderTexts'

test('an order names the year once, unless it goes from one into the next', () => {
  // Neither time carries an offset, so both are read in the zone of the machine and the years
  // compared are the same wherever the tests run.
  const range = (start: string, end: string) => orderDateRangeText(`${start}T07:00:00`, `${end}T15:30:00`)
  expect(range('2024-05-07', '2024-05-10')).toBe('Tuesday, May 7 - Friday, May 10, 2024')
  expect(range('2024-12-30', '2025-01-02')).toBe('Monday, Dec 30, 2024 - Thursday, Jan 2, 2025')
})

// The first row has shifts but no tasks: the missing tasks win, and the 4 is not told.
test.each([
  [0, 4, 'No Tasks Scheduled'],
  [1, 0, 'No Shifts Scheduled for 1 Task'],
  [3, 0, 'No Shifts Scheduled for 3 Tasks'],
  [1, 1, '1 Shift Scheduled for 1 Task'],
  [3, 1, '1 Shift Scheduled for 3 Tasks'],
  [1, 5, '5 Shifts Scheduled for 1 Task'],
  [3, 5, '5 Shifts Scheduled for 3 Tasks'],
])('%d tasks with %d shifts: %s', (roles, shifts, text) => {
  expect(shiftCountText(roles, shifts)).toBe(text)
})
