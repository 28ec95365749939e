import { settings } from '#/util/settings'

/** The identity server: the local platform has one on the page's own origin. */
export const identityServerBaseUrl = (settings.VITE_IDENTITY_SERVER || `${location.origin}/identity`).replace(
  /\/+$/,
  '',
)

/** The app's public client at the identity server. */
export const oauthClientId = settings.VITE_OAUTH_CLIENT_ID ?? ''

/** Only for a server that refuses a public client. Whatever a build carries, everyone can read. */
export const oauthClientSecret = settings.VITE_OAUTH_CLIENT_SECRET ?? ''

/** Only for a server whose user API refuses the user's own access token. */
export const identityUserApiKey = settings.VITE_IDENTITY_USER_API_KEY ?? ''

export const supportRequestPageUrl = settings.VITE_SUPPORT_REQUEST_PAGE ?? ''
