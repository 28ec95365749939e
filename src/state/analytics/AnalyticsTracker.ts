import { OfflineStore } from '#/offline/OfflineStore'
import { getHashPath } from '../navigation/hashPath'
import { matchRoute } from '../navigation/matchRoute'
import { RouteStore } from '../navigation/RouteStore'
import type { SessionUser } from '../stores/SessionUser'
import { AnalyticsEventName, type AnalyticsEventKey } from './AnalyticsEventName'
import { AnalyticsFront, type Modules } from './AnalyticsFront'
import type { EventProperties } from './QuorvaneAnalytics'

/** Events from the fixed table `AnalyticsEventName`; kept back in the user's offline mode too. */
export class AnalyticsTrackerClass extends AnalyticsFront {
  private trackedOnce = new Set<AnalyticsEventKey>()

  constructor() {
    super(() => !OfflineStore.isOffline)
  }

  initialise(user: SessionUser, modules: Modules, appVersion: string): void {
    this.identify(user, modules, appVersion)
  }

  track(key: AnalyticsEventKey, properties?: EventProperties): void {
    this.send(AnalyticsEventName[key], properties)
  }

  /** At most once until the user goes on to another page. */
  trackOnce(key: AnalyticsEventKey, properties?: EventProperties): void {
    if (this.trackedOnce.has(key)) return
    this.track(key, properties)
    this.trackedOnce.add(key)
  }

  onRouteChange(_path: string, _previousPath: string | undefined, pushed: boolean): void {
    if (pushed) this.trackedOnce.clear()
  }

  onAppOpen(): void {
    const path = (getHashPath() || '/').split('?')[0]
    this.track('AppOpen', { route: matchRoute(path)?.name })
  }
}

export const AnalyticsTracker = new AnalyticsTrackerClass()

RouteStore.onRouteChange((...change) => AnalyticsTracker.onRouteChange(...change))
