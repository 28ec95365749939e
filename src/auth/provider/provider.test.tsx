import { get } from 'idb-keyval'
import { ServerError } from '@apollo/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { playPhone, type RecordedPhone } from '#/testing/recording'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { cancelTokenRefresh } from '../tokenRefreshTimer'
import { AuthenticationVault } from '../vaults/AuthenticationVault'
import { AuthorisationVault } from '../vaults/AuthorisationVault'
import { watchMfaSetup } from './mfaHandOff'
import { ProviderSession } from './ProviderSession'

/**
 * Only the middle part carries claims. exp is in seconds, an hour ahead, and comes before the
 * spread, so a test could override it.
 */
const jwt = (claims: object) => `a.${btoa(JSON.stringify({ exp: Date.now() / 1000 + 3600, ...claims }))}.c`
const tenant = {
  tenantId: 'a',
  tenantName: 'Acme',
  region: 'aus',
  userId: 1,
  isTenantActive: true,
  mfaRequired: false,
}

/** Answers by a part of the address; the others can't be reached. */
let answers: Record<string, unknown>
/**
 * An address without a match throws the TypeError that fetch gives when offline, so empty answers
 * cut off every server.
 */
const server = vi.fn(async (address: string) => {
  const path = Object.keys(answers).find((part) => address.includes(part))
  if (!path) throw new TypeError('Failed to fetch')
  return Response.json(answers[path])
})
let worker: () => Promise<unknown>
let phone: RecordedPhone | undefined

beforeEach(async () => {
  vi.stubGlobal('fetch', server)
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  // Runs the work at once without locking, and expects it as the second argument. Without
  // configurable, the next beforeEach could not define the property again.
  Object.defineProperty(navigator, 'locks', {
    configurable: true,
    value: { request: (_name: string, work: () => unknown) => work() },
  })
  AppStore.device.readyResolve()
  // The arrow looks worker up at each query, so a case may still replace it after this line.
  AppStore.graphClient = { query: () => worker() } as never
  AppStore.rawToken = jwt({})
  OfflineStore.setConnection('online')
  RouteStore.popToRoot('/')
  await storageService.setItem('offline.queue', [1])
  await AuthenticationVault.storeLoginAuthenticationData(
    { accessToken: jwt({ sub: 'mia', tenantUsers: { 'ap-southeast-2': { a: { quorvaneUserId: 1 } } } }) },
    [],
  )
  await AuthorisationVault.storeTenantAuthorisationData([tenant])
  // Without a current tenant, restore would end the session with INTERNAL_ERROR before it asked
  // any server.
  await AuthorisationVault.storeCurrentTenantId('a')
  answers = { '/auth/tenant-details': { id: 'a', name: 'Acme', is_active: true } }
  worker = async () => ({ data: { worker: { isActive: true } } })
})

afterEach(async () => {
  cancelTokenRefresh()
  AppStore.logoutClear()
  AppStore.graphClient = undefined
  phone?.remove()
  phone = undefined
  await storageService.clearAll()
})

const lost = () => Promise.reject(new TypeError('Failed to fetch'))

test.each([
  { what: 'all is well', change: () => {}, code: undefined },
  { what: 'no server can be reached', change: () => ((answers = {}), (worker = lost)), code: undefined },
  {
    what: 'the worker has left the tenant',
    change: () => (worker = async () => ({ data: { worker: { isActive: false } } })),
    code: 'INTERNAL_ERROR',
  },
  {
    what: 'the worker is refused',
    // This 403 and the TypeError of lost reject the same query, but only the 403 counts as a
    // refusal and signs the user out.
    change: () =>
      (worker = () =>
        Promise.reject(new ServerError('No', { response: new Response('', { status: 403 }), bodyText: '' }))),
    code: 'INTERNAL_ERROR',
  },
  {
    what: 'the tenant wants another login',
    // Changes the object that beforeEach builds anew, so the next case doesn't see it.
    change: () => Object.assign(answers['/auth/tenant-details']!, { mobile_auth_type_enforced: 'GOOGLE' }),
    code: 'AUTH_TYPE_NOT_MET',
  },
])('when $what, the check of a session ends in $code', async ({ change, code }) => {
  change()
  const session = new ProviderSession()
  await session.restore()
  // Without a failure authError is null, and the optional chaining turns that into the undefined
  // of the table.
  expect(session.authError?.errorCode).toBe(code)
  expect(RouteStore.currentPath).toBe(code ? '/login' : '/')
  expect(!!AuthenticationVault.getAuthenticationData()).toBe(!code)
  // Nobody logged out: what is unsent waits for its owner.
  expect(await get('offline.queue')).toEqual([1])
})

test.each([
  { what: 'nobody signed in', user: undefined },
  { what: 'whoever came by a link', user: { isByLink: true } },
])('$what is no failure', async ({ user }) => {
  // The tenant stays stored, so restore must stop at the missing sign-in. A logged-in user without
  // isByLink would get INTERNAL_ERROR here.
  await AuthenticationVault.clearAuthenticationData()
  if (user) AppStore.user = user as SessionUser
  else AppStore.logoutClear()
  const session = new ProviderSession()
  await session.restore()
  expect([session.authError, AppStore.isLoggedIn]).toEqual([null, !!user])
})

test('whoever lacks a second factor is looked at again with each check, and works on in a browser no longer', async () => {
  Object.assign(answers['/auth/tenant-details']!, { mobile_mfa_required: true })
  const session = new ProviderSession()
  await session.restore()
  const stop = watchMfaSetup(session)
  // Nothing answers "/api/user/" yet, so the first look learns nothing; after 20 ms the user must
  // still be in the app.
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(RouteStore.currentPath).toBe('/')

  answers['/api/user/'] = { user: {} }
  // The check sets a new authError object with the same code, which is enough to set off the
  // reaction in watchMfaSetup. This time the list of methods is empty, and as isAsked was never
  // set, the session ends instead of opening the page.
  await session.recheck()
  await vi.waitFor(() => expect(RouteStore.currentPath).toBe('/login'))
  expect(AuthenticationVault.getAuthenticationData()).toBeNull()
  stop()
})

test('on a phone the page for a second factor comes back until there is one; then the session ends', async () => {
  phone = playPhone()
  const methods = (...list: unknown[]) => (answers['/api/user/'] = { user: { twoFactor: { methods: list } } })
  const opened = () => phone!.callsOf<{ url: string }>('Browser.open').map(({ url }) => url)
  await AuthenticationVault.storeLoginAuthenticationData({ accessToken: jwt({ sub: 'mia' }) }, [])

  methods()
  // No restore is needed: the watch looks once by itself as it starts.
  const stop = watchMfaSetup(new ProviderSession())
  await vi.waitFor(() => expect(opened()).toHaveLength(1))
  expect(opened()[0]).toMatch(
    /two-factor\/\?client_id=.+&error_code=MFA_REQUIREMENT_NOT_MET&redirectTo=HIDE$/,
  )
  phone.play('Browser', 'browserFinished')
  // The page comes back only after the second that the closing browser is given, which waitFor's
  // default of 1000 ms would miss.
  await vi.waitFor(() => expect(opened()).toHaveLength(2), 3000)

  // With a method in the list the look ends the session before it gets to that delay.
  methods({ id: 1 })
  phone.play('Browser', 'browserFinished')
  await vi.waitFor(() => expect(RouteStore.currentPath).toBe('/login'))
  expect(AuthenticationVault.getAuthenticationData()).toBeNull()
  stop()
})
