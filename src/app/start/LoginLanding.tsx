/*
 * Shows the greeting, the picture and the login button to a user who is not signed in. A click
 * only calls onLogin; AuthenticatedView turns it into the LOGIN event, on which the machine clears
 * the last error and this page gives way to the loader.
 */
import { IonButton, IonContent, IonPage } from '@ionic/react'
import type { AuthErrorMessage } from '#/auth/AuthErrorMessage'
import { useOtherTabsSignIn } from '#/auth/otherTabs'
import { t } from '#/foundation/texts/translator'
import { LandingPicture } from './LandingPicture'
import { SignInError } from './SignInError'
import './LoginLanding.css'

interface LoginLandingProps {
  /**
   * Starts the login and returns at once; its failure comes back as errorMessage.
   */
  onLogin: () => void
  errorMessage?: AuthErrorMessage
}

export function LoginLanding({ onLogin, errorMessage }: LoginLandingProps) {
  useOtherTabsSignIn()
  return (
    <IonPage>
      <IonContent scrollY={false} className="login-landing">
        <div className="login-landing-rows">
          <div className="login-landing-greeting body-1">
            <div>{t('login.greeting.text.line1')}</div>
            <div>{t('login.greeting.text.line2')}</div>
          </div>
          <LandingPicture />
          <div className="login-landing-action">
            <SignInError message={errorMessage} />
            <IonButton expand="block" onClick={onLogin}>
              {t('Login')}
            </IonButton>
          </div>
        </div>
      </IonContent>
    </IonPage>
  )
}
