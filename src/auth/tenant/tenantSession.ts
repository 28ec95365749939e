import { authorisationError } from '../authorisationError'
import type { EndReason } from '../endSession'
import { getUserDetails } from '../getUserDetails'
import { startSession } from '../startSession'
import { tearDownSession } from '../tearDown'
import { leftBy } from '#/offline/storageKeys'
import { AuthorisationVault } from '../vaults/AuthorisationVault'

export async function initialiseTenantSession(): Promise<void> {
  const tenant = AuthorisationVault.getCurrentAuthorisationData()
  if (!tenant) {
    console.error('No authorisationData found when initialising tenant session')
    throw authorisationError('internalServerError')
  }
  const { tenantId, tenantAddedAt, userId, region } = tenant
  await startSession({
    tenantId,
    userId,
    region,
    tenantAddedAt,
    loadUser: () => getUserDetails({ loginId: null, tenantId, tenantAddedAt, userDbId: userId }),
  })
}

export const clearTenantSession = (reason: EndReason) => tearDownSession(reason, leftBy.logout)
