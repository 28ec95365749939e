import { forgetUser } from '../forgetUser'
import { tellOtherTabs } from '../otherTabs'
import { guarded } from '../sessionParts'
import { AuthenticationVault } from '../vaults/AuthenticationVault'
import { identityProvider } from './identityProvider'

/**
 * Ends a sign-in together with what was built on it. The device forgets first: on a slow connection the app may be closed
 * before a server has answered.
 */
export async function signOut(endSession: () => Promise<void> = forgetUser): Promise<void> {
  const signIn = AuthenticationVault.getAuthenticationData()
  await Promise.all([
    guarded('forget the sign-in', () => AuthenticationVault.clearAuthenticationData()),
    guarded('end the session', endSession),
  ])
  tellOtherTabs(null)
  if (signIn) await guarded('tell the identity server of the logout', () => identityProvider.logout(signIn))
}
