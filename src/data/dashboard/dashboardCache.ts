import { AppStore } from '#/state/stores/AppStore'
import type { DashboardCache } from './cache/DashboardCache'

/** The dashboard client's cache, which exists from the app's start on. */
export function dashboardCache(): DashboardCache {
  if (!AppStore.graphClient) throw new Error('The dashboard client does not exist yet')
  return AppStore.graphClient.cache as DashboardCache
}
