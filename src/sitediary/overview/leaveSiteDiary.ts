import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { OfflineStore } from '#/offline/OfflineStore'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { resetUntrackedWorkersBanner } from '../untrackedWorkers'

/** Back to where diaries are opened from: My Day, or the list of diaries, which is read anew. */
export function leaveSiteDiary(): void {
  if (!OfflineStore.isOffline) PagedStore.siteDiaries.flushCache()
  if (FeatureFlags.today_is_special.isEnabled()) return RouteStore.popToLast(['/shifts', '/'])
  resetUntrackedWorkersBanner()
  RouteStore.popToLast(['/siteDiary', '/'])
}
