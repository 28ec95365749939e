/*
 * Puts sign-in, search, saving and restoring of the dashboard cache on the page as `bench`.
 * `signIn` comes first, since it creates the client that the searches and `save` use, and `save`
 * must come before `restore`, which reads what was stored.
 */
import { runInAction } from 'mobx'
import { AppStore } from '../../src/state/stores/AppStore'
import { dashboardCacheOptions } from '#/data/dashboard/cache/cacheOptions'
import { DashboardCache } from '#/data/dashboard/cache/DashboardCache'
import { saveDashboardCache } from '#/data/dashboard/cachePersistence'
import { createDashboardClient } from '#/data/dashboard/client'
import { getSites } from '#/data/dashboard/documents'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'

/**
 * `network-only` sends each search to the server even if the cache could answer, and the result is
 * still written to the cache.
 */
const search = (text: string) =>
  AppStore.graphClient!.query({
    query: getSites,
    variables: { first: 25, input: { search: text } },
    fetchPolicy: 'network-only',
  })

async function time(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now()
  await work()
  return performance.now() - start
}

/** What `cache.ts` asks of the page. */
const bench = {
  async signIn(token: string) {
    OfflineStore.setConnection('online')
    AppStore.device.readyResolve()
    await createDashboardClient()
    runInAction(() => Object.assign(AppStore, { region: 'aus', rawToken: token, sessionReady: true }))
    const { data } = await search('')
    return data!.sites!.edges.length
  },
  /** Milliseconds of each keystroke. */
  async type(text: string) {
    const times: number[] = []
    // Searches for each longer beginning of the text, one after the other: "teal creek" gives ten
    // times.
    for (let length = 1; length <= text.length; length++)
      times.push(await time(() => search(text.slice(0, length))))
    return times
  },
  async save() {
    await saveDashboardCache(AppStore.graphClient!.cache)
    return JSON.stringify(await storageService.getItem('graph_cache_lists')).length
  },
  /** From the stored text to a cache that answers, in times that it takes to parse the text. */
  async restore() {
    // Turned into text before the clock starts, so that reading the storage is not counted.
    const text = JSON.stringify(await storageService.getItem('graph_cache_lists'))
    const parse = await time(async () => JSON.parse(text))
    const restore = await time(async () =>
      new DashboardCache(dashboardCacheOptions).restore(JSON.parse(text)),
    )
    // A ratio depends less on the machine: 60 ms to restore against 20 ms to parse gives 3.
    return restore / parse
  },
}
export type CacheBench = typeof bench
// A module's names are not global, so the page's callers can reach `bench` only through this.
Object.assign(globalThis, { bench })
