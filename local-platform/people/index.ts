import type { Region } from '../http'
import { makeAccounts, makeTenants, makeTenantUsers } from './demo'
import { loginFlags } from './settings'
import type { Account, Tenant, TenantUser } from './types'

export * from './types'

/** Who exists, where they work and what their tenants allow: the ground under all services. */
export class People {
  readonly accounts: Account[] = makeAccounts()
  readonly tenants: Tenant[] = makeTenants()
  /** Flags that hold before any tenant is known; a tenant's own win over them. */
  readonly flags: Record<string, boolean> = { ...loginFlags }
  readonly users: TenantUser[] = makeTenantUsers(this.accounts, this.tenants)

  /** Ids are compared as texts, names of tenants whatever their case. */
  tenant(id: string | number, region?: Region): Tenant | undefined {
    const wanted = String(id).trim().toLowerCase()
    return this.tenants.find((tenant) => tenant.id === wanted && (!region || tenant.region === region))
  }

  account(id: string): Account | undefined {
    return this.accounts.find((account) => account.id === id)
  }

  accountOf(email: string): Account | undefined {
    const wanted = email.trim().toLowerCase()
    return this.accounts.find((account) => account.email === wanted)
  }

  user(tenantId: string, userId: number): TenantUser | undefined {
    return this.users.find((user) => user.tenantId === tenantId && user.userId === userId)
  }

  userNamed(tenantId: string, username: string): TenantUser | undefined {
    const wanted = username.trim().toLowerCase()
    return this.users.find((user) => user.tenantId === tenantId && user.username === wanted)
  }

  usersOfTenant(tenantId: string): TenantUser[] {
    return this.users.filter((user) => user.tenantId === tenantId)
  }

  usersOfAccount(accountId: string): TenantUser[] {
    return this.users.filter((user) => user.accountId === accountId)
  }
}
