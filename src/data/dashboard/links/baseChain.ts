import { ApolloLink, HttpLink, ServerError } from '@apollo/client'
import { OperationTypeNode } from 'graphql'
import { from, map, switchMap, tap, timeout } from 'rxjs'
import { askServer } from '#/device/askServer'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { earliestServerTime, learnServerDate } from '#/util/serverTime'
import { fetchRead } from '#/data/clients/fetchRead'
import { noteAnswer, sessionToken } from '#/data/clients/sessionToken'
import { dashboardGraphqlUri, takesWriteKeys } from '#/data/endpoints/endpoints'
import { type DateRange, datesOf } from '../dailyLogRange'
import { markSynced, partName } from '../syncTimes'

const TIME_LIMIT = 60_000

/** Nothing of one user is sent, written or shown under the next. */
const sessionLink = new ApolloLink((operation, forward) => {
  const here = inThisSession()
  const askedAt = performance.now()
  return forward(operation).pipe(
    map((result) => {
      here()
      // The cache keeps the worker's own changes against answers that were asked for before them.
      return { ...result, extensions: { ...result.extensions, fromServer: askedAt } }
    }),
  )
})

const authLink = new ApolloLink((operation, forward) => {
  const { writeKey } = operation.getContext()
  const setHeader = (name: string, value: string) =>
    operation.setContext(({ headers }) => ({ headers: { ...headers, [name]: value } }))
  // Sent a second time under this name, a change is not carried out a second time.
  if (writeKey && takesWriteKeys) setHeader('idempotency-key', writeKey)
  return from(sessionToken()).pipe(
    switchMap((token) => {
      setHeader('authorization', `Bearer ${token}`)
      return forward(operation).pipe(
        tap({
          next: ({ errors }) => noteAnswer(token, 200, errors),
          error: (error) => ServerError.is(error) && noteAnswer(token, error.statusCode),
        }),
      )
    }),
  )
})

const syncTimeLink = new ApolloLink((operation, forward) => {
  const askedAt = earliestServerTime()
  return forward(operation).pipe(
    tap(({ errors }) => errors || namesOf(operation).forEach((name) => markSynced(name, askedAt))),
  )
})

/** Each day of the daily log is brought up to date by itself. */
const namesOf = ({ operationName: name = '', variables }: ApolloLink.Operation) =>
  name === 'getDailyLog'
    ? [name, ...datesOf(variables as DateRange).map((date) => partName(name, date))]
    : [name]

const timeLimitLink = new ApolloLink((operation, forward) => forward(operation).pipe(timeout(TIME_LIMIT)))

const transport = (send: typeof fetch) =>
  new HttpLink({
    async fetch(...request) {
      const askedAt = performance.now()
      const answer = await send(...request)
      learnServerDate(answer.headers.get('date'), performance.now() - askedAt)
      return answer
    },
    uri: () => dashboardGraphqlUri(AppStore.region === 'none' ? 'aus' : AppStore.region),
  })

const transportLink = ApolloLink.split(
  ({ operationType }) => operationType === OperationTypeNode.QUERY,
  transport(fetchRead),
  transport(askServer),
)

/** What every request goes through on its way to the server. */
export const baseChain = ApolloLink.from([sessionLink, authLink, syncTimeLink, timeLimitLink, transportLink])
