/*
 * Collects a Client ID, a name and a region and hands them to passwordReset. It shares its state
 * hook with the login form, so the fields begin with what the device remembers and a failure is
 * reported in the same way.
 */
import { IonButton } from '@ionic/react'
import type { FormEvent } from 'react'
import { Screen } from '#/components/classic/Screen'
import { t } from '#/foundation/texts/translator'
import { passwordReset } from '../legacy/passwordReset'
import { LoginIdField, RegionSelect, UsernameField } from './LoginFields'
import { useLoginInput } from './useLoginInput'
import './loginScreens.css'

/** Asks for an e-mail to set a new password. */
export function LoginScreen() {
  // Without an argument the Client ID comes from the remembered login until one is typed.
  const { input, set, submitting, submit } = useLoginInput()
  const reset = (event: FormEvent) => {
    // Keeps the browser from loading the page anew. The promise below can be dropped, since submit
    // catches what its action throws.
    event.preventDefault()
    void submit(() => passwordReset(input))
  }
  return (
    <Screen title="login.reset.title" location="/login/reset" waiting={submitting}>
      <Screen.Content>
        <form className="login-form" onSubmit={reset}>
          <LoginIdField value={input.login_id} onChange={set('login_id')} disabled={submitting} />
          <UsernameField value={input.username} onChange={set('username')} disabled={submitting} />
          <RegionSelect showIcon value={input.region} onChange={set('region')} disabled={submitting} />
          <input type="submit" hidden disabled={submitting} />
          <IonButton expand="block" type="submit" disabled={submitting}>
            {t('login.reset.action')}
          </IonButton>
        </form>
      </Screen.Content>
    </Screen>
  )
}
