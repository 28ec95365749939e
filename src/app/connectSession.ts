import { when } from 'mobx'
import { joinSession } from '#/auth/session'
import { prefetchOfflineData } from '#/data/dashboard/client'
import { loadRecentActivityIds } from '#/timesheets/creation/defaultActivity'
import { PushNotificationService } from '#/data/push/PushNotificationService'
import { sendLeftForms } from '#/forms/results/sendLeftForms'
import { OfflineStore } from '#/offline/OfflineStore'
import { onTabChange } from '#/offline/tabInUse'
import { sendOfflineEvents } from '#/state/analytics/AnalyticsFront'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import {
  endAllocationReminders,
  initialiseAllocationReminders,
} from '#/state/reminders/initialiseAllocationReminders'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { LiveUpdateManager } from './LiveUpdateManager'

const initialiseAnalytics = (user: SessionUser) =>
  LegacyAnalytics.initialise(user, AppStore.token?.modules, AppStore.device.gt1Version)

/** What runs as long as somebody is signed in to a tenant. */
export function connectSession(): void {
  joinSession({
    name: 'analytics',
    start() {
      if (!AppStore.user) return
      initialiseAnalytics(AppStore.user)
      AnalyticsTracker.onAppOpen()
      // Those of a run that ended without a connection.
      return sendOfflineEvents()
    },
  })
  joinSession({
    name: 'push notifications',
    start: () => PushNotificationService.registerPushNotifications(true),
    // Nobody who goes waits for a server.
    end: (token) => void PushNotificationService.deregisterPushNotifications(token).catch(console.error),
  })
  joinSession({ name: 'forms that were left', start: sendLeftForms })
  onTabChange(() => AppStore.sessionReady && void sendLeftForms())
  joinSession({
    name: 'the data for work without a connection',
    async start(here) {
      if (OfflineStore.isOffline) return
      // The server's answers shall know what the worker has sent.
      await here(when(() => !OfflineStore.isSyncing))
      await here(prefetchOfflineData())
      const { refreshOfflineCachesIfStale } = await here(
        import('#/data/queryapi/offline/refreshOfflineCaches'),
      )
      await here(refreshOfflineCachesIfStale())
    },
  })
  joinSession({
    name: 'the recently used activities',
    start: () => AppStore.user && loadRecentActivityIds(AppStore.user.tenant_id),
  })
  joinSession({
    name: 'live updates',
    start: () => LiveUpdateManager.initialise(),
    end: () => LiveUpdateManager.dispose(),
  })
  joinSession({ name: 'reminders', start: initialiseAllocationReminders, end: endAllocationReminders })
}
