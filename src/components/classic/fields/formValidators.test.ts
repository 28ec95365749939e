/*
 * Feeds each validator with values that must pass and values that must fail, then checks which
 * message a form gets when a field has two rules.
 */
import { expect, test } from 'vitest'
import { formValidators } from './formValidators'
import { validateForm } from './validateForm'

const { email, phoneNumber, isRequired, isPositive, afterDate, beforeDate } = formValidators

// Empty values pass except for isRequired and isPositive. For the latter 'many' becomes NaN, which
// is not above 0. The limit itself passes both date rules.
test.each([
  {
    name: 'email',
    validate: email,
    passing: ['', null, 'jo@site', 'jo@site.example, ann.o’lee@a-b.example'],
    failing: ['jo', 'jo@site.example,', "ann.o'lee@site.example", 'jo@@site', 'jo@site..example'],
  },
  {
    name: 'phoneNumber',
    validate: phoneNumber,
    passing: ['', '+61 (400) 000-000 x12'],
    failing: ['0400 000 abc', '+', '0400+1'],
  },
  {
    name: 'isRequired',
    validate: isRequired,
    passing: ['a', 1, true],
    failing: ['', null, undefined, 0, false],
  },
  {
    name: 'isPositive',
    validate: isPositive,
    passing: ['0.5', 1],
    failing: [0, '-1', '', null, 'many'],
  },
  {
    name: 'afterDate',
    validate: afterDate('2026-05-04', 'late'),
    passing: ['2026-05-04', '2026-05-05', null],
    failing: ['2026-05-03'],
  },
  {
    name: 'beforeDate',
    validate: beforeDate('2026-05-04', 'late'),
    passing: ['2026-05-04', '2026-05-03', null],
    failing: ['2026-05-05'],
  },
])('$name', ({ validate, passing, failing }) => {
  const passes = (value: unknown) => validate(value, {}) === null
  // Filtering to an empty list makes a failed test name the values at fault.
  expect(passing.filter((value) => !passes(value))).toEqual([])
  expect(failing.filter(passes)).toEqual([])
})

test.each([
  { value: '', errors: { email: 'Required.' } },
  { value: 'jo', errors: { email: 'Invalid email.' } },
  { value: 'jo@site', errors: {} },
])('the last validator that fails gives the message: "$value"', ({ value, errors }) => {
  // '' passes email and fails isRequired; 'jo' does the reverse. When both pass, the result has no
  // key for the field at all.
  expect(validateForm({ email: value }, { email: [email, isRequired] })).toEqual(errors)
})
