import { RouteStore } from '#/state/navigation/RouteStore'
import { inThisSession } from '#/state/session'
import { noteMfaMethods } from '#/auth/authenticateSession'
import { readLanguagePreference } from '#/auth/identity/languagePreference'
import { signIn } from '#/auth/identity/signIn'
import { signOut } from '#/auth/identity/signOut'
import { guarded } from '#/auth/sessionParts'
import { joinTenantAuthorisationData } from '#/auth/tenant/resolveTenant'
import { clearTenantSession } from '#/auth/tenant/tenantSession'
import { readTenantUsers } from '#/auth/tenant/tenantUsers'
import { AuthenticationVault } from '#/auth/vaults/AuthenticationVault'
import { AuthorisationVault } from '#/auth/vaults/AuthorisationVault'
import { applyLanguage } from '#/foundation/language/applyLanguage'

/** Restores the stored sign-in. */
export async function initialise(): Promise<void> {
  await AuthenticationVault.initialise()
}

export async function login(): Promise<void> {
  const data = await signIn()
  void noteMfaMethods(data)
  await guarded('look at the former tenants', () => forgetTenantsOfOthers(data.accessToken))
}

/** Whoever signed in here before may have worked where this user has never been, and is another user where both work. */
async function forgetTenantsOfOthers(accessToken: string): Promise<void> {
  const here = inThisSession()
  await here(AuthorisationVault.initialise())
  const users = readTenantUsers(accessToken)
  const own = joinTenantAuthorisationData(users, AuthorisationVault.getAllAuthorisationData())
  await here(AuthorisationVault.storeTenantAuthorisationData(own))
  const current = AuthorisationVault.getCurrentTenantId()
  if (!users.some(({ tenantId }) => tenantId === current))
    await here(AuthorisationVault.forgetCurrentTenant())
}

export async function prepareUserSession(): Promise<void> {
  const { accessToken, languagePreferenceChanged } = AuthenticationVault.getAuthenticationData() ?? {}
  // The sign-in could not be renewed since the user chose: the device knows better.
  if (languagePreferenceChanged) return
  try {
    await applyLanguage(readLanguagePreference(accessToken))
  } catch (error) {
    console.error('[GT]: Unable to apply the language of the user:', error)
    throw error
  }
}

export async function logout(): Promise<void> {
  // Also that of an earlier run, which nobody has taken up.
  await signOut(() => clearTenantSession('refused'))
  RouteStore.popToRoot('/')
}
