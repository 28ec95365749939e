import { inThisSession } from '#/state/session'
import { authorisationError } from '../authorisationError'
import type { EndReason } from '../endSession'
import { getUserDetails } from '../getUserDetails'
import { signOut } from '../identity/signOut'
import { guarded } from '../sessionParts'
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

/** A logout ends the sign-in too: whoever closes the app now is out. */
export function clearTenantSession(reason: EndReason): Promise<void> {
  const clear = () => tearDownSession(reason, leftBy.logout)
  return reason === 'user' ? signOut(clear) : clear()
}

/** Only once the session is over is the other tenant the current one: what still runs would take it up. */
export async function changeTenant(tenantId: string): Promise<void> {
  const cleared = clearTenantSession('otherTenant')
  const here = inThisSession()
  await here(cleared)
  await here(guarded('store the tenant', () => AuthorisationVault.storeCurrentTenantId(tenantId)))
}
