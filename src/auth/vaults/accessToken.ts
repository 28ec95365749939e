import { readJwtPayload } from '#/util/jwt'

interface TenantUserClaim {
  quorvaneUserId: number | string
}

/** What the app reads of the identity server's access token. */
export interface AccessTokenClaims {
  sub?: string
  /** Seconds since the epoch. */
  exp?: number
  authenticationType?: string
  hasMFAEnabled?: boolean
  preferredLanguage?: string
  /** By region, then by tenant id. */
  tenantUsers?: Record<string, Record<string, TenantUserClaim | undefined>>
}

/** The claims of an access token; signature and expiry are not checked here. */
export function decodeAccessToken(token: string): AccessTokenClaims {
  try {
    return readJwtPayload<AccessTokenClaims>(token)
  } catch (cause) {
    throw new Error('Unable to decode FusionAuth access token', { cause })
  }
}

/** The identity server's id of the user, if the login result tells it. */
export function getIdentityUserId(login: { userid?: string; accessToken?: string }): string | null {
  if (login.userid) return login.userid
  return (login.accessToken && decodeAccessToken(login.accessToken).sub) || null
}
