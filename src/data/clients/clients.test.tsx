import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { OfflineStore } from '#/offline/OfflineStore'
import { repeatable } from './ApiClient'
import { getAuthClient, getCommandClient } from './clients'
import { mutationClient, personalClient } from './GraphQLBatchClient'
import { setTokenKeeper } from './sessionToken'

const inAnHour = Math.floor(Date.now() / 1000) + 3600
const tokenOf = (name: string) => `a.${btoa(JSON.stringify({ exp: inAnHour, name })).replaceAll('=', '')}.c`

const server = vi.fn<(address: string, request: RequestInit) => Promise<Response>>()
const answers = (status: number, body: unknown) =>
  server.mockImplementation(async () => new Response(JSON.stringify(body), { status }))
const sent = () =>
  server.mock.calls.map(([address, { headers, body }]) => ({
    address,
    headers: headers as Record<string, string>,
    body: body === undefined ? undefined : JSON.parse(String(body)),
  }))

/** The titles of the dialogs that wait for the user. */
function dialogs() {
  const titles = []
  for (; DialogStore.shown; DialogStore.close()) titles.push(DialogStore.shown.settings.title)
  return titles
}

beforeEach(() => {
  vi.stubGlobal('fetch', server)
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  AppStore.device.readyResolve()
  AppStore.rawToken = tokenOf('first')
  OfflineStore.setConnection('online')
  answers(200, {})
})

afterEach(() => {
  server.mockReset()
  AppStore.logoutClear()
  vi.useRealTimers()
})

test('a command carries the token, the time zone and a name of its own; a sign-in none of the first two', async () => {
  await getCommandClient().post('allocations/confirm', () => ({ id: 1 }), true, undefined, repeatable)
  await getAuthClient().post('/login', {}, true, undefined, repeatable)
  const [command, login] = sent()
  expect(command).toMatchObject({
    address: `${location.origin}/services/aus/command/allocations/confirm`,
    headers: { Authorization: `Bearer ${tokenOf('first')}`, 'Timezone-Offset': expect.any(String) },
    body: { id: 1 },
  })
  expect(login!.headers).not.toHaveProperty('Authorization')
  expect(login!.headers).not.toHaveProperty('Timezone-Offset')
  expect(login!.headers['Idempotency-Key']).not.toBe(command!.headers['Idempotency-Key'])
})

test.each([
  { what: 'a refusal inside a good answer', http: 200, body: { code: 401 }, success: false, status: 401 },
  { what: 'a code of its own', http: 200, body: { status: 204 }, success: true, status: 204 },
  { what: "a record's status", http: 200, body: { status: 'submitted' }, success: true, status: 200 },
  { what: "a record's code", http: 201, body: { code: 'A12', status: 3 }, success: true, status: 201 },
  { what: 'a refusal', http: 422, body: { message: 'No' }, success: false, status: 422 },
])('$what', async ({ http, body, success, status }) => {
  answers(http, body)
  const result = await getCommandClient().get('/x', false)
  expect(result).toMatchObject(
    success ? { success, status, body } : { success, status, body: null, error: body },
  )
})

test('without a connection nothing is sent, and the payload is not even made', async () => {
  OfflineStore.setConnection('offline')
  const payload = vi.fn()
  const result = await getCommandClient().post(
    '/x',
    payload,
    true,
    {},
    { ...repeatable, exponentialBackOff: true },
  )
  expect(result).toMatchObject({
    success: false,
    status: 418,
    body: null,
    error: expect.stringContaining('offline'),
  })
  expect(payload).not.toHaveBeenCalled()
  expect(server).not.toHaveBeenCalled()
})

test('a write that gets no good answer is sent four times under one name and reported once', async () => {
  vi.useFakeTimers()
  server
    .mockRejectedValueOnce(new TypeError('Load failed'))
    .mockImplementation(async () => new Response('{"message":"Busy"}', { status: 503 }))
  const result = getCommandClient().post('/x', {}, true, {}, { ...repeatable, exponentialBackOff: true })
  for (const [wait, attempts] of [
    [3300, 1],
    [5000, 2],
    [9900, 3],
    [200, 4],
  ] as const) {
    await vi.advanceTimersByTimeAsync(wait)
    expect(server).toHaveBeenCalledTimes(attempts)
  }
  expect(await result).toMatchObject({ success: false, status: 503 })
  expect(new Set(sent().map(({ headers }) => headers['Idempotency-Key'])).size).toBe(1)
  expect(dialogs()).toHaveLength(1)
})

test('a refusal is not repeated; one without words still tells its callers why, and opens no dialog', async () => {
  server.mockImplementation(async () => new Response('', { status: 400 }))
  const result = await getCommandClient().post(
    '/x',
    {},
    true,
    {},
    { ...repeatable, exponentialBackOff: true },
  )
  expect(result).toMatchObject({
    status: 400,
    error: expect.objectContaining({ message: expect.any(String) }),
  })
  expect(server).toHaveBeenCalledTimes(1)
  expect(dialogs()).toEqual([])
})

test('a lost connection has the same words in every browser', async () => {
  server.mockRejectedValue(new TypeError('Load failed'))
  const result = await getCommandClient().get('/x')
  expect(result).toMatchObject({ status: 500, error: { message: 'Failed to fetch' } })
  expect(dialogs()).toEqual(['error.noInternet'])
})

test('nothing of one user is sent or answered under the next one', async () => {
  AppStore.logoutClear()
  const waiting = getCommandClient().post('/written-by-nobody', {}, true, undefined, repeatable)
  await new Promise((resolve) => setTimeout(resolve, 5))
  AppStore.logoutClear()
  AppStore.rawToken = tokenOf('second')
  expect(await waiting).toMatchObject({ success: false, status: 418 })
  expect(server).not.toHaveBeenCalled()

  let answer!: (response: Response) => void
  server.mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const late = getCommandClient().get('/x')
  await vi.waitFor(() => expect(server).toHaveBeenCalled())
  AppStore.logoutClear()
  answer(new Response('{"message":"Private"}', { status: 500 }))
  expect(await late).toMatchObject({ success: false, status: 418, body: null })
  expect(dialogs()).toEqual([])
})

test('a sign-in is answered also when the session before it ends meanwhile', async () => {
  server.mockImplementation(async () => {
    AppStore.logoutClear()
    return new Response('{"token":"new"}')
  })
  const login = await getAuthClient().post('/sso', {}, false, undefined, repeatable)
  expect(login).toMatchObject({ success: true, body: { token: 'new' } })
})

test('queries made together travel together, and each gets its own answer', async () => {
  answers(200, [{ data: { a: 1 } }, { data: { b: 2 }, errors: [{ message: 'Half' }] }, {}])
  const queries = ['a', 'b', 'c'].map((query) =>
    personalClient.query({ query, variables: {} }, query !== 'c'),
  )
  const results = await Promise.all(queries)
  expect(sent()).toEqual([
    {
      address: expect.stringMatching(/\/query\/personal\?_=\d+$/),
      headers: expect.objectContaining({ 'Groundtally-Version': AppStore.device.gt1Version }),
      body: ['a', 'b', 'c'].map((query) => ({ query, variables: {} })),
    },
  ])
  expect(results).toMatchObject([
    { success: true, status: 200, body: { a: 1 } },
    { success: false, status: 500, body: { b: 2 }, error: [{ message: 'Half' }] },
    { success: false, status: 500, body: null },
  ])
  expect(dialogs()).toHaveLength(1)
  await expect(personalClient.mutation({ query: 'mutation x { y }' }, true, repeatable)).rejects.toThrow(
    'without mutations',
  )
})

test.each([
  { what: 'its status', http: 401, body: {}, renewed: true },
  {
    what: 'an error in a batch',
    http: 200,
    body: [{}, { errors: [{ message: 'Expired token' }] }],
    renewed: true,
  },
  { what: 'nothing but trouble', http: 503, body: '<html>Busy</html>', renewed: false },
])('a server that refuses the token by $what has it renewed', async ({ http, body, renewed }) => {
  const renew = vi.fn()
  setTokenKeeper({ check: async () => undefined, renew })
  answers(http, body)
  await getCommandClient().get('/x', false)
  expect(renew.mock.calls).toEqual(renewed ? [[tokenOf('first')]] : [])
})

test('a failed change of the password leaves no password in the log', async () => {
  answers(200, [{ errors: [{ message: 'Too short' }] }])
  const query = 'mutation updateOwnPassword($password: String!) { Users { update } }'
  await mutationClient.mutation({ query, variables: { password: 'hunter2' } }, true, repeatable)
  const logged = JSON.stringify(vi.mocked(console.error).mock.calls, (_key, value) =>
    value instanceof Error ? value.message : value,
  )
  expect(logged).toContain('updateOwnPassword')
  expect(logged).not.toContain('hunter2')
})
