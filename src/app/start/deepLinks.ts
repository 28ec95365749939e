import { SIGN_IN_REDIRECT } from '#/auth/identity/systemBrowser'
import { onAddressOpened } from '#/device/lifecycle'
import { matchRoute } from '../navigation/matchRoute'
import { RouteStore } from '../navigation/RouteStore'

/** Opens the screen of an address with which another app, or a link, opened this one. */
export function openAddress(address: string): void {
  if (address.startsWith(SIGN_IN_REDIRECT)) return
  try {
    const match = matchRoute(new URL(address).pathname)
    if (match) RouteStore.push(match.path, match.params)
  } catch (error) {
    console.error('Failed to handle URL open:', (error as Error).message)
  }
}

export const registerDeepLinkListener = () => onAddressOpened(openAddress)
