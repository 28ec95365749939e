import { inThisSession, SessionOver } from '#/state/session'
import { AppStore, takeUp } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { endsSoon } from '#/util/endsSoon'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { authorisationError } from '../authorisationError'
import { checkLoginRequirements } from './loginRequirements'
import { SilentServer, Refusal } from '../refusal'
import { expectToken, installServiceToken } from '../serviceToken'
import { guarded } from '../sessionParts'
import { resolveTenantAuthorisation } from './resolveTenant'
import { AnsweredError } from './tenantDetails'
import { readTenantUsers } from './tenantUsers'
import { AuthenticationVault } from '../vaults/AuthenticationVault'
import { AuthorisationVault, type TenantAuthorisationData } from '../vaults/AuthorisationVault'
import { vendServiceToken } from './vendServiceToken'

/** Makes sure that the user may work in the current tenant, and installs the service token for it. */
export async function authorise(): Promise<void> {
  if (!OfflineStore.isConnectedToInternet) return authoriseOffline()
  const here = inThisSession()
  const online = authoriseOnline()
  expectToken(online)
  // What the servers say later counts at the next check.
  if (!(await here(endsSoon(online))) && (await here(takesUpLastSession()))) return
  await here(online)
}

const takesUpLastSession = () =>
  authoriseOffline().then(
    () => true,
    () => false,
  )

async function authoriseOnline(): Promise<void> {
  const here = inThisSession()
  const authenticationData = AuthenticationVault.getAuthenticationData()
  if (!authenticationData) throw authorisationError('internalServerError')
  const tenant = await here(resolveTenantAuthorisation(authenticationData))
  const { tenantId, region } = tenant
  // Both are in force already: on a full device the work goes on, and only the next start has to ask again.
  await here(guarded('store the tenant', () => AuthorisationVault.storeCurrentTenantId(tenantId)))
  checkLoginRequirements(authenticationData, tenant)
  await here(guarded('store the region', () => AppStore.setRegion(region)))
  try {
    await here(vendServiceToken({ authenticationData, region, tenantId }))
  } catch (error) {
    if (error instanceof SessionOver) throw error
    console.error('Failed to refresh and validate tenant user session with error:', error)
    throw authorisationError('internalServerError', {}, kindOf(error))
  }
}

function kindOf(error: unknown) {
  if (!(error instanceof AnsweredError)) return SilentServer
  return [401, 403].includes(error.status) ? Refusal : Error
}

/** Takes up the last session of this device, when it belongs to the user who is signed in. */
export async function authoriseOffline(): Promise<void> {
  const here = inThisSession()
  const tenant = AuthorisationVault.getCurrentAuthorisationData()
  const [jwt, user] = await here(Promise.all([storageService.getItem('jwt'), storageService.getItem('user')]))
  if (!tenant) console.error('No tenantUserData data found when authorising offline')
  else if (!jwt) console.error('No stored sls auth jwt found when authorising offline')
  else if (isSignedIn(tenant) && isUserOf(tenant, user as SessionUser | null)) {
    try {
      return takeUp(() => {
        AppStore.region = tenant.region
        installServiceToken(jwt)
      })
    } catch (error) {
      console.error('The stored sls auth jwt can’t be used when authorising offline:', error)
    }
  }
  throw authorisationError('offline')
}

/** Whoever worked here last may be somebody else. */
function isSignedIn({ tenantId, userId }: TenantAuthorisationData): boolean {
  const signIn = AuthenticationVault.getAuthenticationData()
  return readTenantUsers(signIn?.accessToken ?? '').some(
    (user) => user.tenantId === String(tenantId) && String(user.userId) === String(userId),
  )
}

const isUserOf = (tenant: TenantAuthorisationData, user: SessionUser | null) =>
  !!user?.user_id &&
  String(user.user_id) === String(tenant.userId) &&
  String(user.tenant_id) === String(tenant.tenantId)
