import { OfflineStore } from '#/offline/OfflineStore'

/** While its user waits no longer than this, the app finds out by itself what became of a lost answer. */
export const patience = { ms: 10_000 }

/** Tells, from now on, whether its user still waits. */
export function userWaits(): () => boolean {
  const begun = performance.now()
  return () => !OfflineStore.isOffline && performance.now() - begun < patience.ms
}
