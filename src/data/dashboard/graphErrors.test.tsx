import { CombinedGraphQLErrors, ServerError, ServerParseError } from '@apollo/client'
import { expect, test } from 'vitest'
import { NoAnswer, Refused } from '#/offline/queue/outcome'
import { taken } from '../queryapi/offline/outcome'
import { toOutcome } from './graphErrors'

const says = (message: string, extensions?: Record<string, unknown>) => [{ message, extensions }]

test.each([
  { errors: says('The shift is over'), outcome: Refused },
  { errors: says('Expired token'), outcome: NoAnswer },
  { errors: says('Who are you?', { code: 'UNAUTHENTICATED' }), outcome: NoAnswer },
])(
  'a change that is answered $errors is one to correct or to send again, in both APIs',
  ({ errors, outcome }) => {
    expect(toOutcome(new CombinedGraphQLErrors({ errors }))).toBeInstanceOf(outcome)
    expect(() => taken({ success: false, status: 500, error: errors, body: null })).toThrow(outcome)
  },
)

test.each([
  { status: 400, outcome: Refused },
  { status: 401, outcome: NoAnswer },
  { status: 503, outcome: NoAnswer },
])('the status $status alone', ({ status, outcome }) => {
  const error = new ServerError('', { response: new Response('', { status }), bodyText: '' })
  expect(toOutcome(error)).toBeInstanceOf(outcome)
})

test.each([
  new TypeError('Load failed'),
  new ServerParseError(new SyntaxError("JSON Parse error: Unrecognized token '<'"), {
    response: new Response(),
    bodyText: '<html>',
  }),
])('a worker reads of a lost connection, not %s', (error) => {
  const outcome = toOutcome(error)
  expect(outcome).toBeInstanceOf(NoAnswer)
  expect(outcome.message).toBe('Request failed: No Internet Connection.')
})
