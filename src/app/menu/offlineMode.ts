import { t } from '#/foundation/texts/translator'
import { forceOffline, leaveForcedOffline } from '#/offline/connectivity'
import { LegacyAnalytics } from '../analytics/LegacyAnalytics'
import { MessageService } from '../util/MessageService'

/** Loads what the user may need without a connection, then stays offline until told otherwise. */
export async function menuGoOffline(): Promise<void> {
  const message = MessageService.addMessage({ variant: 'action', text: t('offline.loading') })
  LegacyAnalytics.track('Main Menu', 'Go Offline', 'Tapped')
  try {
    await forceOffline()
  } finally {
    // It covers the page and has no timer.
    message?.dispose()
  }
}

export async function menuGoOnline(): Promise<void> {
  await leaveForcedOffline()
  LegacyAnalytics.track('Main Menu', 'Go Online', 'Tapped')
}
