import { beforeEach, expect, test } from 'vitest'
import { define } from '../documents/define'
import { dashboardCacheOptions } from './cacheOptions'
import { DashboardCache } from './DashboardCache'

const order = (fields: string) =>
  define<{ order: object }, { dbId: number }>(
    `query order($dbId: Int) { order(dbId: $dbId) { __typename id orderId ${fields} } }`,
  )
const whole = order('name poNumber contacts { __typename edges { __typename node { __typename id } } }')
const workers = define<{ workers: { edges: object[] } }, { after?: string }>(
  'query workers($after: String) { workers(after: $after) { __typename edges { __typename cursor node { __typename id } } pageInfo { __typename endCursor hasNextPage } } }',
)

const start = performance.now()
let cache: DashboardCache
beforeEach(() => {
  cache = new DashboardCache(dashboardCacheOptions)
})

/** An answer to a question that was asked at this time. */
const answer = (askedAt: number, query: typeof whole, fields: object) =>
  cache.write({
    query,
    variables: { dbId: 1 },
    dataId: 'ROOT_QUERY',
    result: { order: { __typename: 'Order', id: 'o', orderId: 1, ...fields } },
    extensions: { fromServer: start + askedAt },
  })
const contacts = (...ids: string[]) => ({
  __typename: 'ContactConnection',
  edges: ids.map((id) => ({ __typename: 'ContactEdge', node: { __typename: 'Contact', id } })),
})

test('an older answer that comes late replaces nothing of a newer one, and brings what that did not tell', () => {
  answer(0, whole, { name: 'Deck', poNumber: '1', contacts: contacts('a') })
  answer(2, order('name contacts { __typename edges { __typename node { __typename id } } }'), {
    name: 'Bridge deck',
    contacts: contacts('a', 'b'),
  })
  answer(1, whole, { name: 'Deck', poNumber: '2', contacts: contacts('a') })
  expect(cache.readQuery({ query: whole, variables: { dbId: 1 } })?.order).toMatchObject({
    name: 'Bridge deck',
    poNumber: '2',
    contacts: contacts('a', 'b'),
  })
})

test('of a place inside a record the rest comes with the older answer', () => {
  const place = (fields: string) => order(`locationOne { __typename ${fields} }`)
  const at = (fields: object) => ({ locationOne: { __typename: 'Place', ...fields } })
  answer(2, place('coordinates'), at({ coordinates: 'new' }))
  answer(1, place('coordinates location'), at({ coordinates: 'old', location: 'Gate 4' }))
  expect(
    cache.readQuery({ query: place('coordinates location'), variables: { dbId: 1 } })?.order,
  ).toMatchObject(at({ coordinates: 'new', location: 'Gate 4' }))
})

test('the answer to a change counts from when it came', () => {
  answer(0, whole, { name: 'Deck', poNumber: '1', contacts: contacts('a') })
  cache.write({
    query: define('mutation rename { rename { __typename id orderId name } }'),
    dataId: 'ROOT_MUTATION',
    result: { rename: { __typename: 'Order', id: 'o', orderId: 1, name: 'Bridge deck' } },
    extensions: { fromServer: start - 1 },
  })
  expect(cache.readQuery({ query: whole, variables: { dbId: 1 } })?.order).toMatchObject({
    name: 'Bridge deck',
  })
})

test('pages of a list may come in any order', () => {
  const page = (askedAt: number, variables: { after?: string }, id: string) =>
    cache.write({
      query: workers,
      variables,
      dataId: 'ROOT_QUERY',
      result: {
        workers: {
          __typename: 'WorkerConnection',
          edges: [{ __typename: 'WorkerEdge', cursor: id, node: { __typename: 'Worker', id } }],
          pageInfo: { __typename: 'PageInfo', endCursor: id, hasNextPage: true },
        },
      },
      extensions: { fromServer: start + askedAt },
    })
  page(0, {}, 'a')
  page(2, { after: 'b' }, 'c')
  page(1, { after: 'a' }, 'b')
  const { edges } = cache.readQuery({ query: workers, variables: {} })!.workers
  expect(edges).toMatchObject([{ cursor: 'a' }, { cursor: 'b' }])
})
