/*
 * Checks the rules that adjust filter dates after a change, and the fields built for the filter
 * form. The date rules get the values after and before the change: the difference shows which date
 * was touched, and the old values supply what is put back.
 */
import { expect, test } from 'vitest'
import { makeFilterFields } from './filterFields'
import { keepRequiredDates, restrictToThreeMonths } from './filterRules'

// Months are calendar months: 2024-11-30 plus three gives 2025-02-28, as February has no 30th. The
// year 0020 counts as no date yet, so neither date is moved.
test.each([
  // What happened, the dates before, the one that was changed, the dates after.
  ['a later end gives way', ['', '2024-06-01'], { dateFrom: '2024-01-15' }, ['2024-01-15', '2024-04-15']],
  ['a near end stays', ['', '2024-02-01'], { dateFrom: '2024-01-15' }, ['2024-01-15', '2024-02-01']],
  ['a missing end is set', [], { dateFrom: '2024-11-30' }, ['2024-11-30', '2025-02-28']],
  ['a missing start is set', [], { dateTo: '2024-06-01' }, ['2024-03-01', '2024-06-01']],
  [
    'a year that is being typed moves nothing',
    ['', '2024-02-01'],
    { dateFrom: '0020-01-15' },
    ['0020-01-15', '2024-02-01'],
  ],
  ['an early start gives way', ['2024-01-01'], { dateTo: '2024-06-01' }, ['2024-03-01', '2024-06-01']],
])('%s', (_, [dateFrom, dateTo], changed, after) => {
  const current = { dateFrom, dateTo }
  const values = restrictToThreeMonths({ ...current, ...changed }, current)
  expect([values.dateFrom, values.dateTo]).toEqual(after)
})

test('a required date that was emptied comes back, another one does not', () => {
  const current = { date: '2024-05-01', dateFrom: '2024-05-02' }
  const kept = keepRequiredDates({ date: '', dateFrom: '' }, current, { date: true })
  expect(kept).toEqual({ date: '2024-05-01', dateFrom: '' })
})

test('the fields have their own order, and narrow only within those that show', () => {
  // Task is asked for first but comes second. It could narrow within client and project; project
  // does not show, so only client is left.
  const fields = makeFilterFields(['task', 'client'], [])
  expect(fields.map(({ id }) => id)).toEqual(['client', 'task'])
  expect(fields[1].field_data).toEqual({ client: ['client', 'value'] })
  expect(makeFilterFields(['task'], [])[0]).not.toHaveProperty('field_data')
})
