/*
 * Finds the tenant that a user wants and checks whether their sign-in will do for it. The access
 * token names the user's tenants with their regions; the regions are asked side by side, and the
 * answer is joined with the user's id from the token.
 */
import type { Region } from '#/data/endpoints/endpoints'
import { authorisationError } from '../authorisationError'
import { checkLoginRequirements } from '../tenant/loginRequirements'
import { askTenantEndpoint, toTenantDetails, type TenantAnswer } from '../tenant/tenantDetails'
import { readTenantUsers, type TenantUser } from '../tenant/tenantUsers'
import type { AuthenticationData } from '../vaults/AuthenticationVault'
import type { TenantAuthorisationData } from '../vaults/AuthorisationVault'

interface Wanted {
  tenantId?: string
  /** The Client ID that people type. */
  loginId?: string
}

/** The tenant as the service of a region describes it, joined with the user's id in it. Fails when it can't. */
async function fetchTenantSession(
  { accessToken }: AuthenticationData,
  region: Region,
  users: TenantUser[],
  { tenantId, loginId }: Wanted,
): Promise<TenantAuthorisationData> {
  const answer = await askTenantEndpoint<TenantAnswer>(region, '/auth/tenant-details', accessToken, {
    ...(tenantId && { 'X-QUORVANE-TENANT-ID': tenantId }),
    ...(loginId && { 'X-QUORVANE-LOGIN-ID': loginId }),
  })
  const details = toTenantDetails(answer)
  const user = users.find((each) => each.region === region && each.tenantId === details.tenantId)
  if (!user) throw authorisationError('userHasNoAccess', { tenantName: details.tenantName })
  return { ...details, region, userId: user.userId }
}

/** Only the tenant itself knows its region: all regions of the sign-in are asked. */
export async function resolveTenantSession(
  data: AuthenticationData,
  wanted: Wanted,
): Promise<TenantAuthorisationData> {
  // With a Client ID alone the tenant isn't known yet, so all the user's tenants stay in.
  const users = readTenantUsers(data.accessToken).filter(
    (user) => !wanted.tenantId || user.tenantId === wanted.tenantId,
  )
  // Entries without a region drop out, and two tenants in one region cost one request.
  const regions = [...new Set(users.flatMap(({ region }) => region ?? []))]
  if (!regions.length) throw authorisationError('userHasNoAccessToAnyTenant')
  try {
    // The first success wins: if one region fails and another knows the tenant, the failure is
    // never seen.
    return await Promise.any(regions.map((region) => fetchTenantSession(data, region, users, wanted)))
  } catch (error) {
    // The errors keep the order of the regions, so this is the first region's, not the earliest.
    throw (error as AggregateError).errors[0]
  }
}

/**
 * An inactive tenant is refused first: a missing second factor is let through by ProviderSession,
 * and must not hide it.
 */
export function checkTenantSession(data: AuthenticationData, tenant: TenantAuthorisationData): void {
  if (!tenant.isTenantActive) throw authorisationError('tenantInactive', { tenantName: tenant.tenantName })
  checkLoginRequirements(data, tenant)
}
