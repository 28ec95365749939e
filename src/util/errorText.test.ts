import { expect, test } from 'vitest'
import { errorText } from './errorText'

test.each([
  ['Too late', 'Too late'],
  [new Error('Too late'), 'Too late'],
  [{ data: 'Too late', message: 'Request failed' }, 'Too late'],
  [{ data: { id: 1 }, message: 'Request failed' }, 'Request failed'],
  [[{ message: 'First' }, { message: 'Second' }], 'First'],
  [{ errors: [{ message: 'First' }] }, 'First'],
  [[], 'Error'],
  [undefined, 'Error'],
  ['', 'Error'],
])('%o says %s', (failure, text) => {
  expect(errorText(failure)).toBe(text)
})
