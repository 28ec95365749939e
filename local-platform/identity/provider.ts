/*
 * Sets up the `oidc-provider` server for a single client without a secret and ties it to the
 * platform. The library handles the protocol, sends the browser to the sign-in pages for each
 * interaction, and asks the callbacks here for accounts, claims and pages. Access token lifetime
 * and refresh grace are read through functions, so a changed value reaches the running server.
 */
import { randomBytes } from 'node:crypto'
import type { KoaContextWithOIDC, Provider } from 'oidc-provider'
import { isAppOrigin } from '../http'
import type { People } from '../people'
import type { Platform } from '../platform'
import { html, raw, type Html } from './html'
import { Provider as OidcProvider } from './library'
import { page } from './pages'
import { IdentityStore } from './store'

/**
 * In seconds, as the library counts its lifetimes.
 */
const DAY = 24 * 60 * 60
const REGION_CODES = { aus: 'ap-southeast-2', us: 'us-west-2' }

/** The OpenID Connect server: PKCE only, refresh tokens that change with each use, access tokens that name the tenants. */
export function makeProvider(platform: Platform, clientId: string): Provider {
  // Issuer and signing key come from `AccessTokens`, so its `authenticate` accepts what is signed
  // here.
  const { accessTokens } = platform
  const { issuer } = accessTokens
  const store = new IdentityStore(() => platform.lifetimes.refreshGrace)
  const returnAddresses = [`${platform.appOrigin}/auth-callback.html`, 'quorvane-auth://login']
  const provider = new OidcProvider(issuer, {
    adapter: (model) => store.adapter(model),
    jwks: { keys: [accessTokens.signingKey] },
    clients: [
      {
        client_id: clientId,
        client_name: 'Groundtally',
        // Lets the phone's own scheme stand beside a web address.
        application_type: 'native',
        token_endpoint_auth_method: 'none',
        grant_types: ['authorization_code', 'refresh_token'],
        response_types: ['code'],
        redirect_uris: returnAddresses,
        post_logout_redirect_uris: returnAddresses,
      },
    ],
    responseTypes: ['code'],
    scopes: ['openid', 'offline_access'],
    cookies: {
      keys: [randomBytes(32).toString('base64url')],
      // Cookies are shared by all ports of this machine.
      names: { session: 'gt_id_session', interaction: 'gt_id_step', resume: 'gt_id_resume' },
    },
    routes: {
      authorization: '/oauth2/authorize',
      token: '/oauth2/token',
      end_session: '/oauth2/logout',
      userinfo: '/oauth2/userinfo',
      revocation: '/oauth2/revoke',
      jwks: '/.well-known/jwks.json',
    },
    interactions: { url: (_ctx, { uid }) => `${new URL(issuer).pathname}/sign-in/${uid}` },
    clientBasedCORS: (_ctx, origin) => isAppOrigin(origin),
    // The library would by default also ask for the `offline_access` scope; here the grant type is
    // enough.
    issueRefreshToken: async (_ctx, client) => client.grantTypeAllowed('refresh_token'),
    // Otherwise someone else's sign-in in the same browser ends this one.
    expiresWithSession: async () => false,
    rotateRefreshToken: true,
    ttl: {
      AccessToken: () => platform.lifetimes.accessToken,
      AuthorizationCode: 60,
      IdToken: 3600,
      Interaction: 3600,
      Session: 14 * DAY,
      Grant: 90 * DAY,
      RefreshToken: 30 * DAY,
    },
    features: {
      devInteractions: { enabled: false },
      revocation: {
        enabled: true,
        allowedPolicy: async (_ctx, client, token) => token.clientId === client.clientId,
      },
      rpInitiatedLogout: { enabled: true, logoutSource, postLogoutSuccessSource },
      // The road to access tokens that are readable, not opaque.
      resourceIndicators: {
        enabled: true,
        defaultResource: async () => `urn:uuid:${clientId}`,
        // The app asks for `openid`, and without this a token request that names no resource would
        // get an opaque token for the userinfo endpoint.
        useGrantedResource: async () => true,
        // The audience is the client id, not the `urn:uuid:` name of the resource. RS256 has to
        // match the key that `AccessTokens` made.
        getResourceServerInfo: async () => ({
          scope: '',
          audience: clientId,
          accessTokenFormat: 'jwt',
          accessTokenTTL: platform.lifetimes.accessToken,
          jwt: { sign: { alg: 'RS256' } },
        }),
      },
    },
    findAccount: async (_ctx, id) =>
      platform.people.account(id) && { accountId: id, claims: async () => ({ sub: id }) },
    // The first `amr` entry is the login type and the rest are factors: `['PASSWORD', 'mfa']`
    // gives `PASSWORD` and true, `['GOOGLE']` gives `GOOGLE` and false. A refresh takes them from
    // the refresh token, so they outlast the first access token, while language and tenants are
    // read anew from `people`.
    extraTokenClaims: async (ctx, token) => {
      const { AuthorizationCode: code, RefreshToken: refresh } = ctx.oidc.entities
      const [loginType = 'PASSWORD', ...factors] = (refresh ?? code)?.amr ?? []
      const accountId = 'accountId' in token ? token.accountId : undefined
      return {
        authenticationType: loginType,
        hasMFAEnabled: factors.includes('mfa'),
        preferredLanguage: platform.people.account(accountId ?? '')?.preferredLanguages[0],
        tenantUsers: tenantUsers(platform.people, accountId ?? ''),
      }
    },
    renderError: async (ctx, { error, error_description }) => {
      show(ctx, page('Sign-in failed', html`<p role="alert">${error_description ?? error}</p>`))
    },
  })
  provider.on('server_error', (_ctx, error) => console.error('identity server:', error))
  return provider
}

/** The tenants of an account by region code and tenant id. */
function tenantUsers(people: People, accountId: string) {
  // An account with tenants in two regions gets two entries, each made when its first tenant turns
  // up; one without users gets an empty object. `AccessTokens` reads the tenant ids back from the
  // second level of keys, so the nesting must stay.
  const byRegion: Record<string, Record<string, { quorvaneUserId: number; tenantName: string }>> = {}
  for (const { tenantId, userId } of people.usersOfAccount(accountId)) {
    const tenant = people.tenant(tenantId)!
    const region = (byRegion[REGION_CODES[tenant.region]] ??= {})
    region[tenantId] = { quorvaneUserId: userId, tenantName: tenant.name }
  }
  return byRegion
}

/** The app proves with its own ID token who asks, and nobody has to confirm; anyone else's link must be confirmed. */
async function logoutSource(ctx: KoaContextWithOIDC, form: string) {
  // The library's form carries no `logout` value, and only with one does the session end. The
  // button stands outside the form and belongs to it through its `form` attribute.
  if (!ctx.oidc.entities.IdTokenHint) {
    const button = html`<button form="op.logoutForm" name="logout" value="yes">Log out</button>`
    return show(ctx, page('Log out', html`${raw(form)}${button}`))
  }
  // The policy lets only the script with this nonce run. Sending the form still works, because
  // `default-src` does not cover form targets.
  const nonce = randomBytes(16).toString('base64')
  ctx.set('Content-Security-Policy', `default-src 'none'; script-src 'nonce-${nonce}'`)
  // `submit()` presses no button, so the confirmation has to be a field of the form.
  const confirmed = form.replace('</form>', '<input type="hidden" name="logout" value="yes"/></form>')
  show(
    ctx,
    html`${raw(confirmed)}
      <script nonce="${nonce}">
        document.forms[0].submit()
      </script>`,
  )
}

/**
 * Seen only when the logout request named no return address.
 */
async function postLogoutSuccessSource(ctx: KoaContextWithOIDC) {
  show(ctx, page('Logged out', html`<p>You are logged out.</p>`))
}

/**
 * Takes `Html` rather than a string, since the text goes out without further escaping.
 */
function show(ctx: KoaContextWithOIDC, content: Html) {
  ctx.type = 'html'
  ctx.body = content.text
}
