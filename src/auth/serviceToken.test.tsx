/*
 * Tests the life of a service token: when it is renewed, who waits for that, and which answers end
 * the session. The clock stands at NOW and fetch is a mock, so each case is set by the seconds a
 * token has left and by what the server says. The end of a session is seen through the ended mock.
 * Tokens, timers and the learnt server time live outside the tests, so they have to be put back
 * between them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AppStore } from '#/state/stores/AppStore'
import { learnServerTime } from '#/util/serverTime'
import { sessionToken } from '#/data/clients/sessionToken'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { handleSessionEnd } from './endSession'
import {
  expectToken,
  setUserFromLoginResponse,
  refreshToken,
  scheduleTokenRefresh,
  validateJwt,
} from './serviceToken'
import { cancelTokenRefresh } from './tokenRefreshTimer'

const NOW = Date.parse('2027-03-01T07:00:00Z')
/**
 * Only the middle part has meaning: a JSON payload in base64 without its padding, as in a JWT.
 * token(59) ends 59 s after NOW; with undefined, JSON.stringify drops exp and the token has no
 * end.
 */
const token = (secondsLeft: number | undefined, name = 'held') => {
  const exp = secondsLeft === undefined ? undefined : NOW / 1000 + secondsLeft
  return `a.${btoa(JSON.stringify({ exp, name })).replaceAll('=', '')}.c`
}
const renewed = {
  token: token(3600, 'renewed'),
  user: { customer_id: 'ridgeline', user_id: '11', username: 'mia', first_name: 'Mia', last_name: '' },
}

const server = vi.fn<() => Promise<Response>>()
const ended = vi.fn()
/**
 * Builds a new Response for each call, because a body can be read only once.
 */
const answer = (status: number, body: unknown = {}) =>
  server.mockImplementation(async () => new Response(JSON.stringify(body), { status }))

beforeEach(() => {
  // Just the date and the timeouts are faked; promises go on by themselves.
  vi.useFakeTimers({ now: NOW, toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  vi.stubGlobal('fetch', server)
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  handleSessionEnd(ended)
  AppStore.device.readyResolve()
  OfflineStore.setConnection('online')
  answer(200, { data: renewed })
})

afterEach(() => {
  // The armed timer and the store outlive a test, so both are cleared before the next one begins.
  cancelTokenRefresh()
  AppStore.logoutClear()
  server.mockReset()
  ended.mockReset()
  vi.useRealTimers()
})

test('a token is renewed once it has less than 300 s, and ten requests share one refresh', async () => {
  // Exactly 300 s is still enough, since only less than the margin starts a refresh. The 59 s
  // below are also under the 60 s a request may need, so all ten calls wait for the one exchange.
  AppStore.rawToken = token(300)
  await validateJwt()
  expect(server).not.toHaveBeenCalled()

  AppStore.rawToken = token(59)
  const payloads = await Promise.all(Array.from({ length: 10 }, () => validateJwt()))
  expect(server).toHaveBeenCalledTimes(1)
  expect(payloads).toEqual(Array(10).fill(expect.objectContaining({ name: 'renewed' })))
  expect(AppStore.user).toMatchObject({ tenant_id: 'ridgeline', user_id: 11, fullName: 'Mia' })
})

test('nobody waits for the next token while this one is good for minutes', async () => {
  let arrive!: (response: Response) => void
  server.mockReturnValue(new Promise((resolve) => (arrive = resolve)))
  // 299 s is below the margin for a refresh but above those 60 s: the old token is handed out
  // while the server's answer is still held back.
  AppStore.rawToken = token(299)
  expect(await sessionToken()).toBe(token(299))
  await vi.waitFor(() => expect(server).toHaveBeenCalled())
  arrive(new Response(JSON.stringify({ data: renewed })))
  await vi.waitFor(() => expect(AppStore.rawToken).toBe(renewed.token))
})

// These come with status 200 but lack a usable token or user. They count neither as a renewal nor
// as a refusal, so the token with 20 s left serves on.
test.each(['{}', '<html>Sign in to this Wi-Fi</html>', '{"data":{"token":"x"}}', '{"data":{"user":{}}}'])(
  'an answer %s to the refresh changes nothing',
  async (body) => {
    server.mockImplementation(async () => new Response(body))
    AppStore.rawToken = token(20)
    expect(await sessionToken()).toBe(token(20))
    expect(ended).not.toHaveBeenCalled()
  },
)

test.each([
  { what: 'brings another one', newToken: token(3600, 'new'), endings: [] },
  { what: 'comes to nothing', newToken: undefined, endings: [['refused']] },
])('a refused token ends the session unless a check of the sign-in $what', async ({ newToken, endings }) => {
  answer(401)
  AppStore.rawToken = token(-50)
  // The token ran out 50 s ago and the server refuses it, but a check of the sign-in settles after
  // 5 s. The refresh waits for that check before it decides, and the 6 s advanced below reach past
  // it.
  expectToken(
    new Promise<void>((resolve) => setTimeout(resolve, 5000)).then(() => {
      if (newToken) AppStore.rawToken = newToken
    }),
  )
  const asked = sessionToken().catch(() => undefined)
  await vi.advanceTimersByTimeAsync(6000)
  expect(await asked).toBe(newToken)
  expect(ended.mock.calls).toEqual(endings)
  // The expected check is kept in the module; a settled promise takes away its effect on later
  // tests.
  expectToken(Promise.resolve())
})

test.each([
  { status: 401, endings: [['refused']] },
  { status: 403, endings: [['refused']] },
  { status: 503, endings: [] },
  { status: 0, endings: [] },
])('a refresh answered $status ends the session: $endings', async ({ status, endings }) => {
  // Status 0 stands for a request that gets no answer at all, so fetch rejects instead.
  if (status) answer(status)
  else server.mockRejectedValue(new TypeError('Load failed'))
  AppStore.rawToken = token(10)
  expect(await validateJwt()).toBeUndefined()
  expect(ended.mock.calls).toEqual(endings)
  // The refresh itself leaves the old token in place, whatever the answer was.
  expect(AppStore.rawToken).toBe(token(10))
})

test.each([5, -5])('a clock that is %d hours off costs no refresh and no request', async (hours) => {
  const madeAt = (iat: number) => `a.${btoa(JSON.stringify({ iat, exp: iat + 3600, name: 'fresh' }))}.c`
  // With 5 hours the token is made at 02:00 and ends at 03:00, while the device says 07:00.
  // Installing it teaches the server's time from iat, so it still counts as good for an hour.
  const fresh = madeAt(NOW / 1000 - hours * 3600)
  setUserFromLoginResponse({ token: fresh, user: renewed.user } as never)
  expect(await validateJwt()).toMatchObject({ name: 'fresh' })
  expect(await sessionToken()).toBe(fresh)
  expect(server).not.toHaveBeenCalled()
  // A token made right at NOW sets the learnt difference back to zero for the tests that follow.
  learnServerTime(madeAt(NOW / 1000))
})

test('offline an old token serves on', async () => {
  OfflineStore.setConnection('offline')
  // Online, a token 50 s past its end would be renewed; offline it is returned as it is.
  AppStore.rawToken = token(-50)
  expect(await validateJwt()).toMatchObject({ name: 'held' })
  expect(server).not.toHaveBeenCalled()
})

test('what was stored for the last user serves nobody who asks without a token', async () => {
  // The stored token is good for an hour, yet it is not picked up: the store in memory holds none,
  // so the request is rejected.
  await storageService.setItem('jwt', token(3600, 'stored'))
  await expect(sessionToken()).rejects.toThrow('The session has ended')
  expect(ended).not.toHaveBeenCalled()
})

test('an answer that arrives after the logout signs nobody in', async () => {
  let arrive!: (response: Response) => void
  server.mockReturnValue(new Promise((resolve) => (arrive = resolve)))
  AppStore.rawToken = token(10)
  const refreshing = refreshToken(AppStore.rawToken)
  await vi.waitFor(() => expect(server).toHaveBeenCalled())
  // The logout falls between the request and its answer. The refresh belongs to the session that
  // has ended, so its result is dropped and no second ending is reported.
  AppStore.logoutClear()
  arrive(new Response(JSON.stringify({ data: renewed })))
  expect(await refreshing).toBeUndefined()
  expect(AppStore.isLoggedIn).toBe(false)
  expect(ended).not.toHaveBeenCalled()
})

// The token in milliseconds has 3600 s left, so its renewal is due after 3600 - 300 = 3300 s, just
// inside the 3301 s waited. Two minutes are less than the margin, yet the renewal must wait about
// 30 s instead of starting at once. A year is more milliseconds than setTimeout can hold, and must
// not fire early for that.
test.each([
  { what: 'without an end', exp: undefined, after: 2 ** 31, refreshes: 0 },
  { what: 'that lives two minutes', exp: NOW / 1000 + 120, after: 29_000, refreshes: 0 },
  { what: 'that lives two minutes', exp: NOW / 1000 + 120, after: 31_000, refreshes: 1 },
  { what: 'of a year', exp: NOW / 1000 + 31_536_000, after: 86_400_000, refreshes: 0 },
  { what: 'counted in milliseconds', exp: NOW + 3_600_000, after: 3_301_000, refreshes: 1 },
])('a token $what is renewed $refreshes times within $after ms', async ({ exp, after, refreshes }) => {
  // The timer renews whatever token the store holds when it fires, and without one no request
  // would go out. The time it fires comes from exp alone.
  AppStore.rawToken = token(3600)
  scheduleTokenRefresh(exp)
  await vi.advanceTimersByTimeAsync(after)
  expect(server).toHaveBeenCalledTimes(refreshes)
})
