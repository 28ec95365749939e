import { OfflineStore } from '#/offline/OfflineStore'
import { AppStore } from '#/state/stores/AppStore'

/** While its user waits no longer than this, the app finds out by itself what became of a lost answer. */
export const patience = { ms: 10_000 }

/** Tells, from now on, whether its user still waits: who has signed in since is somebody else. */
export function userWaits(): () => boolean {
  const { session } = AppStore
  const begun = performance.now()
  return () =>
    AppStore.session === session && !OfflineStore.isOffline && performance.now() - begun < patience.ms
}
