/*
 * Turns the error of a sign-in into an alert banner, or into nothing. INTERNAL_ERROR gets a fixed
 * text, with a link to support where such a page is set. The other shown codes get texts picked by
 * a table and filled with the required kind of login.
 */
import { Banner } from '#/components/kit/Banner'
import { openInApp } from '#/device/browser'
import { t } from '#/foundation/texts/translator'
import { supportRequestPageUrl } from '../identity/identitySettings'
import type { AuthError } from '../provider/AuthError'

export function AuthErrorBanner({ authError }: { authError: AuthError | null }) {
  // MFA_NOT_MET shows no banner. Past this return a code is either INTERNAL_ERROR or must have an
  // entry in texts.
  if (!authError || authError.errorCode === 'MFA_NOT_MET') return null
  const texts = { SWITCH_NEW_AUTH: 'switchNewAuthError', AUTH_TYPE_NOT_MET: 'authTypeNotMetError' }
  if (authError.errorCode !== 'INTERNAL_ERROR') {
    // SWITCH_NEW_AUTH, for example, reads tenantLogin.switchNewAuthError.title and the message
    // beside it.
    const key = `tenantLogin.${texts[authError.errorCode]}`
    const loginType = authError.errorPayload?.requiredAuthType ?? ''
    return (
      <Banner
        messageType="alert"
        primaryText={t(`${key}.title`, loginType)}
        secondaryText={t(`${key}.message`, loginType)}
      />
    )
  }
  return (
    <Banner
      messageType="alert"
      primaryText={t('tenantLogin.internalServerError.title')}
      secondaryElement={
        <div className="body-4 auth-error-support">
          {t('tenantLogin.internalServerError.message')}
          {supportRequestPageUrl && (
            <>
              {'\u00a0'}
              <button type="button" onClick={() => void openInApp(supportRequestPageUrl)}>
                {t('tenantLogin.internalServerError.messageSupportLink')}
              </button>
            </>
          )}
        </div>
      }
    />
  )
}
