import { DateTime } from 'luxon'
import { when } from 'mobx'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { earliestServerTime } from '#/util/serverTime'
import { sessionVar } from '#/util/sessionVar'
import { OFFLINE_TIME_FORMAT, OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { offlineLoaders } from './listLoaders'
import { wait } from '#/util/wait'

/** Milliseconds between the starts of two loaders: a phone has other things to do. */
const STAGGER = 500
const STALE_MINUTES = 120
const SETTLE = 5000

/** The server compares it with its own times, and the device's clock may be hours off. */
const now = () => DateTime.fromMillis(earliestServerTime())
/** The next worker needs lists of their own. */
const running = sessionVar<Promise<void> | undefined>(undefined)

/** Loads the lists for work without a connection anew. Done when all of them are there, or could not be had. */
export function refreshOfflineCaches(): Promise<void> {
  const refreshing =
    running() ??
    refresh().finally(() => {
      if (running() === refreshing) running(undefined)
    })
  running(refreshing)
  return refreshing
}

/** Whoever signs in next has a refresh of their own, once their session stands. */
const refresh = (): Promise<void> =>
  whileSessionLasts(async (here) => {
    // The server's answers shall know what the worker has sent.
    await here(when(() => !OfflineStore.isSyncing))
    if (!AppStore.sessionReady) return
    const startedAt = now()
    await here(
      Promise.all(
        offlineLoaders.map(async (load, place) => {
          await here(wait(place * STAGGER))
          await here(load())
        }),
      ),
    )
    if (!OfflineStore.isOnline) return
    // The next refresh asks for what has changed since this one began.
    await here(storageService.setItem('offline.lastOnlineTime', startedAt.toFormat(OFFLINE_TIME_FORMAT)))
    OfflineStore.setLastOnlineTime(startedAt)
  })

/** Starts a refresh when the last one is too long ago, without waiting for its end. */
export async function refreshOfflineCachesIfStale(): Promise<void> {
  const last = OfflineStore.lastUpdatedTime
  if (last && Math.trunc(Math.abs(now().diff(last).as('minutes'))) <= STALE_MINUTES) return
  await wait(SETTLE)
  refreshOfflineCaches().catch((error: unknown) =>
    console.error('[gt]: Unable to refresh the offline lists:', error),
  )
}
