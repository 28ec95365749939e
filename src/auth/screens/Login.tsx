/*
 * The entry to the login: with the flag on it asks for the company first, otherwise it shows the
 * form with name and password at once.
 */
import { IonContent, IonPage } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { LegacyLoginForm } from './LegacyLoginForm'
import { TenantLoginScreen } from './TenantLoginScreen'

export const Login = observer(function Login() {
  return (
    <IonPage>
      {FeatureFlags.fusion_auth_login_killswitch.isEnabled() ? (
        <TenantLoginScreen />
      ) : (
        <IonContent className="white-background">
          <LegacyLoginForm />
        </IonContent>
      )}
    </IonPage>
  )
})
