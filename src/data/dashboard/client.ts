import { ApolloClient } from '@apollo/client'
import { LocalState } from '@apollo/client/local-state'
import { AppStore } from '#/state/stores/AppStore'
import { onBackground } from '#/device/lifecycle'
import { dashboardCacheOptions } from './cache/cacheOptions'
import { DashboardCache } from './cache/DashboardCache'
import { loadDashboardCache, saveDashboardCache } from './cachePersistence'
import { dashboardLinkChain } from './links/dashboardLinkChain'
import { noteOwnChange } from './recentRecords'
import { carryWorkBetweenTabs } from './carryWorkBetweenTabs'
import { prefetchEntityData, prefetchTransactionalData } from './prefetch'

/** The cache's rules answer the local fields; the client's own way would write old values over fresh answers. */
class ReadRulesOnly extends LocalState {
  override execute: LocalState['execute'] = async ({ remoteResult }) => remoteResult ?? { data: {} as never }
}

/** Builds the dashboard client, hands it to `AppStore` and brings back the cache kept on the device. */
export async function createDashboardClient(): Promise<ApolloClient> {
  const cache = new DashboardCache(dashboardCacheOptions)
  cache.onOwnChange = noteOwnChange
  const client = new ApolloClient({
    cache,
    localState: new ReadRulesOnly(),
    link: dashboardLinkChain,
    defaultOptions: {
      watchQuery: {
        errorPolicy: 'all',
        notifyOnNetworkStatusChange: false,
        // Else the rules would not see what is stored, and with it what was made on the device.
        refetchWritePolicy: 'merge',
      },
      mutate: { errorPolicy: 'all' },
    },
  })
  AppStore.graphClient = client
  await loadDashboardCache(client)
  onBackground(() => void saveDashboardCache(cache).catch(console.error))
  carryWorkBetweenTabs(client)
  return client
}

/**
 * Fills the cache for work without a connection; done when the days around today are there. What was fetched lies on the
 * device then, also when the app never gets to leave the foreground.
 */
export async function prefetchOfflineData(): Promise<void> {
  const { graphClient, token } = AppStore
  if (!graphClient || !token) return
  const lists = prefetchEntityData(graphClient)
  await prefetchTransactionalData(graphClient)
  void lists.then(() => saveDashboardCache(graphClient.cache)).catch(console.error)
}
