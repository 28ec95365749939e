import type { Region } from '#/data/endpoints/endpoints'
import { decodeAccessToken } from '../vaults/accessToken'

/** One tenant that the sign-in lets the user into. */
export interface TenantUser {
  tenantId: string
  region?: Region
  /** The user's id inside that tenant. */
  userId: number | string
}

/** The identity server's region codes. */
const identityRegions: Record<string, Region> = { 'ap-southeast-2': 'aus', 'us-west-2': 'us' }

/** An empty list when the token names no tenant of a known region. */
export function readTenantUsers(accessToken: string): TenantUser[] {
  try {
    const claim = decodeAccessToken(accessToken).tenantUsers
    if (!claim || !Object.keys(identityRegions).some((code) => claim[code]))
      throw new Error('No known region')
    return Object.entries(claim).flatMap(([code, tenants]) =>
      Object.entries(tenants ?? {}).flatMap(([tenantId, user]) =>
        user ? [{ tenantId, region: identityRegions[code], userId: user.quorvaneUserId }] : [],
      ),
    )
  } catch {
    console.error('FA Token is missing tenantUsers field for region')
    return []
  }
}
