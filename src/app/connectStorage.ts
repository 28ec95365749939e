import { reaction } from 'mobx'
// Every start needs it: it comes with the app's first file.
import '#/offline/storageStart'
import { t } from '#/foundation/texts/translator'
import { connectOffline } from '#/offline/host'
import { storageService } from '#/offline/storageService'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'

/** Hands the storage and the connectivity what they need of the app around them; once, before the app starts. */
export function connectStorage(): void {
  storageService.readAhead()
  connectOffline({
    logError: (error, context) => {
      // Before the first sign-in there is no log, and the first errors of a start are worth the most.
      if (AppStore.token) AppStore.logError(error, context)
      else console.error(error, context)
    },
    wentOffline: () => LegacyAnalytics.track('Offline', 'Go Offline', 'Offline Mode Detected'),
    showWhatsNew: (messageKeys) =>
      void DialogStore.open({
        title: 'whatsNew.title',
        rawBody: messageKeys.map((key) => t(key)).join('\n , '),
      }),
  })
  reaction(
    () => AppStore.sessionReady,
    (isReady) => {
      if (isReady) sendHandedOverDrafts().catch((error) => AppStore.logError(error, {}))
    },
  )
}

async function sendHandedOverDrafts(): Promise<void> {
  if (!(await storageService.getItem('offline.formDraftsToSend'))) return
  const { sendFormDrafts } = await import('#/data/sendFormDrafts')
  await sendFormDrafts()
}
