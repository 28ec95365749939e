/*
 * Takes a Client ID and lets the flags of that tenant decide how the sign-in goes on. next loads
 * the flags and then leaves for the newer path, pushes the password form or runs signIn. signIn
 * asks the provider and then the tenant, and starts the session when both have given a result.
 * When the flags are slow, a window is opened for the provider while the tap still allows it,
 * handed to signIn and closed at the end.
 */
import { IonButton, IonContent, IonFooter, IonHeader, IonSpinner, IonToolbar } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { FeatureFlags, setFlagTargetingProperties } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { AppLogo } from '#/components/kit/AppLogo'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { storageService } from '#/offline/storageService'
import { endsSoon } from '#/util/endsSoon'
import { getUserDetails } from '../getUserDetails'
import { identityProvider } from '../identity/identityProvider'
import { watchForeground } from '../legacy/foreground'
import { authMachineEnabled } from '../loginPaths'
import type { AuthWindow } from '../OidcClient'
import { useOtherTabsSignIn } from '../otherTabs'
import { useAuth } from '../provider/AuthProvider'
import { startSession } from '../startSession'
import { AuthErrorBanner } from './AuthErrorBanner'
import { LoginIdField } from './LoginFields'
import './loginScreens.css'

/** So many milliseconds after a tap every browser still lets a window open. */
const TAP_COUNTS = 500

/** Asks for the company first, since the company decides how its people sign in. */
export const TenantLoginScreen = observer(function TenantLoginScreen() {
  const { authError, oauthLogin, tenantLogin, setAuthError, takeNewerPath } = useAuth()
  const { offline } = useOffline()
  // Undefined means that nothing was typed yet, while an empty string is a field the user has
  // emptied. The ?? below keeps the two apart, so a stored ID that comes late does not refill the
  // field.
  const [typed, setClientId] = useState<string>()
  const [remembered, setRemembered] = useState('')
  const clientId = typed ?? remembered
  const [submitting, setSubmitting] = useState(false)
  useOtherTabsSignIn(!submitting)

  useEffect(() => void storageService.getItem('client_id', '').then(setRemembered), [])

  const signIn = async (loginId: string, view?: AuthWindow) => {
    await AppStore.device.ready
    const oauthSession = await oauthLogin(view)
    const tenant = oauthSession && (await tenantLogin(loginId, oauthSession))
    // Either step can end without a result; then no session is started and the screen stays where
    // it is.
    if (!tenant) return
    const { tenantId, tenantAddedAt, userId, region } = tenant
    await startSession({
      tenantId,
      userId,
      region,
      tenantAddedAt,
      loadUser: () => getUserDetails({ loginId, tenantId, tenantAddedAt, userDbId: userId }),
    })
    watchForeground()
    RouteStore.popToRoot('/')
  }

  const next = async () => {
    // ' Ridgeline ' becomes 'ridgeline', and the flags, the path and the tenant login all get this
    // same form.
    const loginId = clientId.trim().toLowerCase()
    setSubmitting(true)
    setAuthError(null)
    let view: AuthWindow | undefined
    try {
      // The flags are aimed at this tenant before they are read below; otherwise the choice would
      // rest on those loaded earlier.
      const flags = setFlagTargetingProperties({ tenantId: loginId })
      // If the flags come after 100 ms, no window is opened here and signIn gets undefined. If
      // they take 800 ms, one is opened at about 500 ms, since by 800 the browser may refuse it.
      if (!(await endsSoon(flags, TAP_COUNTS))) view = identityProvider.openWindow()
      await flags
      // The newer path is asked about first and wins over the tenant's own flag.
      if (authMachineEnabled()) {
        RouteStore.popToRoot('/')
        takeNewerPath()
      } else if (!FeatureFlags.tenant_migrated_to_fusion_auth.isEnabled())
        RouteStore.push('/legacyLogin/:loginId', { loginId })
      else await signIn(loginId, view)
    } catch (error) {
      // A throw from the flags, the provider, the tenant or the start of the session ends up here
      // and shows as the banner with the support text.
      console.error('Failed to handle login with error:', error)
      setAuthError({ errorCode: 'INTERNAL_ERROR' })
    } finally {
      // Runs on each way out, so a window opened ahead is closed also when the password form was
      // chosen.
      view?.close()
    }
    setSubmitting(false)
  }

  // The header repeats the banner's own condition, so that no empty toolbar stands above the form
  // when the banner draws nothing.
  return (
    <>
      {authError && authError.errorCode !== 'MFA_NOT_MET' && (
        <IonHeader className="ion-no-border">
          <IonToolbar className="auth-error">
            <AuthErrorBanner authError={authError} />
          </IonToolbar>
        </IonHeader>
      )}
      <IonContent scrollY={false} className="white-background">
        <div className="login-form">
          <AppLogo aria-label="Quorvane logo" className="login-form-logo" />
          <LoginIdField value={clientId} onChange={setClientId} disabled={submitting} isRequired />
        </div>
      </IonContent>
      <IonFooter className="ion-no-border login-footer">
        <IonButton expand="block" disabled={offline || submitting || !clientId} onClick={next}>
          {submitting ? <IonSpinner name="crescent" /> : t('Next')}
        </IonButton>
      </IonFooter>
    </>
  )
})
