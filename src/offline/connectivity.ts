import { host } from './host'
import { OfflineStore } from './OfflineStore'

/** The connection is back. The queue hears it each time: it may have missed the first one while it was starting. */
export function goOnline(): void {
  OfflineStore.setConnection('online')
}

/** The connection was lost. */
export function goOffline(): void {
  OfflineStore.setConnection('offline')
  host.wentOffline()
}

/**
 * The user switches to offline mode, at once: perhaps because the connection is worth nothing. Done when the lists for it
 * are loaded, as far as they can be had.
 */
export async function forceOffline(): Promise<void> {
  await OfflineStore.setIsForcedOffline(true)
  try {
    await host.refreshOfflineCaches()
  } catch (error) {
    host.logError(new Error('Unable to refresh the offline lists'), { error })
  }
}

export async function leaveForcedOffline(): Promise<void> {
  await OfflineStore.setIsForcedOffline(false)
  goOnline()
}
