import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { resetUntrackedWorkersBanner } from '../untrackedWorkers'

/** Back to where diaries are opened from: My Day, or the list of diaries. */
export function leaveSiteDiary(): void {
  if (FeatureFlags.today_is_special.isEnabled()) return RouteStore.popTo('/shifts')
  resetUntrackedWorkersBanner()
  RouteStore.popTo('/siteDiary')
}
