import { isNative } from '#/device/platform'
import { identityServerBaseUrl, oauthClientId, oauthClientSecret } from './identitySettings'
import { OidcClient } from '../OidcClient'
import { openHiddenFrame, openPopup } from './popupWindow'
import { openSystemBrowser, SIGN_IN_REDIRECT } from './systemBrowser'

const redirectUri = isNative() ? SIGN_IN_REDIRECT : new URL('auth-callback.html', location.href).href

/** The one way to the identity server's sign-in, for every login path. */
export const identityClient = new OidcClient(
  {
    issuer: identityServerBaseUrl,
    clientId: oauthClientId,
    clientSecret: oauthClientSecret,
    scope: 'openid offline_access',
    redirectUri,
    logoutUrl: redirectUri,
  },
  isNative()
    ? { openLogin: openSystemBrowser, openLogout: openSystemBrowser }
    : { openLogin: openPopup, openLogout: openHiddenFrame },
)
