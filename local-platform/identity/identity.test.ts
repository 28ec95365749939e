// @vitest-environment node
import { decodeJwt } from 'jose'
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest'
import { startPlatform, type RunningPlatform } from '../index'
import { challengeOf, codeOf, Visitor } from './visitor'

/**
 * One server is shared by all tests here and reset before each, so no test may build on what an
 * earlier one did.
 */
let platform: RunningPlatform
let visitor: Visitor

beforeAll(async () => {
  // Port 0 lets the system pick a free port, so addresses have to be built from `platform.origin`.
  platform = await startPlatform({ port: 0, builtAppFolder: false })
})
afterAll(() => platform.close())
beforeEach(() => {
  platform.reset()
  visitor = new Visitor(platform.origin)
})

/**
 * PKCE allows no verifier shorter than 43 characters. The wrong one used below has the same
 * length, so it is refused for not matching and not for its form.
 */
const VERIFIER = 'v'.repeat(43)
const PKCE = { code_challenge: challengeOf(VERIFIER), code_challenge_method: 'S256' }

describe('sign-in', () => {
  test('gives a token that names the tenants of both regions', async () => {
    // `decodeJwt` reads the claims without checking the signature; these tests look only at the
    // contents.
    const claims = decodeJwt((await visitor.signIn('sam@example.com')).access_token)
    expect(claims).toMatchObject({ authenticationType: 'PASSWORD', hasMFAEnabled: false })
    // `toEqual` compares the whole map, so a tenant too many fails as well, while `toMatchObject`
    // above lets other claims pass.
    expect(claims.tenantUsers).toEqual({
      'ap-southeast-2': {
        ridgeline: { quorvaneUserId: 12, tenantName: 'Ridgeline Civil' },
        harbour: { quorvaneUserId: 21, tenantName: 'Harbour & Sons' },
      },
      'us-west-2': { cedarwest: { quorvaneUserId: 31, tenantName: 'Cedar West Contracting' } },
    })
  })

  test.each([
    ['without PKCE', {}],
    ['with a plain challenge', { code_challenge: VERIFIER, code_challenge_method: 'plain' }],
  ])('is refused %s', async (_, pkce) => {
    // The return address is in order here, so the refusal travels back to the app as a redirect
    // with `error` in its query.
    const back = await visitor.authorise(pkce)
    expect(new URL(back.headers.get('location')!).searchParams.get('error')).toBe('invalid_request')
  })

  test('is refused at a foreign return address', async () => {
    // An address that is not registered must not receive a redirect, not even with an error, so
    // the answer is a plain 400.
    const answer = await visitor.authorise({ ...PKCE, redirect_uri: 'https://elsewhere.example/' })
    expect(answer.status).toBe(400)
  })

  test('refuses a wrong password and another verifier', async () => {
    const page = await visitor.authorise(PKCE)
    const email = 'mia@example.com'
    const refused = await visitor.submit(page, { step: 'password', email, password: 'wrong' })
    expect([refused.status, await refused.text()]).toEqual([
      401,
      expect.stringContaining('Wrong e-mail or password'),
    ])

    // The same page is submitted again: a wrong password must leave the sign-in open. The code
    // that comes back is bound to the challenge of `VERIFIER`, so exchanging it with another
    // verifier gives 400.
    const back = await visitor.submit(page, { step: 'password', email, password: 'groundtally' })
    expect((await visitor.exchange(codeOf(back), 'w'.repeat(43))).status).toBe(400)
  })

  test('tells the app that the user cancelled', async () => {
    const back = await visitor.submit(await visitor.authorise(PKCE), { step: 'cancel' })
    expect(back.headers.get('location')).toContain('error=access_denied')
  })

  test('asks for the code once a second factor is set up', async () => {
    // The account pages recognise a person by the browser session, so a sign-in has to come before
    // the set-up.
    await visitor.signIn('theo@example.com')
    // `redirectTo=APP` is what makes the page offer the way back to the app once the factor is on.
    const address = `${platform.origin}/identity/account/two-factor/?error_code=MFA_REQUIREMENT_NOT_MET&redirectTo=APP`
    // A function, because set-up and sign-in each send their own code: it reads the newest mail
    // when called and must be called after the step that sends it.
    const lastCode = () => /\d{6}/.exec(platform.outbox.at(-1)!.body)![0]
    const setup = await visitor.open(address)
    await visitor.submit(setup, { step: 'start' })
    const done = await visitor.submit(setup, { step: 'confirm', code: lastCode() })
    expect(await done.text()).toContain('Back to the app')

    const page = await visitor.authorise(PKCE)
    const asks = await visitor.submit(page, {
      step: 'password',
      email: 'theo@example.com',
      password: 'groundtally',
    })
    expect(await asks.text()).toContain('Enter your code')
    // A wrong code is answered with 401 but leaves the step open, so the right one is still taken
    // next.
    expect((await visitor.submit(page, { step: 'code', code: 'none' })).status).toBe(401)
    const back = await visitor.submit(page, { step: 'code', code: lastCode() })
    const tokens = await (await visitor.exchange(codeOf(back), VERIFIER)).json()
    // The claim tells how this sign-in went, not how the account is set, so it takes a sign-in
    // that used the code to see it true.
    expect(decodeJwt(tokens.access_token).hasMFAEnabled).toBe(true)
  })

  test('with another company’s account names the way', async () => {
    const page = await visitor.authorise(PKCE)
    expect(await (await visitor.submit(page, { step: 'GOOGLE' })).text()).toContain('Choose an account')
    // The `loginType` posted with the person is what ends up in the token as `authenticationType`.
    const back = await visitor.submit(page, {
      step: 'person',
      loginType: 'GOOGLE',
      email: 'grace@example.com',
    })
    const tokens = await (await visitor.exchange(codeOf(back), VERIFIER)).json()
    expect(decodeJwt(tokens.access_token).authenticationType).toBe('GOOGLE')
  })
})

describe('refresh', () => {
  test('changes the token, and takes the old one again only for a moment', async () => {
    const first = await visitor.signIn('mia@example.com')
    const second = await (await visitor.refresh(first.refresh_token)).json()
    expect(second.refresh_token).not.toBe(first.refresh_token)
    // The first token has been used already, but `refreshGrace` is still running, so it is taken
    // once more.
    expect((await visitor.refresh(first.refresh_token)).status).toBe(200)

    // The provider's store gets the grace through a function, so a change here reaches the running
    // server.
    platform.lifetimes.refreshGrace = 0
    const late = await visitor.refresh(first.refresh_token)
    expect([late.status, await late.json()]).toMatchObject([400, { error: 'invalid_grant' }])
    // Someone seems to have stolen the token: the whole sign-in ends.
    expect((await visitor.refresh(second.refresh_token)).status).toBe(400)
  })

  test('brings the language that the user chose since', async () => {
    const tokens = await visitor.signIn('mia@example.com')
    const { sub } = decodeJwt(tokens.access_token)
    // Sends the same token whichever id is given, so the 401 for Sam's id shows that a valid token
    // changes only its own account.
    const change = (id: string | undefined) =>
      fetch(`${platform.origin}/identity/api/user/${id}`, {
        method: 'PATCH',
        headers: {
          Authorization: `Bearer ${tokens.access_token}`,
          'Content-Type': 'application/merge-patch+json',
        },
        body: JSON.stringify({ user: { preferredLanguages: ['es'] } }),
      })
    expect((await change(platform.people.accountOf('sam@example.com')!.id)).status).toBe(401)
    expect((await change(sub)).status).toBe(200)
    // The language is read from the account when a token is issued, so it takes a refresh to see
    // the change.
    const { access_token } = await (await visitor.refresh(tokens.refresh_token)).json()
    expect(decodeJwt(access_token).preferredLanguage).toBe('es')
  })

  test('a lost answer can be asked for again', async () => {
    const { refresh_token } = await visitor.signIn('mia@example.com')
    platform.fail({ path: '/oauth2/token', noAnswer: 'lost', times: 1 })
    // No new token reached the caller, so it can only come back with the old one, which must still
    // work.
    await expect(visitor.refresh(refresh_token)).rejects.toThrow()
    expect((await visitor.refresh(refresh_token)).status).toBe(200)
  })
})

test('logout with the own ID token asks nothing and ends the sign-in page’s memory', async () => {
  const { id_token } = await visitor.signIn('mia@example.com')
  // With the ID token as a hint the logout page submits itself, and `state` has to come back
  // unchanged on the return address.
  const query = new URLSearchParams({
    id_token_hint: id_token,
    post_logout_redirect_uri: visitor.callback,
    state: 's',
  })
  const back = await visitor.logOut(`${platform.origin}/identity/oauth2/logout?${query}`)
  expect(back.headers.get('location')).toBe(`${visitor.callback}?state=s`)
  expect(await visitor.isKnown()).toBe(false)
})
