import { AppStore } from '#/state/stores/AppStore'
import { isNative } from '#/device/platform'
import { sessionOwner } from '#/offline/sessionOwner'

/** All tabs of a browser share one storage, so only one worker of one tenant can be signed in to them. */
const channel = isNative() ? undefined : new BroadcastChannel('groundtally-session')

/** Tells whose the storage is from now on; nobody's after a logout. */
export const tellOtherTabs = (owner: string | null) => channel?.postMessage(owner)

/** A tab of somebody else starts anew, and keeps nothing more of theirs while it closes. */
channel?.addEventListener('message', ({ data: owner }) => {
  const { user } = AppStore
  if (!user || sessionOwner(user.tenant_id, user.user_id) === owner) return
  window.addEventListener('visibilitychange', (event) => event.stopImmediatePropagation(), { capture: true })
  location.reload()
})
