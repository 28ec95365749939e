import type { StorageKey, StoredValue } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'

/** One tenant that the user may work in. */
export interface TenantAuthorisationData {
  tenantId: string
  tenantName: string
  /** "aus" or "us". */
  region: string
  /** The user's id inside the tenant, as the token's claim gives it: number or text. */
  userId: number | string
  isTenantActive: boolean
  tenantAddedAt?: string | number | null
  mfaRequired: boolean
  /** The login type that the tenant requires; empty when any will do. */
  authTypeEnforced?: string | null
}

type TenantDetails = Record<string, TenantAuthorisationData>

const TENANTS = 'authorisationDataByTenantId'
const CURRENT = 'currentTenantId'

/** A plain object lists whole-number ids first, in rising order: the order in which tenants are shown. */
const byId = (tenants: readonly TenantAuthorisationData[]): TenantDetails =>
  Object.fromEntries(tenants.map((tenant) => [tenant.tenantId, tenant]))

export class AuthorisationVaultClass {
  private currentTenantId: string | null = null
  private tenantDetailsByTenantId: TenantDetails = {}

  initialise(): Promise<void> {
    return this.restoreAuthorisationData()
  }

  async storeTenantAuthorisationData(tenants: readonly TenantAuthorisationData[]): Promise<void> {
    this.tenantDetailsByTenantId = byId(tenants)
    await this.setValue({ key: TENANTS, value: this.tenantDetailsByTenantId })
  }

  async storeCurrentTenantId(tenantId: string): Promise<void> {
    this.currentTenantId = tenantId
    await this.setValue({ key: CURRENT, value: tenantId })
  }

  async forgetCurrentTenant(): Promise<void> {
    this.currentTenantId = null
    await this.setValue({ key: CURRENT, value: null })
  }

  async restoreAuthorisationData(): Promise<void> {
    this.tenantDetailsByTenantId = ((await this.getValue(TENANTS)) ?? {}) as TenantDetails
    this.currentTenantId = await this.getValue(CURRENT)
  }

  getAllAuthorisationData(): TenantAuthorisationData[] {
    return Object.values(this.tenantDetailsByTenantId)
  }

  getCurrentTenantId(): string | null {
    return this.currentTenantId
  }

  getCurrentAuthorisationData(): TenantAuthorisationData | null {
    return this.currentTenantId === null ? null : this.getAuthorisationData(this.currentTenantId)
  }

  getAuthorisationData(tenantId: string): TenantAuthorisationData | null {
    return Object.hasOwn(this.tenantDetailsByTenantId, tenantId)
      ? (this.tenantDetailsByTenantId[tenantId] ?? null)
      : null
  }

  setValue({ key, value }: { key: StorageKey; value: unknown }): Promise<void> {
    return storageService.setItem(key, value)
  }

  getValue<Key extends StorageKey>(key: Key): Promise<StoredValue<Key> | null> {
    return storageService.getItem(key)
  }
}

export const AuthorisationVault = new AuthorisationVaultClass()
