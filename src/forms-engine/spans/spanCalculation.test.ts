/*
 * Runs spans through calculation and formatting together, as the form does, and checks the text
 * that comes out. Further cases cover formats that must throw and the reading of a shift's total.
 */
import { expect, test } from 'vitest'
import type { CalculationFormat } from '../FieldMetadata'
import { formatTotal } from './Shift'
import { calculateDifference, formatDifference } from './spanCalculation'

// Without units a date span counts in hours, while a number span gets no unit at all. Zero is a
// bound like others, but a null one leaves no text.
test.each<[string, unknown, unknown, CalculationFormat, string | null]>([
  [
    'datetimespan',
    '2027-03-01T08:00',
    '2027-03-01T16:30',
    { rounding: 'round', decimal_places: 2, units: 'hours' },
    '8.50 hours',
  ],
  ['datespan', '2027-03-01', '2027-03-02', { rounding: 'ceiling' }, '24 hours'],
  ['timespan', '07:00', '07:45', { rounding: 'floor', units: 'minutes' }, '45 minutes'],
  ['numberspan', 3, 10.25, { rounding: 'floor', decimal_places: 1 }, '7.2'],
  ['numberspan', 4, 4.1, { rounding: 'floor', decimal_places: 1, units: 'm' }, '0.1 m'],
  ['numberspan', 0, 0, { rounding: 'round' }, '0'],
  ['numberspan', 3, null, { rounding: 'round' }, null],
])('%s from %s to %s', (type, value1, value2, format, text) => {
  expect(formatDifference(calculateDifference({ value1, value2 }, format, type), type, format)).toBe(text)
})

test('refuses a format that a template can’t have', () => {
  const span = { value1: '2027-03-01', value2: '2027-03-02' }
  // Returns a function, since toThrow has to make the call itself to catch the error.
  const calculate = (format: object) => () =>
    calculateDifference(span, format as CalculationFormat, 'datespan')
  expect(calculate({ rounding: 'round', units: 'fortnights' })).toThrow('unsupported unit')
  // No units are given here, so the conversion passes with hours and the rounding is what throws.
  expect(calculate({ rounding: 'up' })).toThrow('Unidentified rounding provided')
})

test.each([
  [480, '8 h'],
  [465, '7 h 45 mins'],
  [119.5, '2 h'],
  [0, '0 mins'],
])('%s minutes read %s', (minutes, text) => expect(formatTotal(minutes)).toBe(text))
