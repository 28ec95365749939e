import { t } from '#/foundation/texts/translator'
import { forceOffline, leaveForcedOffline } from '#/offline/connectivity'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { DOUBLE_TAP_MS, tappedAt } from '#/util/doubleTap'
import { MessageService } from '#/util/MessageService'

/** The two entries take each other's place: the second tap of a double tap would take back what the first one did. */
let wentOnlineAt = -Infinity

/** Stays offline until told otherwise; what the user may need there is loaded meanwhile, and holds up nobody. */
export async function menuGoOffline(): Promise<void> {
  if (tappedAt() - wentOnlineAt < DOUBLE_TAP_MS) return
  const message = MessageService.addMessage({ variant: 'info', text: t('offline.loading') })
  LegacyAnalytics.track('Main Menu', 'Go Offline', 'Tapped')
  try {
    await forceOffline()
  } finally {
    message?.dispose()
  }
}

export async function menuGoOnline(): Promise<void> {
  wentOnlineAt = tappedAt()
  await leaveForcedOffline()
  LegacyAnalytics.track('Main Menu', 'Go Online', 'Tapped')
}
