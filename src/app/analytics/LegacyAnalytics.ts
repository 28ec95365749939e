import type { SessionUser } from '../stores/SessionUser'
import type { EventProperties } from './QuorvaneAnalytics'

/** Events named by a category, an object or screen, and an action. */
export class LegacyAnalyticsClass {
  initialise(_user: SessionUser, _modules: readonly (string | number)[], _appVersion: string): void {}

  track(_category: string, _action: string, _label: string, _properties?: EventProperties): void {}
}

export const LegacyAnalytics = new LegacyAnalyticsClass()
