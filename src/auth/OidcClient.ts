import * as oauth from 'oauth4webapi'
import { askServer } from '#/device/askServer'
import { inThisSession } from '#/state/session'
import { endsSoon } from '#/util/endsSoon'
import { learnServerTime, serverNow } from '#/util/serverTime'
import { withSignInLock } from './identity/signInRecord'
import { AuthenticationVault, type AuthenticationData, type LoginResult } from './vaults/AuthenticationVault'

export interface OidcOptions {
  /** The identity server's base address. */
  issuer: string
  clientId: string
  clientSecret?: string
  scope: string
  redirectUri: string
  logoutUrl: string
}

/** Where the identity server's pages are shown: a pop-up in a browser, the system browser on a phone. */
export interface AuthWindow {
  /** Shows the address and resolves with the one it came back with, which carries the same `state`. */
  go(url: URL, state: string): Promise<URL>
  close(): void
}

export interface OidcWindows {
  openLogin(): AuthWindow
  openLogout(): AuthWindow
}

export type OidcFailure = 'blocked' | 'closed' | 'denied' | 'unreachable' | 'faulty' | 'refused'

/** Only `refused` says that a session is over: everything else may go better next time. */
export class OidcError extends Error {
  constructor(
    readonly code: OidcFailure,
    cause?: unknown,
  ) {
    // Its words alone: the error of a bad answer carries the answer, tokens and all, into the log.
    super(code, { cause: cause && String(cause) })
  }
}

const TIME_LIMIT = 15_000
/** For all of a logout: the device has forgotten the user by then, who waits for the login page. */
const LOGOUT_TIME_LIMIT = 4000
const LOOPBACK = /^http:\/\/(127\.0\.0\.1|localhost)(:|\/|$)/

function failure(error: unknown): OidcError {
  if (error instanceof OidcError) return error
  if (error instanceof oauth.AuthorizationResponseError)
    return new OidcError(error.error === 'access_denied' ? 'denied' : 'refused', error)
  if (error instanceof oauth.ResponseBodyError && error.status < 500 && error.status !== 429)
    return new OidcError('refused', error)
  // Else a server in trouble, a proxy's page in place of an answer, or one that is set up for another address.
  return new OidcError(isLostConnection(error) ? 'unreachable' : 'faulty', error)
}

/** Also halfway through an answer. */
const isLostConnection = (error: unknown): boolean =>
  error instanceof TypeError ||
  (error instanceof DOMException && error.name === 'TimeoutError') ||
  (error instanceof oauth.OperationProcessingError && isLostConnection(error.cause))

/** Whoever has changed their mind about the sign-in needs no explanation. */
export const isGivenUp = (error: unknown) =>
  error instanceof OidcError && (error.code === 'closed' || error.code === 'denied')

async function withOidcError<T>(work: Promise<T>): Promise<T> {
  try {
    return await work
  } catch (error) {
    throw failure(error)
  }
}

export class OidcClient {
  constructor(
    private readonly options: OidcOptions,
    private readonly windows: OidcWindows,
  ) {}

  /** Call it in the user's tap: later the browser blocks the window. */
  openWindow(): AuthWindow {
    return this.windows.openLogin()
  }

  /** The identity server's own page asks who it is, in this window or, in the user's tap, in a new one. */
  login(view?: AuthWindow): Promise<LoginResult> {
    return withOidcError(this.runLogin(view))
  }

  /** Fresh tokens for a stored sign-in, written to the device before anyone else may refresh. */
  refresh(session: LoginResult): Promise<AuthenticationData> {
    return withOidcError(withSignInLock(() => this.runRefresh(session)))
  }

  logout(session: LoginResult): Promise<void> {
    return withOidcError(this.runLogout(session))
  }

  private async runLogin(view = this.openWindow()): Promise<LoginResult> {
    const { scope, redirectUri } = this.options
    try {
      const server = await this.discover()
      const verifier = oauth.generateRandomCodeVerifier()
      const state = oauth.generateRandomState()
      const nonce = oauth.generateRandomNonce()
      const url = withQuery(server.authorization_endpoint, {
        client_id: this.options.clientId,
        response_type: 'code',
        scope,
        redirect_uri: redirectUri,
        state,
        nonce,
        prompt: 'login',
        code_challenge: await oauth.calculatePKCECodeChallenge(verifier),
        code_challenge_method: 'S256',
      })
      const answer = oauth.validateAuthResponse(server, this.client, await view.go(url, state), state)
      const tokens = await oauth.authorizationCodeGrantRequest(
        server,
        this.client,
        this.clientAuth,
        answer,
        redirectUri,
        verifier,
        this.http(),
      )
      await learnTimeFrom(tokens)
      return toSession(
        await oauth.processAuthorizationCodeResponse(server, this.client, tokens, {
          expectedNonce: nonce,
          requireIdToken: true,
        }),
      )
    } finally {
      view.close()
    }
  }

  /** A refresh token works once. Whoever waited for the lock, in this tab or another, takes the newer sign-in. */
  private async runRefresh(session: LoginResult): Promise<AuthenticationData> {
    const here = inThisSession()
    const stored = await here(AuthenticationVault.restoreAuthenticationData())
    if (!stored?.refreshToken) throw new OidcError('refused')
    if (stored.refreshToken !== session.refreshToken) return stored
    const server = await here(this.discover())
    const answer = await here(
      oauth.refreshTokenGrantRequest(server, this.client, this.clientAuth, stored.refreshToken, this.http()),
    )
    await here(learnTimeFrom(answer))
    const fresh = {
      ...stored,
      ...toSession(await here(oauth.processRefreshTokenResponse(server, this.client, answer))),
    }
    // Whoever has logged out in another tab meanwhile stays so.
    const still = await here(AuthenticationVault.restoreAuthenticationData())
    if (still?.refreshToken !== stored.refreshToken) throw new OidcError('refused')
    await here(AuthenticationVault.storeAuthenticationData(fresh))
    return fresh
  }

  /** Takes the tokens back and ends the server's own browser session: neither waits for the other to go well. */
  private async runLogout({ refreshToken, idToken }: LoginResult): Promise<void> {
    const limit = AbortSignal.timeout(LOGOUT_TIME_LIMIT)
    const http = { ...this.http(), signal: () => limit }
    const server = await this.discover(http).catch((error: unknown) => {
      if (!(error instanceof oauth.OperationProcessingError)) throw error
      return { issuer: this.options.issuer }
    })
    const revoke = async () =>
      refreshToken &&
      oauth.processRevocationResponse(
        await oauth.revocationRequest(server, this.client, this.clientAuth, refreshToken, http),
      )
    const [revoked] = await Promise.allSettled([revoke(), this.endBrowserSession(server, idToken)])
    if (revoked.status === 'rejected') throw revoked.reason
  }

  private async endBrowserSession(server: oauth.AuthorizationServer, idToken?: string): Promise<void> {
    const view = this.windows.openLogout()
    const state = oauth.generateRandomState()
    const url = withQuery(server.end_session_endpoint ?? `${this.options.issuer}/oauth2/logout`, {
      client_id: this.options.clientId,
      post_logout_redirect_uri: this.options.logoutUrl,
      state,
      ...(idToken && { id_token_hint: idToken }),
    })
    // Where the browser keeps the server's cookies from the page, the next login asks all the same.
    const ended = view
      .go(url, state)
      .catch(() => undefined)
      .finally(() => view.close())
    await endsSoon(ended, LOGOUT_TIME_LIMIT)
  }

  /** Asked anew each time: a window sent to a server that is down would hang on the browser's error page. */
  private async discover(http = this.http()): Promise<oauth.AuthorizationServer> {
    const issuer = new URL(this.options.issuer)
    return oauth.processDiscoveryResponse(issuer, await oauth.discoveryRequest(issuer, http))
  }

  private http() {
    return {
      [oauth.customFetch]: askServer,
      [oauth.allowInsecureRequests]: LOOPBACK.test(this.options.issuer),
      signal: () => AbortSignal.timeout(TIME_LIMIT),
    }
  }

  private get client(): oauth.Client {
    const clockSkew = Math.round((serverNow() - Date.now()) / 1000)
    return { client_id: this.options.clientId, [oauth.clockSkew]: clockSkew }
  }

  private get clientAuth() {
    const { clientSecret } = this.options
    return clientSecret ? oauth.ClientSecretPost(clientSecret) : oauth.None()
  }
}

async function learnTimeFrom(answer: Response): Promise<void> {
  const { id_token } = (await answer.clone().json()) as { id_token?: string }
  if (id_token) learnServerTime(id_token)
}

function withQuery(endpoint: string | undefined, query: Record<string, string>): URL {
  if (!endpoint) throw new Error('The identity server names no address for this')
  const url = new URL(endpoint)
  url.search = new URLSearchParams(query).toString()
  return url
}

function toSession(tokens: oauth.TokenEndpointResponse): LoginResult {
  return {
    accessToken: tokens.access_token,
    ...(tokens.refresh_token && { refreshToken: tokens.refresh_token }),
    ...(tokens.id_token && {
      idToken: tokens.id_token,
      userid: oauth.getValidatedIdTokenClaims(tokens)?.sub,
    }),
  }
}
