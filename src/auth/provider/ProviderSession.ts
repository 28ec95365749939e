import { makeAutoObservable } from 'mobx'
import { PushNotificationService } from '#/data/push/PushNotificationService'
import { inThisSession, whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { applyLanguage } from '#/foundation/language/applyLanguage'
import type { Language } from '#/foundation/language/Language'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { authenticateSession, changeLanguagePreference } from '../authenticateSession'
import type { EndReason } from '../endSession'
import { readWorker } from '../getUserDetails'
import { readLanguagePreference } from '../identity/languagePreference'
import { signIn } from '../identity/signIn'
import { signOut } from '../identity/signOut'
import { logout } from '../legacy/legacySession'
import { isGivenUp, type AuthWindow } from '../OidcClient'
import { isRefusal, Refusal } from '../refusal'
import { validateJwt } from '../serviceToken'
import { AuthenticationVault, type AuthenticationData } from '../vaults/AuthenticationVault'
import { AuthorisationVault, type TenantAuthorisationData } from '../vaults/AuthorisationVault'
import { vendServiceToken } from '../tenant/vendServiceToken'
import { toAuthError, type AuthError } from './AuthError'
import { checkTenantSession, resolveTenantSession } from './tenantSession'
import { trackAuthError } from './trackAuthError'

/**
 * The sign-in at the identity server inside the older app shell: first the user's, then that of one tenant. Both lie in
 * the vaults, where the newer path finds them too.
 */
export class ProviderSession {
  authError: AuthError | null = null
  /** The one that stands on a sign-in here: whoever comes with a link or a password needs none. */
  private ownSession: number | undefined = undefined
  /** The user has just signed in: only then may another page take the app's place. */
  isAsked = false

  constructor() {
    makeAutoObservable<this, 'ownSession'>(this, { ownSession: false, isAsked: false }, { autoBind: true })
  }

  setAuthError(error: AuthError | null): void {
    this.authError = error
  }

  async oauthLogin(view?: AuthWindow): Promise<AuthenticationData | undefined> {
    try {
      const session = await signIn(view)
      this.ownSession = AppStore.session
      this.isAsked = true
      await applyLanguage(readLanguagePreference(session.accessToken))
      return session
    } catch (error) {
      if (isGivenUp(error)) return undefined
      console.error('Failed to handle oauth login with error:', error)
      this.setAuthError({ errorCode: 'INTERNAL_ERROR' })
      return undefined
    }
  }

  /** Opens the tenant of a Client ID; whoever doesn't get in is signed out. */
  async tenantLogin(
    loginId: string,
    session: AuthenticationData,
  ): Promise<TenantAuthorisationData | undefined> {
    const here = inThisSession()
    try {
      const tenant = await here(resolveTenantSession(session, { loginId }))
      this.check(session, tenant)
      const { region, tenantId } = tenant
      await here(vendServiceToken({ authenticationData: session, region, tenantId }))
      void PushNotificationService.updatePushNotificationDevice()
      await here(this.keepTenant(tenant))
      await here(AppStore.setRegion(region))
      await here(storageService.setItem('client_id', loginId))
      return tenant
    } catch (error) {
      here()
      console.error('Failed to handle tenant login with error:', error)
      this.setAuthError(toAuthError(error))
      return this.oauthLogout().then(() => undefined)
    }
  }

  oauthLogout(): Promise<void> {
    return signOut()
  }

  tenantLogout(reason: EndReason = 'user'): Promise<void> {
    return logout(reason)
  }

  updateOauthLanguagePreference(language: Language): Promise<void> {
    return changeLanguagePreference(language)
  }

  /** Takes up what is stored when the app starts. */
  async restore(): Promise<void> {
    const view = 'Reauthorise Tenant User Session'
    await AuthenticationVault.initialise()
    await AuthorisationVault.initialise()
    const isSignedIn = !!AuthenticationVault.getAuthenticationData()
    if (isSignedIn) this.ownSession = AppStore.session
    // Nobody has signed in yet, whoever did has logged out, or it was done without the identity server.
    if (!isSignedIn && (!AppStore.isLoggedIn || AppStore.user?.isByLink)) return
    if (!isSignedIn)
      return this.end(
        'INTERNAL_ERROR',
        view,
        'Error Restore Oauth Session',
        'No restored Oauth session data.',
      )
    if (!AuthorisationVault.getCurrentAuthorisationData())
      return this.end(
        'INTERNAL_ERROR',
        view,
        'Error Restore Tenant User Session',
        'No restored Tenant session data.',
      )
    await this.revalidateSession(view)
  }

  /** Back in the foreground. */
  async recheck(): Promise<void> {
    if (this.ownSession !== AppStore.session) return
    const view = 'App State Change'
    const hasOauth = AuthenticationVault.getAuthenticationData()
    const hasTenant = AuthorisationVault.getCurrentAuthorisationData()
    if (hasOauth && hasTenant) return this.revalidateSession(view)
    const [code, action, error] = hasTenant
      ? ([
          'SWITCH_NEW_AUTH',
          'Error Restoring Oauth Session',
          'Has restored Tenant session data but no Oauth session data.',
        ] as const)
      : hasOauth
        ? ([
            'SWITCH_NEW_AUTH',
            'Error Restoring Tenant Session',
            'Has restored Oauth session data but no Tenant session data.',
          ] as const)
        : ([
            'INTERNAL_ERROR',
            'Error Restoring Oauth Session and Tenant Session',
            'No restored Oauth and Tenant session data.',
          ] as const)
    await this.end(code, view, action, error)
  }

  /** Only a refusal ends the session: what can't be asked now is asked next time. */
  private revalidateSession(view: string): Promise<void> {
    return whileSessionLasts(async (here) => {
      if (OfflineStore.isOffline) return
      try {
        const { authenticationData } = await here(authenticateSession())
        const stored = AuthorisationVault.getCurrentAuthorisationData()!
        const tenant = await here(
          resolveTenantSession(authenticationData, stored).catch((error: unknown) => {
            if (isRefusal(error)) throw error
            return stored
          }),
        )
        this.check(authenticationData, tenant)
        await here(validateJwt())
        const worker = await here(readWorker(tenant.userId))
        if (!worker?.isActive) throw new Refusal('Worker is no longer active.')
        await here(this.keepTenant(tenant))
      } catch (error) {
        // Whoever is signed in by now has nothing to do with it.
        here()
        if (!isRefusal(error)) return console.warn('[GT]: The session could not be checked:', error)
        this.setAuthError(toAuthError(error))
        trackAuthError(view, 'Error Validate User Session', error)
        void this.endBoth('refused')
      }
    })
  }

  /** A missing second factor lets the user in, to set one up there. */
  private check(session: AuthenticationData, tenant: TenantAuthorisationData): void {
    try {
      checkTenantSession(session, tenant)
    } catch (error) {
      const authError = toAuthError(error)
      if (authError.errorCode !== 'MFA_NOT_MET') throw error
      this.setAuthError(authError)
    }
  }

  private async keepTenant(tenant: TenantAuthorisationData): Promise<void> {
    await AuthorisationVault.storeTenantAuthorisationData([tenant])
    await AuthorisationVault.storeCurrentTenantId(tenant.tenantId)
  }

  private async end(errorCode: AuthError['errorCode'], view: string, action: string, error: string) {
    this.setAuthError({ errorCode })
    trackAuthError(view, action, error)
    await this.endBoth('refused')
  }

  endBoth(reason: EndReason): Promise<void> {
    return signOut(() => logout(reason))
  }
}
