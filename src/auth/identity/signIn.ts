import type { AuthWindow } from '../OidcClient'
import { tellOtherTabs } from '../otherTabs'
import { makeWay } from '../tearDown'
import { AuthenticationVault, type AuthenticationData } from '../vaults/AuthenticationVault'
import { identityProvider } from './identityProvider'

/** Asks the user who it is. Whoever worked here before gives way, also in other tabs: they would take up this sign-in. */
export async function signIn(view?: AuthWindow): Promise<AuthenticationData> {
  const result = await identityProvider.login(view)
  await makeWay()
  const data = await AuthenticationVault.storeLoginAuthenticationData(result)
  tellOtherTabs(null)
  return data
}
