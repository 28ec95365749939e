import { useEffect } from 'react'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { endsSoon } from '#/util/endsSoon'
import { leaveNothing } from '#/device/pageStore'
import { isNative } from '#/device/platform'
import { OfflineStore } from '#/offline/OfflineStore'
import { sessionOwner } from '#/offline/sessionOwner'
import { storageService } from '#/offline/storageService'
import { AuthenticationVault } from './vaults/AuthenticationVault'

/** All tabs of a browser share one storage, so only one worker of one tenant can be signed in to them. */
const channel = isNative() ? undefined : new BroadcastChannel('groundtally-session')

/** Tells whose the storage is from now on; nobody's after a logout. */
export const tellOtherTabs = (owner: string | null) => channel?.postMessage(owner)

function isSomebodyElses(owner: string | null): boolean {
  const { user } = AppStore
  if (user) return sessionOwner(user.tenant_id, user.user_id) !== owner
  // On the way in.
  return !owner && !!AuthenticationVault.getAuthenticationData()
}

/** A tab of somebody else starts anew, and keeps nothing more of theirs while it closes. */
channel?.addEventListener('message', async ({ data: owner }) => {
  if (!isSomebodyElses(owner)) return
  window.addEventListener('visibilitychange', (event) => event.stopImmediatePropagation(), { capture: true })
  // But for the tap that they have just made.
  await endsSoon(Promise.resolve(OfflineStore.offlineService?.written()), 1000)
  RouteStore.forgetPages()
  leaveNothing()
  location.reload()
})

/** For a page that waits for somebody to sign in: whoever has come in by another tab is in here as well. */
export function useOtherTabsSignIn(isWaiting = true): void {
  useEffect(() => {
    if (!isWaiting) return
    const follow = async ({ data: owner }: MessageEvent<string | null>) => {
      const user = await storageService.getItem('user')
      // Until their session stands there is nothing to go on with.
      if (!user || sessionOwner(user.tenant_id, user.user_id) !== owner) return
      if (RouteStore.isOnLoginScreen) RouteStore.popToRoot()
      location.reload()
    }
    channel?.addEventListener('message', follow)
    return () => channel?.removeEventListener('message', follow)
  }, [isWaiting])
}
