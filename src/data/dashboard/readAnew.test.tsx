/*
 * Checks `readAnew` against an equal query that is still running. A fake link answers the first
 * request slowly and the second at once, so the answers arrive in reverse order; the result, the
 * earlier query and the cache must all end with the second.
 */
import { ApolloClient, ApolloLink, gql, type TypedDocumentNode } from '@apollo/client'
import { delay, of } from 'rxjs'
import { expect, test } from 'vitest'
import { AppStore } from '#/state/stores/AppStore'
import { dashboardCacheOptions } from './cache/cacheOptions'
import { DashboardCache } from './cache/DashboardCache'
import { readAnew } from './readAnew'

const query = gql`
  query crew {
    crew
  }
` as TypedDocumentNode<{ crew: string }, Record<string, never>>

test('what is read anew joins no question that is under way, and its answer stays when that one comes late', async () => {
  const answers = [
    { crew: 'Formwork', after: 40 },
    { crew: 'Steel fixing', after: 0 },
  ]
  const cache = new DashboardCache(dashboardCacheOptions)
  let asked = 0
  const link = new ApolloLink(() => {
    const { crew, after } = answers[asked++]!
    return of({ data: { crew }, extensions: { fromServer: asked } }).pipe(delay(after))
  })
  // `readAnew` takes its client from `AppStore`, so it has to be set before the call.
  const client = (AppStore.graphClient = new ApolloClient({
    cache,
    link,
    defaultOptions: { watchQuery: { errorPolicy: 'all' }, mutate: { errorPolicy: 'all' } },
  }))
  const late = client.query({ query, fetchPolicy: 'network-only' })
  // Had it joined the running query, it would give "Formwork".
  expect(await readAnew(query, {})).toEqual({ crew: 'Steel fixing' })
  expect((await late).data).toEqual({ crew: 'Steel fixing' })
  expect(cache.readQuery({ query })).toEqual({ crew: 'Steel fixing' })
})
