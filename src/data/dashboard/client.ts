import { ApolloClient } from '@apollo/client'
import { LocalState } from '@apollo/client/local-state'
import { reaction } from 'mobx'
import { sendOfflineEvents } from '#/state/analytics/AnalyticsFront'
import { AppStore } from '#/state/stores/AppStore'
import { onBackground } from '#/device/lifecycle'
import { OfflineStore } from '#/offline/OfflineStore'
import { connectOffline } from '#/offline/host'
import { connectQueue } from '#/offline/queue/queueHost'
import { dashboardCacheOptions } from './cache/cacheOptions'
import { DashboardCache } from './cache/DashboardCache'
import { loadDashboardCache, saveDashboardCache, makeRoomInCache } from './cachePersistence'
import { graphOperations } from './graphOperations'
import { dashboardLinkChain } from './links/dashboardLinkChain'
import { noteOwnChange } from './recentRecords'
import { showRestoredChanges } from './showChanges'
import { carryWorkBetweenTabs } from './tabChange'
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
  connectQueueToSession()
  await loadDashboardCache(client)
  connectOffline({ makeRoom: () => makeRoomInCache(cache).catch(console.error) })
  onBackground(() => void saveDashboardCache(cache).catch(console.error))
  carryWorkBetweenTabs(client)
  return client
}

/** The queue sends in the name of the session's user, as soon as there is one. */
function connectQueueToSession(): void {
  connectQueue({
    graph: graphOperations,
    graphRestored: showRestoredChanges,
    owner: () =>
      AppStore.user && { tenantId: String(AppStore.user.tenant_id), userId: Number(AppStore.user.user_id) },
    sessionReady: () => AppStore.sessionReady,
    comingOnline: () => void sendOfflineEvents().catch(console.error),
  })
  reaction(
    () => AppStore.sessionReady,
    (isReady) => isReady && OfflineStore.offlineService?.send({ type: 'SESSION_READY' }),
  )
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
