import { Refusal, type Call, type Service } from '../http'
import type { Tenant, TenantUser } from '../people'
import type { Platform } from '../platform'

interface Membership {
  tenant: Tenant
  user: TenantUser
}

/** "/auth" of the dashboard service: takes the identity server's tokens and gives a service token for one tenant. */
export function tenantService(platform: Platform): Service {
  return async (call) => {
    if (call.method !== 'GET') return undefined
    const memberships = await membershipsOf(platform, call)
    switch (call.path) {
      case '/tenants':
        return { body: memberships.map(describe) }
      case '/tenant-details':
        return { body: describe(wanted(call, memberships)) }
      case '/vend': {
        const { tenant, user } = wanted(call, memberships)
        if (!tenant.isActive || !user.isActive) throw new Refusal(403, `${tenant.name} is no longer active`)
        return { body: { userToken: await platform.issueToken(user) } }
      }
      default:
        return undefined
    }
  }
}

/** Where the person works in this region, as far as the token names it. */
async function membershipsOf(platform: Platform, call: Call): Promise<Membership[]> {
  const { account, tenantIds } = await platform.signedIn(call)
  return platform.people.usersOfAccount(account.id).flatMap((user) => {
    const tenant = platform.people.tenant(user.tenantId, call.region)
    return tenant && tenantIds.includes(tenant.id) ? { tenant, user } : []
  })
}

function wanted({ headers }: Call, memberships: Membership[]): Membership {
  const id = headers['x-quorvane-tenant-id'] ?? headers['x-quorvane-login-id']
  if (typeof id !== 'string') throw new Refusal(400, 'A tenant is expected')
  const found = memberships.find(({ tenant }) => tenant.id === id.trim().toLowerCase())
  if (!found) throw new Refusal(403, 'You are not authorised to access this tenant')
  return found
}

function describe({ tenant, user }: Membership) {
  return {
    // Older tenants have numbers for ids, and they go out as numbers.
    id: /^\d+$/.test(tenant.id) ? Number(tenant.id) : tenant.id,
    name: tenant.name,
    is_active: tenant.isActive,
    added_at: user.addedAt,
    mobile_mfa_required: tenant.mfaRequired,
    mobile_auth_type_enforced: tenant.loginTypeEnforced,
  }
}
