/*
 * Checks how a signed-in user gets a service token for one tenant, online through `authorise` and
 * from the device through `authoriseOffline`. The login token names the user's tenants by region,
 * each region's server describes them, and the chosen tenant's token ends up in AppStore. `server`
 * takes the place of fetch and answers from `answers`, which a test fills and changes between
 * attempts. Much turns on the difference between a refusal, which is final, and a server that
 * merely gave no usable answer; `failure` reports both the message and that difference.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AppStore } from '#/state/stores/AppStore'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { toAuthErrorMessage } from '../authorisationError'
import { authorise, authoriseOffline } from './authorise'
import { isRefusal } from '../refusal'
import { cancelTokenRefresh } from '../tokenRefreshTimer'
import { AuthenticationVault } from '../vaults/AuthenticationVault'
import { AuthorisationVault } from '../vaults/AuthorisationVault'

/**
 * The login token uses these names for the regions, while addresses and `AppStore.region` use
 * `aus` and `us`.
 */
const AU = 'ap-southeast-2'
const US = 'us-west-2'
/**
 * Only the middle part carries claims, as base64 of their JSON.
 */
const jwt = (claims: object) => `a.${btoa(JSON.stringify(claims))}.c`
const serviceToken = (tenantId: string) => jwt({ exp: Date.now() / 1000 + 3600, tenantId })

/** A tenant as "/auth/tenants" describes it. */
const tenant = (id: string | number, more: object = {}) => ({
  id,
  name: `Tenant ${id}`,
  is_active: true,
  added_at: 1,
  mobile_mfa_required: false,
  mobile_auth_type_enforced: '',
  ...more,
})

/** What each address answers: a body, or a status alone; an absent one can't be reached. */
let answers: Record<string, unknown>
/**
 * An absent answer throws the TypeError that fetch gives when a server can't be reached; a number
 * becomes a response with that status. So `503` and a deleted entry are two different failures.
 */
const server = vi.fn(async (address: string, request: RequestInit) => {
  // For example, `<origin>/services/us/dashboard/auth/vend` is looked up as
  // `us/dashboard/auth/vend`.
  const path = address.replace(`${location.origin}/services/`, '')
  const answer = answers[path]
  if (answer === undefined) throw new TypeError('Failed to fetch')
  if (typeof answer === 'number') return new Response('{}', { status: answer })
  const headers = request.headers as Record<string, string>
  // The token is made out to the tenant named in the request's header, so `AppStore.token` shows
  // which tenant was really asked for. The entry for `/vend` only has to exist.
  return Response.json(
    path.endsWith('/vend') ? { userToken: serviceToken(headers['X-QUORVANE-TENANT-ID']!) } : answer,
  )
})

async function signIn(tenantUsers: unknown, login: object = { authenticationType: 'PASSWORD' }) {
  // If `tenantUsers` is undefined, JSON leaves it out and the token has no such claim at all.
  await AuthenticationVault.storeLoginAuthenticationData({ accessToken: jwt({ ...login, tenantUsers }) }, [])
}

async function failure(work: Promise<unknown>) {
  const error = await work.then(
    () => undefined,
    (reason: unknown) => reason,
  )
  return { ...toAuthErrorMessage(error), refused: isRefusal(error) }
}

beforeEach(async () => {
  // Tokens can be had in both regions from the start. The lists of tenants are missing, so a
  // region can't be reached for them until a test adds its list.
  answers = { 'aus/dashboard/auth/vend': {}, 'us/dashboard/auth/vend': {} }
  vi.stubGlobal('fetch', server)
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  OfflineStore.setConnection('online')
  await AuthorisationVault.storeTenantAuthorisationData([])
  await AuthorisationVault.setValue({ key: 'currentTenantId', value: null })
  await AuthorisationVault.restoreAuthorisationData()
})

afterEach(() => {
  // A refresh planned by a successful `authorise` could otherwise fire during a later test.
  cancelTokenRefresh()
  AppStore.logoutClear()
})

test('the only tenant is taken, in its region, whatever was current before', async () => {
  await signIn({ [US]: { 3081: { quorvaneUserId: 31 } } })
  answers['us/dashboard/auth/tenants'] = [tenant(3081)]
  // Not one of the user's tenants. With a single tenant to take this doesn't matter; with two, an
  // unknown current one is refused, as the test with `gone` shows.
  await AuthorisationVault.storeCurrentTenantId('elsewhere')
  await authorise()
  expect(AppStore.region).toBe('us')
  expect(AppStore.token).toMatchObject({ tenantId: '3081' })
  expect(AuthorisationVault.getCurrentAuthorisationData()).toMatchObject({
    userId: 31,
    tenantName: 'Tenant 3081',
  })
})

test('a device that is full still lets its worker work', async () => {
  await signIn({ [US]: { b: { quorvaneUserId: 2 } } })
  answers['us/dashboard/auth/tenants'] = [tenant('b')]
  // Every write fails from here on, so the session has to go on from what is in memory.
  const full = vi.spyOn(storageService, 'setItem').mockRejectedValue(new DOMException('Full'))
  await authorise()
  full.mockRestore()
  expect(AppStore).toMatchObject({ region: 'us', token: { tenantId: 'b' } })
})

test('of two tenants the current one is taken, else the user has to choose', async () => {
  await signIn({ [AU]: { a: { quorvaneUserId: 1 } }, [US]: { b: { quorvaneUserId: 2 } } })
  answers['aus/dashboard/auth/tenants'] = [tenant('a')]
  // The server lists `not-mine`, but the login token doesn't name it, so it is missing from the
  // stored tenants below.
  answers['us/dashboard/auth/tenants'] = [tenant('b'), tenant('not-mine')]
  // No refusal: the user has access to both and only needs to pick one.
  expect(await failure(authorise())).toMatchObject({
    id: 'tenantToAuthoriseCannotBeDetermined',
    refused: false,
  })
  expect(AuthorisationVault.getAllAuthorisationData().map(({ tenantId }) => tenantId)).toEqual(['a', 'b'])

  await AuthorisationVault.storeCurrentTenantId('b')
  await authorise()
  expect(AppStore.token).toMatchObject({ tenantId: 'b' })

  await AuthorisationVault.storeCurrentTenantId('gone')
  expect(await failure(authorise())).toMatchObject({
    id: 'userHasNoAccess',
    primary: 'You are not authorised to access gone',
    refused: true,
  })
})

// The second case breaks both rules, since a password login meets neither; `mfaNotMet` is what
// gets reported, so that rule comes before the login type.
test.each([
  {
    details: { is_active: false },
    error: { id: 'tenantInactive', primary: 'Tenant a is no longer active' },
  },
  {
    details: { mobile_mfa_required: true, mobile_auth_type_enforced: 'GOOGLE' },
    error: { id: 'mfaNotMet', primary: 'Multi-factor authentication required' },
  },
  {
    details: { mobile_auth_type_enforced: 'GOOGLE' },
    error: {
      id: 'authTypeNotMet',
      primary: 'Tenant a requires you to log in with Google.',
      secondary: 'You have logged in with Password. Please log in with Google.',
    },
  },
])('a tenant refuses with $error.id', async ({ details, error }) => {
  await signIn({ [AU]: { a: { quorvaneUserId: 1 } } })
  answers['aus/dashboard/auth/tenants'] = [tenant('a', details)]
  expect(await failure(authorise())).toMatchObject({ ...error, refused: true })
  // The tenant's rules are checked before a token is installed.
  expect(AppStore.rawToken).toBeUndefined()
})

test('a login through the company passes every enforced login type', async () => {
  await signIn({ [AU]: { a: { quorvaneUserId: 1 } } }, { authenticationType: 'PING', hasMFAEnabled: true })
  answers['aus/dashboard/auth/tenants'] = [
    tenant('a', { mobile_auth_type_enforced: 'GOOGLE', mobile_mfa_required: true }),
  ]
  // There is nothing to compare: a refusal would reject and fail the test.
  await authorise()
})

// In turn: no claim at all, a region that the app has no server for in these tests, and a tenant
// that the token names but its server doesn't list.
test.each([
  { tenantUsers: undefined, answer: [] },
  { tenantUsers: { 'eu-central-1': { a: { quorvaneUserId: 1 } } }, answer: [] },
  { tenantUsers: { [AU]: { a: { quorvaneUserId: 1 } } }, answer: [] },
])('whoever has no tenant is refused: $tenantUsers', async ({ tenantUsers, answer }) => {
  // Left from an earlier login; a refusal has to remove it.
  await AuthorisationVault.storeTenantAuthorisationData([{ tenantId: 'old' }] as never)
  await signIn(tenantUsers)
  answers['aus/dashboard/auth/tenants'] = answer
  expect(await failure(authorise())).toMatchObject({ id: 'userHasNoAccessToAnyTenant', refused: true })
  expect(AuthorisationVault.getAllAuthorisationData()).toEqual([])
})

test('a region that does not answer takes no tenant away', async () => {
  await signIn({ [AU]: { a: { quorvaneUserId: 1 } }, [US]: { b: { quorvaneUserId: 2 } } })
  answers['aus/dashboard/auth/tenants'] = [tenant('a')]
  answers['us/dashboard/auth/tenants'] = [tenant('b')]
  await AuthorisationVault.storeCurrentTenantId('b')
  await authorise()

  // One region still answers, so tenant b is kept as it was last known, and being current it is
  // taken.
  answers['us/dashboard/auth/tenants'] = 503
  await authorise()
  expect(AuthorisationVault.getAllAuthorisationData()).toHaveLength(2)

  // Now nothing is known of b, and its region is silent. That is no proof of lost access, so
  // unlike `gone` above it isn't a refusal.
  await AuthorisationVault.storeTenantAuthorisationData([])
  expect(await failure(authorise())).toMatchObject({ id: 'internalServerError', refused: false })

  answers['us/dashboard/auth/tenants'] = [tenant('b')]
  await authorise()
  answers['us/dashboard/auth/tenants'] = 503
  // With one region failing and the other out of reach, the attempt fails, but the two stored
  // tenants stay for the next one.
  delete answers['aus/dashboard/auth/tenants']
  expect(await failure(authorise())).toMatchObject({ id: 'internalServerError', refused: false })
  expect(AuthorisationVault.getAllAuthorisationData()).toHaveLength(2)
})

// The message is the same for both; only the status decides whether it counts as a refusal.
test.each([
  { status: 403, refused: true },
  { status: 500, refused: false },
])('a service token denied with $status counts as refused: $refused', async ({ status, refused }) => {
  await signIn({ [AU]: { a: { quorvaneUserId: 1 } } })
  answers['aus/dashboard/auth/tenants'] = [tenant('a')]
  answers['aus/dashboard/auth/vend'] = status
  expect(await failure(authorise())).toMatchObject({ id: 'internalServerError', refused })
})

test('a token that arrives after the user has left is nobody’s', async () => {
  await signIn({ [US]: { b: { quorvaneUserId: 2 } } })
  answers['us/dashboard/auth/tenants'] = [tenant('b')]
  // `server` is shared and its implementation isn't reset between tests, so the usual one is kept
  // here and put back at the end.
  const answer = server.getMockImplementation()!
  server.mockImplementation(async (address, request) => {
    // The user leaves once the token has been asked for, and the answer still arrives.
    if (address.endsWith('/vend')) AppStore.logoutClear()
    return answer(address, request)
  })
  await expect(authorise()).rejects.toThrow('The session has ended')
  server.mockImplementation(answer)
  expect(AppStore.rawToken).toBeUndefined()
})

test('without a connection the last session of the same user in the same tenant goes on', async () => {
  await signIn({ [US]: { b: { quorvaneUserId: 2 } } })
  answers['us/dashboard/auth/tenants'] = [tenant('b')]
  await authorise()
  AppStore.logoutClear()
  // A value that no region has, so `us` below can only have been restored.
  AppStore.region = 'none'
  const stored = (user: object) => storageService.setItem('user', user)

  await stored({ tenant_id: 'b', user_id: 2 })
  await authoriseOffline()
  expect(AppStore.token).toMatchObject({ tenantId: 'b' })
  expect(AppStore.region).toBe('us')

  AppStore.logoutClear()
  // Another user in the same tenant, the same user in another tenant, and nobody: each differs
  // from the last session in one respect, and each has to wait for a connection.
  for (const another of [{ tenant_id: 'b', user_id: 3 }, { tenant_id: 'a', user_id: 2 }, {}]) {
    await stored(another)
    expect(await failure(authoriseOffline())).toMatchObject({ id: 'offline', refused: false })
  }
  expect(AppStore.rawToken).toBeUndefined()
})

test('on a weak signal it goes on too, while the servers still think', async () => {
  await signIn({ [US]: { b: { quorvaneUserId: 2 } } })
  answers['us/dashboard/auth/tenants'] = [tenant('b')]
  await authorise()
  await storageService.setItem('user', { tenant_id: 'b', user_id: 2 })
  AppStore.logoutClear()

  // Only setTimeout is faked, so promises and the storage go on at their own pace.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  // The first request never gets an answer; later ones would.
  server.mockReturnValueOnce(new Promise(() => undefined))
  const authorised = authorise()
  // Passes the time allowed for the servers, after which the stored session is taken up. Real
  // timers are back before the result is awaited.
  await vi.advanceTimersByTimeAsync(3000)
  vi.useRealTimers()
  await authorised
  expect(AppStore.token).toMatchObject({ tenantId: 'b' })
})

test('nobody goes on as who worked here last', async () => {
  await signIn({ [US]: { b: { quorvaneUserId: 2 } } })
  answers['us/dashboard/auth/tenants'] = [tenant('b')]
  await authorise()
  await storageService.setItem('user', { tenant_id: 'b', user_id: 2 })
  const { rawToken } = AppStore

  // User 3 signs in to the same tenant, while the stored user and service token are still those of
  // user 2.
  await signIn({ [US]: { b: { quorvaneUserId: 3 } } })
  AppStore.logoutClear()
  // Makes sure that the old token is there to be taken, so the failure below is a decision and not
  // a lack of data.
  expect(await storageService.getItem('jwt')).toBe(rawToken)
  expect(await failure(authoriseOffline())).toMatchObject({ id: 'offline' })
  expect(AppStore.rawToken).toBeUndefined()
})

test.each(['/auth/tenants', '/auth/vend'])(
  'whoever leaves while %s is slow gets nothing of its answer',
  async (slow) => {
    await signIn({ [AU]: { a: { quorvaneUserId: 1 } } })
    answers['aus/dashboard/auth/tenants'] = [tenant('a')]
    const answer = server.getMockImplementation()!
    let arrive = () => undefined as void
    // Resolves when the slow address is asked, and hands its release to `arrive`. The new
    // implementation is in place at once, before `authorise` is called.
    const isAsked = new Promise<void>((asked) =>
      server.mockImplementation(async (address, request) => {
        if (address.endsWith(slow)) await new Promise<void>((resolve) => asked((arrive = resolve) as never))
        return answer(address, request)
      }),
    )
    AppStore.region = 'us'
    const authorised = authorise()
    await isAsked
    AppStore.logoutClear()
    // Taken after leaving, not compared with an empty list: when the token is the slow one, the
    // tenants have been answered already.
    const before = AuthorisationVault.getAllAuthorisationData()
    arrive()
    await expect(authorised).rejects.toThrow('The session has ended')
    server.mockImplementation(answer)
    expect(AppStore.rawToken).toBeUndefined()
    expect(AuthorisationVault.getAllAuthorisationData()).toEqual(before)
  },
)
