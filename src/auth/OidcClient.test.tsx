import { inspect } from 'node:util'
import { beforeEach, expect, test, vi } from 'vitest'
import { OidcClient } from './OidcClient'
import { AuthenticationVault, type AuthenticationData } from './vaults/AuthenticationVault'

const issuer = 'http://127.0.0.1/identity'
const client = new OidcClient(
  { issuer, clientId: 'app', scope: 'openid', redirectUri: issuer, logoutUrl: issuer },
  { openLogin: vi.fn(), openLogout: vi.fn() },
)
const signIn = (refreshToken: string): AuthenticationData => ({
  accessToken: 'a.b.c',
  refreshToken,
  mfaMethods: [{ id: 1 }],
  languagePreferenceChanged: false,
})

/** What happens while the identity server thinks about a refresh, and what it says then. */
let meanwhile: () => unknown
let answer: object
let refreshes: string[]

beforeEach(async () => {
  meanwhile = () => undefined
  answer = { access_token: 'x.y.z', token_type: 'bearer', refresh_token: 'second' }
  refreshes = []
  let queue = Promise.resolve()
  const request = (_: string, work: () => Promise<void>) => (queue = queue.then(work, work))
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { locks: { request } }))
  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit) => {
    if (String(address).includes('.well-known'))
      return Response.json({ issuer, token_endpoint: `${issuer}/token` })
    refreshes.push(new URLSearchParams(String(body)).get('refresh_token')!)
    await meanwhile()
    return Response.json(answer)
  })
  await AuthenticationVault.storeAuthenticationData(signIn('first'))
})

test('a refresh token is used once, however many ask', async () => {
  const answers = await Promise.all([client.refresh(signIn('first')), client.refresh(signIn('first'))])
  expect(refreshes).toEqual(['first'])
  const fresh = { ...signIn('second'), accessToken: 'x.y.z' }
  expect(answers).toEqual([fresh, fresh])
  expect(await AuthenticationVault.restoreAuthenticationData()).toEqual(fresh)
})

test.each([
  { what: 'has logged out', stored: null },
  { what: 'has given way to another', stored: signIn('of another') },
])('a refresh brings nobody back who $what meanwhile', async ({ stored }) => {
  meanwhile = () =>
    stored
      ? AuthenticationVault.storeAuthenticationData(stored)
      : AuthenticationVault.clearAuthenticationData()
  await expect(client.refresh(signIn('first'))).rejects.toThrow('refused')
  expect(await AuthenticationVault.restoreAuthenticationData()).toEqual(stored)
})

test('the failure of a bad answer tells no token', async () => {
  answer = { access_token: 'secret', refresh_token: 'secret' }
  const failure = await client.refresh(signIn('first')).catch((error: unknown) => error)
  expect(failure).toMatchObject({ code: 'faulty' })
  expect(inspect(failure, { depth: 9 })).not.toContain('secret')
})

test.each([
  {
    what: 'a lost connection',
    fetch: () => Promise.reject(new TypeError('Failed to fetch')),
    code: 'unreachable',
  },
  {
    what: 'another issuer',
    fetch: async () => Response.json({ issuer: 'https://else.where' }),
    code: 'faulty',
  },
  { what: 'a server in trouble', fetch: async () => new Response('Busy', { status: 503 }), code: 'faulty' },
])('$what is $code, and no end of the session', async ({ fetch, code }) => {
  vi.stubGlobal('fetch', fetch)
  await expect(client.refresh(signIn('first'))).rejects.toMatchObject({ code })
})
