/*
 * Draws the password login and sends its input to login. The values, their setters and the
 * submitting state come from useLoginInput; this component adds the layout and what has to happen
 * just before the request. A flag decides whether the Client ID can be typed here or is fixed by
 * the caller. While a login runs, the fields and buttons are locked, apart from the choice of
 * language.
 */
import { IonButton, IonCheckbox, IonItem } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import type { FormEvent } from 'react'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { LanguageSelect } from '#/components/classic/LanguageSelect'
import { AppLogo } from '#/components/kit/AppLogo'
import { hideKeyboard } from '#/device/keyboard'
import { applyLanguage } from '#/foundation/language/applyLanguage'
import { LanguageStore } from '#/foundation/language/LanguageStore'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { login } from '../legacy/login'
import { servedRegion } from '../legacy/passwordReset'
import { LoginIdField, PasswordField, RegionSelect, UsernameField } from './LoginFields'
import { useLoginInput } from './useLoginInput'
import './loginScreens.css'

/** The login with a Client ID, a name and a password. */
export const LegacyLoginForm = observer(function LegacyLoginForm({ loginId }: { loginId?: string }) {
  // A loginId handed in wins over the remembered one, so the login goes to the tenant named by the
  // caller.
  const { input, set, submitting, submit } = useLoginInput(loginId)
  // With the flag on, the Client ID field shows the loginId prop and stays locked; another one is
  // chosen by going back to /login with the last button. With it off, the field is an ordinary
  // input.
  const hasFixedLoginId = FeatureFlags.fusion_auth_login_killswitch.isEnabled()

  const logIn = async (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    // The keyboard is awaited first, so the fields are locked and the request starts only after
    // hideKeyboard has settled.
    await hideKeyboard()
    // The region passes through servedRegion on its way out only: the form goes on showing the one
    // that was chosen. A failure of login is caught inside submit.
    await submit(() => login({ ...input, region: servedRegion(input.region) }))
  }

  return (
    <form className="login-form" onSubmit={logIn}>
      {!OfflineStore.isOffline && <AppLogo className="login-form-logo" />}
      <LoginIdField
        value={hasFixedLoginId ? (loginId ?? '') : input.login_id}
        onChange={set('login_id')}
        disabled={submitting || hasFixedLoginId}
      />
      <UsernameField value={input.username} onChange={set('username')} disabled={submitting} />
      <PasswordField value={input.password} onChange={set('password')} disabled={submitting} />
      <div className="login-form-row">
        <IonItem lines="full">
          <LanguageSelect value={LanguageStore.selectedLanguage} onChange={applyLanguage} />
        </IonItem>
        <RegionSelect value={input.region} onChange={set('region')} disabled={submitting} />
      </div>
      {!AppStore.device.isWebClient && (
        <IonItem lines="none">
          <IonCheckbox
            labelPlacement="end"
            justify="start"
            checked={input.rememberMe}
            disabled={submitting}
            onIonChange={(event) => set('rememberMe')(event.detail.checked)}
          >
            {t('login.fields.rememberMe')}
          </IonCheckbox>
        </IonItem>
      )}
      {/* The kit's button hands nothing to a form: this one answers the keyboard. */}
      <input type="submit" hidden disabled={submitting} />
      <IonButton expand="block" type="submit" disabled={submitting}>
        {t('login.action')}
      </IonButton>
      <IonButton
        expand="block"
        fill="clear"
        disabled={submitting}
        onClick={() => RouteStore.push('/login/reset')}
      >
        {t('login.fields.forgotPassword')}
      </IonButton>
      {hasFixedLoginId && (
        <IonButton
          expand="block"
          fill="clear"
          disabled={submitting}
          onClick={() => RouteStore.popTo('/login')}
        >
          {t('login.fields.changeTenantId')}
        </IonButton>
      )}
    </form>
  )
})
