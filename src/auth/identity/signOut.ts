import { tellOtherTabs } from '../otherTabs'
import { guarded } from '../sessionParts'
import { AuthenticationVault } from '../vaults/AuthenticationVault'
import { identityClient } from './identityClient'

/** The device forgets the sign-in first: on a slow connection the app may be closed before the server has answered. */
export async function signOut(): Promise<void> {
  const data = AuthenticationVault.getAuthenticationData()
  await guarded('forget the sign-in', () => AuthenticationVault.clearAuthenticationData())
  tellOtherTabs(null)
  if (data) await guarded('tell the identity server of the logout', () => identityClient.logout(data))
}
