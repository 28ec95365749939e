import type { ApolloClient } from '@apollo/client'
import { OfflineStore } from '#/offline/OfflineStore'
import { progressStores } from '#/offline/progressStores'
import { carryBetweenTabs } from '#/offline/tabInUse'
import { readStoredRecords, saveDashboardCache, showStoredRecords } from './cachePersistence'

/** What goes with the worker from tab to tab: the queue, the cache and the drafts. */
export function carryWorkBetweenTabs({ cache }: ApolloClient): void {
  carryBetweenTabs({
    async putDown() {
      await OfflineStore.offlineService?.putDown()
      await saveDashboardCache(cache)
    },
    async pickUp() {
      await OfflineStore.followOtherTab()
      await Promise.all(progressStores.filter(({ isReady }) => isReady).map((store) => store.reload()))
      const records = await readStoredRecords()
      // In one step: no answer of the server may come between the records and the changes that protect them. And the last
      // one: whoever sees it may tap.
      let isOther = false
      await OfflineStore.offlineService?.pickUp(() => {
        isOther = showStoredRecords(cache, records)
      })
      return isOther
    },
  })
}
