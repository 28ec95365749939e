import { DateTime } from 'luxon'
import { when } from 'mobx'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { earliestServerTime } from '#/util/serverTime'
import { sessionVar } from '#/util/sessionVar'
import { untilAnswered } from '#/offline/nextChance'
import { OFFLINE_TIME_FORMAT, OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { offlineLoaders } from './listLoaders'
import { wait } from '#/util/wait'

/** Milliseconds between the starts of two loaders that are still missing: a phone has other things to do. */
const STAGGER = 500
const STALE_MINUTES = 120
const SETTLE = 5000

/** The server compares it with its own times, and the device's clock may be hours off. */
const now = () => DateTime.fromMillis(earliestServerTime())

interface Refresh {
  startedAt: DateTime
  /** The places of the lists that are not there yet: each is asked for again by itself. */
  missing: Set<number>
}

const newest = sessionVar<Refresh | undefined>(undefined)
/** The next worker needs lists of their own. */
const running = sessionVar<Promise<void> | undefined>(undefined)

const lists = offlineLoaders.map((load, place) =>
  untilAnswered(() =>
    whileSessionLasts(async (here) => {
      const refresh = newest()
      await here(wait([...(refresh?.missing ?? [])].indexOf(place) * STAGGER))
      // The server's answers shall know what the worker has sent.
      await here(when(() => !OfflineStore.isSyncing))
      await here(load())
      if (!refresh || newest() !== refresh) return
      refresh.missing.delete(place)
      if (refresh.missing.size === 0 && OfflineStore.isOnline) await here(noteComplete(refresh))
    }),
  ),
)

/** The next refresh asks for what has changed since this one began. */
async function noteComplete({ startedAt }: Refresh): Promise<void> {
  await storageService.setItem('offline.lastOnlineTime', startedAt.toFormat(OFFLINE_TIME_FORMAT))
  OfflineStore.setLastOnlineTime(startedAt)
}

/** Loads the lists for work without a connection anew. Done when all of them are there, or could not be had for now. */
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
    await here(when(() => !OfflineStore.isSyncing))
    if (!AppStore.sessionReady) return
    newest({ startedAt: now(), missing: new Set(offlineLoaders.keys()) })
    await here(Promise.all(lists.map((ask) => ask())))
  })

/** Starts a refresh when the last one is too long ago, without waiting for its end. */
export async function refreshOfflineCachesIfStale(): Promise<void> {
  const last = newest()?.startedAt ?? OfflineStore.lastUpdatedTime
  if (last && Math.trunc(Math.abs(now().diff(last).as('minutes'))) <= STALE_MINUTES) return
  await wait(SETTLE)
  refreshOfflineCaches().catch((error: unknown) =>
    console.error('[gt]: Unable to refresh the offline lists:', error),
  )
}
