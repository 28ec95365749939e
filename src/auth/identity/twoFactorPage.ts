import { openInApp } from '#/device/browser'
import { identityServerBaseUrl, oauthClientId } from './identitySettings'

/** Where the page leads when it is done: back to the app's page, or nowhere, since the browser is closed. */
type RedirectTarget = 'APP' | 'HIDE'

interface TwoFactorPage {
  requiredMfa?: boolean
  redirectTo?: RedirectTarget
}

export function twoFactorPageAddress({ requiredMfa = false, redirectTo }: TwoFactorPage): string {
  return [
    `${identityServerBaseUrl}/account/two-factor/?client_id=${oauthClientId}`,
    ...(requiredMfa ? ['error_code=MFA_REQUIREMENT_NOT_MET'] : []),
    ...(redirectTo ? [`redirectTo=${redirectTo}`] : []),
  ].join('&')
}

export async function openMfaSetupPage({
  isNative,
  ...page
}: TwoFactorPage & { isNative: boolean }): Promise<void> {
  const address = twoFactorPageAddress(page)
  if (isNative) await openInApp(address)
  else location.assign(address)
}

export const openAccountPage = () => openInApp(`${identityServerBaseUrl}/account/?client_id=${oauthClientId}`)
