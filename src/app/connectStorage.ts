import { reaction } from 'mobx'
// Every start needs it: it comes with the app's first file.
import '#/offline/storageStart'
import { t } from '#/foundation/texts/translator'
import { connectOffline } from '#/offline/host'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { type BannerMessageHandle, MessageService } from '#/util/MessageService'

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
    notKept: tellNotKept,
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

/** Seconds: it can't be read in passing. */
const NOTICE_DURATION = 10
let notice: BannerMessageHandle | null = null

/** With a connection the server gets the worker's changes all the same, and one warning will do. */
function tellNotKept(isOnlyHere: boolean): void {
  if (notice && !isOnlyHere && !OfflineStore.isOffline) return
  notice?.dispose()
  notice = MessageService.addMessage({
    variant: 'error',
    text: t('offline.notKept'),
    duration: NOTICE_DURATION,
  })
}

async function sendHandedOverDrafts(): Promise<void> {
  if (!(await storageService.getItem('offline.formDraftsToSend'))) return
  const { sendFormDrafts } = await import('#/data/sendFormDrafts')
  await sendFormDrafts()
}
