import { expect, test } from 'vitest'
import { describeApiError } from './reportApiError'

const error = new Error('Boom')
const unknown = (text: string) => ({
  title: 'LooksLikeSomething',
  detail: `An Unknown Error Occurred: ${text}`,
})

test.each([
  [{ error, message: 'TypeError: Failed to fetch' }, 'error.noInternet'],
  [{ error, message: new TypeError('Failed to fetch') }, 'error.noInternet'],
  [{ error, message: { errors: [{ message: 'Expired token' }] } }, 'error.unauthorized'],
  [{ error, message: 'No such thing', showRawError: true }, 'No such thing'],
])('the title of %j is %s', (report, title) => expect(describeApiError(report).title).toBe(title))

test('what nobody knows is told in its own words', () => {
  expect(describeApiError({ error })).toEqual(unknown('Boom'))
  expect(describeApiError({ error, message: { errors: [], message: 'Nope' } })).toEqual(unknown('Nope'))
  expect(describeApiError({ error: [{ message: 'Signed already' }] })).toEqual(unknown('Signed already'))
})
