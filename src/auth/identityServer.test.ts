// @vitest-environment node
import { clear } from 'idb-keyval'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { startPlatform, type RunningPlatform } from '../../local-platform'
import { Visitor } from '../../local-platform/identity/visitor'
import '#/testing/appOnPlatform'

let platform: RunningPlatform
let visitor: Visitor
let discovery: object
const path = '/.well-known/openid-configuration'

beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
  discovery = await (await fetch(`${platform.origin}/identity${path}`)).json()
})
afterAll(() => platform.close())
beforeEach(async () => {
  platform.reset()
  visitor = new Visitor(platform.origin)
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  Object.defineProperty(navigator, 'locks', {
    configurable: true,
    value: { request: (_: string, work: () => unknown) => work() },
  })
  vi.stubEnv('VITE_IDENTITY_SERVER', `${platform.origin}/identity`)
  await clear()
  vi.resetModules()
})

/** Signs Mia in, as a start of the app finds her. */
async function signIn() {
  const tokens = await visitor.signIn('mia@example.com')
  const { AuthenticationVault } = await import('./vaults/AuthenticationVault')
  return AuthenticationVault.storeLoginAuthenticationData({
    accessToken: tokens.access_token,
    refreshToken: tokens.refresh_token,
    idToken: tokens.id_token,
  })
}

test.each([
  { what: 'offers everything', trouble: undefined },
  { what: 'offers no revocation', trouble: { status: 200, body: { revocation_endpoint: undefined } } },
  { what: 'names no logout', trouble: { status: 200, body: { end_session_endpoint: undefined } } },
  { what: 'does not tell what it offers', trouble: { status: 503 } },
  { what: 'refuses the revocation', trouble: { path: '/oauth2/revoke', status: 400 } },
])('after a logout the identity server knows nobody, also when it $what', async ({ trouble }) => {
  const session = await signIn()
  expect(await visitor.isKnown()).toBe(true)
  if (trouble) {
    const body = trouble.body && { ...discovery, ...trouble.body }
    platform.fail({ path, ...trouble, body })
  }
  const { OidcClient } = await import('./OidcClient')
  const openLogout = () => ({
    go: async (url: URL) => new URL((await visitor.logOut(url.href)).headers.get('location')!),
    close: () => undefined,
  })
  const client = new OidcClient(
    {
      issuer: `${platform.origin}/identity`,
      clientId: visitor.clientId,
      scope: 'openid',
      redirectUri: visitor.callback,
      logoutUrl: visitor.callback,
    },
    { openLogin: vi.fn(), openLogout },
  )
  await client.logout(session).catch(() => undefined)
  expect(await visitor.isKnown()).toBe(false)
})

test.each([
  { what: 'while the identity server is silent', trouble: { noAnswer: 'unsent' as const } },
  { what: 'with a sign-in that has run out', trouble: { method: 'PATCH', status: 401 } },
])('a language that was chosen $what is the user’s from the next start on', async ({ trouble }) => {
  const { accessToken } = await signIn()
  const { OfflineStore } = await import('#/offline/OfflineStore')
  OfflineStore.setConnection('online')
  const { authenticateSession, changeLanguagePreference } = await import('./authenticateSession')
  const { AuthenticationVault } = await import('./vaults/AuthenticationVault')
  const { readLanguagePreference } = await import('./identity/languagePreference')
  const account = platform.people.accountOf('mia@example.com')!
  const signInNow = () => AuthenticationVault.getAuthenticationData()!
  expect(readLanguagePreference(accessToken)).toBe('en')

  platform.fail({ path: '/identity/', ...trouble })
  await changeLanguagePreference('es')
  await vi.waitFor(() => expect(platform.arrived('/identity/').length).toBeGreaterThan(0))
  expect(signInNow().languagePreferenceChanged).toBe(true)

  platform.recover()
  await authenticateSession()
  // The device's own choice holds until a token carries it.
  expect(signInNow().languagePreferenceChanged).toBe(true)
  await vi.waitFor(() => expect(account.preferredLanguages).toEqual(['es']))
  // On a busy machine the answer may come too late: then each further start sends it again.
  await vi.waitFor(async () => {
    if (signInNow().unsentLanguage) await authenticateSession()
    expect(signInNow().unsentLanguage).toBeNull()
  })

  await authenticateSession()
  expect(signInNow().languagePreferenceChanged).toBe(false)
  expect(readLanguagePreference(signInNow().accessToken)).toBe('es')
})
