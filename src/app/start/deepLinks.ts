import { SIGN_IN_REDIRECT } from '#/auth/identity/systemBrowser'
import { onAddressOpened } from '#/device/lifecycle'
import { getHashPath } from '#/state/navigation/hashPath'
import { matchRoute } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'

/** A sign-in by link, which only the older app shell knows: the start decides for it. */
export const isSingleSignOn = (match = matchRoute(getHashPath() ?? '')) =>
  match?.path === '/login/sso/:region/:token'

/** Opens the screen of an address with which another app, or a link, opened this one. */
export function openAddress(address: string): void {
  if (address.startsWith(SIGN_IN_REDIRECT)) return
  try {
    const match = matchRoute(new URL(address).pathname)
    if (!match) return
    RouteStore.leaveFor(() => {
      RouteStore.push(match.path, match.params)
      if (isSingleSignOn(match)) window.location.reload()
    }, match.path)
  } catch (error) {
    console.error('Failed to handle URL open:', (error as Error).message)
  }
}

export const registerDeepLinkListener = () => onAddressOpened(openAddress)
