import { AppStore } from '#/state/stores/AppStore'
import { AuthorisationVault } from '#/auth/vaults/AuthorisationVault'

/** Where the user works, and where else they could; only the newer login path knows of other tenants. */
export function makeTenantData(isInAppReady: boolean) {
  const { user } = AppStore
  if (!isInAppReady)
    return {
      currentTenantId: user?.tenant_id,
      currentTenantName: user?.login_id ?? user?.tenant_id,
      authorisedTenants: [],
    }
  const currentTenantId = AuthorisationVault.getCurrentTenantId() ?? undefined
  const authorisedTenants = AuthorisationVault.getAllAuthorisationData().filter((each) => each.isTenantActive)
  const current = authorisedTenants.find(({ tenantId }) => tenantId === currentTenantId)
  return { currentTenantId, currentTenantName: current?.tenantName, authorisedTenants }
}
