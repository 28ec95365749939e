import { OfflineStore } from '#/offline/OfflineStore'
import type { SessionUser } from '../stores/SessionUser'
import { AnalyticsFront, type Modules } from './AnalyticsFront'
import type { EventProperties } from './QuorvaneAnalytics'

/** Events named by a category, an object or screen, and an action; sent as long as the device is connected. */
export class LegacyAnalyticsClass extends AnalyticsFront {
  private lastEvent: string | undefined

  constructor() {
    super(() => OfflineStore.isConnectedToInternet)
  }

  initialise(user: SessionUser, modules: Modules, appVersion: string): void {
    const joined = user.tenant_added_at
    this.identify(user, modules, appVersion, {
      tenantCreatedDate: joined ? new Date(joined * 1000).toLocaleDateString('en-US') : undefined,
    })
  }

  track(category: string, action: string, label: string, properties?: EventProperties): void {
    const name = `${category} - ${action} - ${label}`
    // Typing goes on: the same search counts once.
    if (['Search', 'Searched'].includes(label) && name === this.lastEvent) return
    this.lastEvent = name
    this.send(name, properties)
  }
}

export const LegacyAnalytics = new LegacyAnalyticsClass()
