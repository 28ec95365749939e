/*
 * Runs `GraphQLDataManager` with only the global `fetch` replaced, so Apollo's cache and the links
 * that set the headers do their real work. The stub answers with whatever `rows` holds at that
 * moment, or with a 401 when it is undefined, and `sent` records each request that gets as far as
 * the network. A search served from the cache therefore leaves no trace in `sent`, which several
 * tests count on.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { ChoiceRequest } from './AutocompleteFetch'
import { GraphQLDataManager, type GraphQLDataManagerProps } from './GraphQLDataManager'

/** What the server has; without it the request fails. */
let rows: object[] | undefined
const sent = vi.fn<(operation: string, variables: object, headers: Headers) => void>()

beforeEach(() => {
  sent.mockClear()
  rows = [{ label: 'Ann', value: 7, description: null }]
  // Stored percent-encoded, so that the header check for `abc=` also proves the decoding.
  document.cookie = 'csrftoken=abc%3D'
  vi.stubGlobal('fetch', async (_: string, { body, headers }: RequestInit) => {
    const { operationName, variables } = JSON.parse(String(body))
    sent(operationName, variables, new Headers(headers))
    return rows
      ? Response.json({ data: { Autocomplete: rows } })
      : Response.json({ errors: [{ message: 'over' }] }, { status: 401 })
  })
})

const make = (props: Partial<GraphQLDataManagerProps> = {}) =>
  new GraphQLDataManager({ endpoint: 'https://forms.example/graphql', token: 'first', ...props })
const ask = (manager: GraphQLDataManager, type: string, more: Partial<ChoiceRequest> = {}) =>
  manager.get({ type, query: '', ...more })

test.each<[string, Partial<ChoiceRequest>, string, object]>([
  [
    'assetAttachment',
    { tags: [3], query: 'pump' },
    'GetAssetAttachments',
    { exact: { tags_id: [3] }, fuzzy: { name: 'pump' } },
  ],
  ['form', {}, 'AutoCompleteForms', { fuzzy: { title: '' } }],
  ['worker', { fieldData: { client: '301' } }, 'Autocomplete', { type: 'user', query: '', client: 301 }],
])('asks for %s by its own operation', async (type, request, operation, variables) => {
  // Matched loosely because rows without a `toOption` come back as Apollo gives them, with a null
  // `description` for attachments.
  expect(await ask(make(), type, request)).toMatchObject([{ label: 'Ann', value: 7 }])
  expect(sent).toHaveBeenCalledExactlyOnceWith(operation, variables, expect.anything())
  const headers = sent.mock.lastCall![2]
  expect([headers.get('authorization'), headers.get('x-csrftoken')]).toEqual(['Bearer first', 'abc='])
})

test('lists contacts of a chosen record only, by address or id', async () => {
  const manager = make()
  expect(await ask(manager, 'contact')).toEqual([])
  // The early return comes before anything is sent or recorded, so the type still counts as having
  // choices.
  expect([sent.mock.calls.length, manager.hasData('contact')]).toEqual([0, true])
  rows = [{ label: 'Ann', value: 7, email: 'ann@example.com', type: 'Client,Supplier' }]
  const request = { fieldData: { client: 301 } }
  const label = 'Ann - ann@example.com (Client, Supplier)'
  expect(await ask(manager, 'contact', request)).toEqual([{ label, value: 'ann@example.com' }])
  // Only `valueType` differs, and it is not among the query's variables. Apollo answers from its
  // cache, which is why a single request is expected below.
  expect(await ask(manager, 'contact', { ...request, valueType: 'id' })).toEqual([{ label, value: 7 }])
  expect(sent).toHaveBeenCalledExactlyOnceWith(
    'AutocompleteContacts',
    { query: '', has_email: true, client_id: [301], project_id: null, supplier_id: null },
    expect.anything(),
  )
})

test('knows that there is nothing to choose only from an answer to an empty search', async () => {
  const manager = make()
  rows = []
  await ask(manager, 'client', { query: 'x' })
  expect(manager.hasData('client')).toBe(true)
  await ask(manager, 'client')
  expect(manager.hasData('client')).toBe(false)
  rows = undefined
  // Without an `onError` the failure reaches the caller before `get` can record anything about the
  // type.
  await expect(ask(manager, 'project')).rejects.toThrow()
  expect(manager.hasData('project')).toBe(true)
})

test('a new token asks anew, also for the search that failed with the old one', async () => {
  rows = undefined
  const manager = make({
    onError(_, retry) {
      // The server has to recover before `retry` is called, because the retry sends at once.
      rows = [{ label: 'Bo', value: 8 }]
      return retry({ token: 'second' })
    },
  })
  expect(await ask(manager, 'client')).toEqual([{ label: 'Bo', value: 8 }])
  // Served from the cache of the client made for the second token, so that token appears only once
  // in the list below.
  await ask(manager, 'client')
  // A changed token brings a new client with an empty cache, so the same search goes out a third
  // time.
  manager.setProps({ endpoint: 'https://forms.example/graphql', token: 'third' })
  await ask(manager, 'client')
  const tokens = sent.mock.calls.map(([, , headers]) => headers.get('authorization'))
  expect(tokens).toEqual(['Bearer first', 'Bearer second', 'Bearer third'])
})

test('says so when it does not know a type', async () => {
  const error = vi.spyOn(console, 'error').mockReturnValue()
  expect(await ask(make(), 'cloud')).toEqual([])
  expect(error).toHaveBeenCalledWith('QueryParam type cloud is not supported')
})
