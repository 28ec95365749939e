/*
 * Drives the authentication machine through its start, login, language change and logout, and
 * checks the state it comes to rest in together with the id of its error message. The login and
 * the authorisation child are replaced; the other steps run for real against the vault, with a
 * fetch that fails. Vault, connection and fetch are shared between the tests, so they are put back
 * before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createActor, fromPromise, setup, type EventObject } from 'xstate'
import { OidcError } from '#/auth/OidcClient'
import { AuthenticationVault } from '#/auth/vaults/AuthenticationVault'
import { applyLanguage } from '#/foundation/language/applyLanguage'
import { LanguageStore } from '#/foundation/language/LanguageStore'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { authenticationMachine } from './authenticationMachine'

const server = vi.fn<(address: string) => Promise<Response>>()
/**
 * Only the middle part, the claims, has content; the outer two merely give the token its three
 * parts.
 */
const jwt = (claims: object) => `a.${btoa(JSON.stringify(claims))}.c`
/**
 * In seconds, the unit of a token's exp claim, whereas Date.now() counts milliseconds.
 */
const inAnHour = Date.now() / 1000 + 3600

/**
 * The given claims are spread last, so signedIn({ exp: 0 }) stores a token that ran out long ago.
 */
const signedIn = (claims: object = {}) =>
  AuthenticationVault.storeAuthenticationData({
    accessToken: jwt({ sub: 'mia', exp: inAnHour, ...claims }),
    refreshToken: 'r',
    mfaMethods: [{ id: 1 }],
    languagePreferenceChanged: false,
  })

/** The machine with a stand-in for its child, which does what the test says. */
async function start(login: () => Promise<void> = signedIn) {
  // The child is an empty machine: it stays put and sends nothing, so the tests themselves send
  // what it would report.
  const machine = authenticationMachine.provide({
    actors: {
      authorisationMachine: setup({}).createMachine({}) as never,
      login: fromPromise(login),
    },
  })
  const actor = createActor(machine).start()
  // Waits for one of the two resting states. An event such as LOGIN leaves its state within send
  // itself, so the old state is not mistaken for the new one.
  const settle = async () => {
    await vi.waitFor(() => expect(['authenticated', 'unauthenticated']).toContain(actor.getSnapshot().value))
    return [actor.getSnapshot().value, actor.getSnapshot().context.errorMessage?.id]
  }
  const send = (event: EventObject & Record<string, unknown>) => {
    actor.send(event as never)
    return settle()
  }
  return { send, state: await settle() }
}

beforeEach(async () => {
  // Keeps the real navigator as prototype and replaces only locks, whose request here runs the
  // work at once.
  vi.stubGlobal(
    'navigator',
    Object.assign(Object.create(navigator), {
      locks: { request: (_: string, work: () => unknown) => work() },
    }),
  )
  vi.stubGlobal('fetch', server)
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  // No test gives fetch an answer, so the identity server is out of reach throughout.
  server.mockReset().mockRejectedValue(new TypeError('Failed to fetch'))
  OfflineStore.setConnection('online')
  await AuthenticationVault.clearAuthenticationData()
})

test('nobody signed in is no failure', async () => {
  expect((await start()).state).toEqual(['unauthenticated', undefined])
})

test.each([
  { what: 'offline', connection: 'offline' as const, exp: 0 },
  { what: 'while the identity server is silent', connection: 'online' as const, exp: 0 },
])('a stored sign-in goes on $what, in the language of its user', async ({ connection, exp }) => {
  // With exp 0 the token has expired in both rows, yet the sign-in must survive because it cannot
  // be renewed.
  await signedIn({ exp, preferredLanguage: 'es' })
  OfflineStore.setConnection(connection)
  expect((await start()).state).toEqual(['authenticated', undefined])
  expect(LanguageStore.selectedLanguage).toBe('es')
  expect(AuthenticationVault.getAuthenticationData()?.mfaMethods).toEqual([{ id: 1 }])
})

test('a language chosen on the device stays until the identity server puts it into the sign-in', async () => {
  await signedIn({ preferredLanguage: 'es' })
  const { send } = await start()
  await send({ type: 'UPDATE_LANGUAGE_PREFERENCE', languagePreference: 'fr' })
  await applyLanguage('fr')
  // The machine does not wait for the change to be stored, so the test has to before it starts a
  // second machine.
  await vi.waitFor(() =>
    expect(AuthenticationVault.getAuthenticationData()?.languagePreferenceChanged).toBe(true),
  )
  // The token still says "es"; the stored flag makes prepareUserSession leave "fr" alone.
  await start()
  expect(LanguageStore.selectedLanguage).toBe('fr')
})

test.each([
  { code: 'closed', told: undefined },
  { code: 'denied', told: undefined },
  { code: 'unreachable', told: 'offline' },
  { code: 'faulty', told: 'authenticationError' },
  { code: 'blocked', told: 'authenticationError' },
] as const)('a login that ends $code is told as $told', async ({ code, told }) => {
  // The vault is empty, so the machine rests in unauthenticated, the one state that hears LOGIN.
  const { send } = await start(() => Promise.reject(new OidcError(code)))
  expect(await send({ type: 'LOGIN' })).toEqual(['unauthenticated', told])
})

test('an unreadable sign-in leads to the landing page, told so', async () => {
  // Something is stored, so the failure does not pass for nobody being signed in.
  await AuthenticationVault.storeAuthenticationData({
    accessToken: 'nonsense',
    mfaMethods: [],
    languagePreferenceChanged: false,
  })
  expect((await start()).state).toEqual(['unauthenticated', 'authenticationError'])
})

test('a logout that the identity server does not hear of ends the sign-in all the same', async () => {
  await signedIn()
  const { send } = await start()
  // Moves away from the root, as otherwise the check of the path below would prove nothing.
  RouteStore.push('/menu')
  expect(await send({ type: 'LOGOUT' })).toEqual(['unauthenticated', undefined])
  // Restores from the device instead of reading the data in memory.
  expect(await AuthenticationVault.restoreAuthenticationData()).toBeNull()
  expect(RouteStore.currentPath).toBe('/')
  expect(await send({ type: 'LOGIN' })).toEqual(['authenticated', undefined])
})

test('what the tenants refuse is told on the landing page, until the next try', async () => {
  await signedIn()
  const { send } = await start()
  const errorMessage = { id: 'tenantInactive', primary: '', secondary: '' }
  expect(await send({ type: 'UNAUTHENTICATED', errorMessage })).toEqual(['unauthenticated', 'tenantInactive'])
  expect(await send({ type: 'LOGIN' })).toEqual(['authenticated', undefined])
  // A refusal without a message of its own gets the general one.
  expect(await send({ type: 'UNAUTHENTICATED', errorMessage: null })).toEqual([
    'unauthenticated',
    'authenticationError',
  ])
})
