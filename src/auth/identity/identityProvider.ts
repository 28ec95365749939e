import { isNative } from '#/device/platform'
import { identityServerBaseUrl, oauthClientId, oauthClientSecret } from './identitySettings'
import { OidcClient, type OidcOptions } from '../OidcClient'
import { openHiddenFrame, openPopup } from './popupWindow'
import { openSystemBrowser, SIGN_IN_REDIRECT } from './systemBrowser'

const redirectUri = isNative() ? SIGN_IN_REDIRECT : new URL('auth-callback.html', location.href).href

const identityProviderOptions: OidcOptions = {
  issuer: identityServerBaseUrl,
  clientId: oauthClientId,
  clientSecret: oauthClientSecret,
  scope: 'openid offline_access',
  redirectUri,
  logoutUrl: redirectUri,
}

/** The one way to the identity server's sign-in, for every login path. */
export const identityProvider = new OidcClient(
  identityProviderOptions,
  isNative()
    ? { openLogin: openSystemBrowser, openLogout: openSystemBrowser }
    : { openLogin: openPopup, openLogout: openHiddenFrame },
)
