import type { SessionUser } from '../stores/SessionUser'
import type { AnalyticsEventKey } from './AnalyticsEventName'
import type { EventProperties } from './QuorvaneAnalytics'

/** Events from the fixed table `AnalyticsEventName`. */
export class AnalyticsTrackerClass {
  initialise(_user: SessionUser, _modules: readonly (string | number)[], _appVersion: string): void {}

  track(_key: AnalyticsEventKey, _properties?: EventProperties): void {}

  /** At most once on each page. */
  trackOnce(_key: AnalyticsEventKey, _properties?: EventProperties): void {}

  onAppOpen(): void {}
}

export const AnalyticsTracker = new AnalyticsTrackerClass()
