import { reaction } from 'mobx'
import { onInAppClosed } from '#/device/browser'
import { isNative } from '#/device/platform'
import { whileSessionLasts } from '#/state/session'
import { getMfaMethods } from '../identity/identityUserApi'
import { openMfaSetupPage } from '../identity/twoFactorPage'
import { AuthenticationVault } from '../vaults/AuthenticationVault'
import type { ProviderSession } from './ProviderSession'
import { trackAuthError } from './trackAuthError'
import { wait } from '#/util/wait'

const BROWSER_CLOSES_IN = 1000

/**
 * Sends a user whose tenant asks for a second factor to the page where one is set up, again and again on a phone until
 * there is one; then the session ends, so that the next login uses it. A browser leaves the app for that page, so there
 * whoever comes back without one finds the login. Gives the way to stop.
 */
export function watchMfaSetup(session: ProviderSession): () => void {
  let isPageOpen = false

  const end = async () => {
    stop()
    session.setAuthError(null)
    await session.endBoth('refused')
  }

  const open = async () => {
    if (isPageOpen) return
    if (!isNative() && !session.isAsked) return end()
    isPageOpen = isNative()
    session.isAsked = false
    try {
      await (isNative()
        ? openMfaSetupPage({ isNative: true, requiredMfa: true, redirectTo: 'HIDE' })
        : openMfaSetupPage({ isNative: false, requiredMfa: true, redirectTo: 'APP' }))
    } catch (error) {
      trackAuthError('MFA Flow', 'Error Navigate To MFA Setup Page', error)
      await end()
    }
  }

  const look = (delay = 0) =>
    whileSessionLasts(async (here) => {
      const signIn = AuthenticationVault.getAuthenticationData()
      const methods = signIn && (await here(getMfaMethods(signIn)))
      // Without an answer nobody knows; the next check of the session asks again.
      if (!methods) return
      if (methods.length) return void end()
      await here(wait(delay))
      void open()
    })

  const stops = [
    onInAppClosed(() => {
      isPageOpen = false
      void look(BROWSER_CLOSES_IN)
    }),
    // Each check that still finds none says so anew.
    reaction(
      () => session.authError,
      (error) => error?.errorCode === 'MFA_NOT_MET' && void look(),
    ),
  ]
  const stop = () => stops.forEach((each) => each())
  void look()
  return stop
}
