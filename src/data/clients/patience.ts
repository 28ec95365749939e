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

/**
 * Sends once more while its user waits, when nobody knows what became of the first try: `send` looks by itself at what has
 * arrived, or comes to the same when it is done twice. A second try that has learned nothing leaves it at the first answer.
 */
export async function withSecondTry<Result>(
  send: () => Promise<Result>,
  isOpen: (first: Result) => boolean | Promise<boolean>,
  hasLearned: (second: Result) => boolean = () => true,
): Promise<Result> {
  const isAwaited = userWaits()
  const first = await send()
  if (!(await isOpen(first)) || !isAwaited()) return first
  const second = await send()
  return hasLearned(second) ? second : first
}
