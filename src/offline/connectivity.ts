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

/** The user switches to offline mode: the reference lists are loaded once more, as far as that works. */
export async function forceOffline(): Promise<void> {
  try {
    await host.refreshOfflineCaches()
  } catch (error) {
    host.logError(new Error('Unable to refresh the offline lists'), { error })
  }
  await OfflineStore.setIsForcedOffline(true)
}

export async function leaveForcedOffline(): Promise<void> {
  await OfflineStore.setIsForcedOffline(false)
  goOnline()
}
