import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { DialogStore } from '#/state/stores/DialogStore'
import { type BannerMessageHandle, MessageService } from '#/util/MessageService'

/** Seconds: it can't be read in passing. */
const NOTICE_DURATION = 10
let notice: BannerMessageHandle | null = null

/** With a connection the server gets the worker's changes all the same, and one warning will do. */
export function tellNotKept(isOnlyHere: boolean): void {
  if (notice && !isOnlyHere && !OfflineStore.isOffline) return
  notice?.dispose()
  notice = MessageService.addMessage({
    variant: 'error',
    text: t('offline.notKept'),
    duration: NOTICE_DURATION,
  })
}

export const showWhatsNew = (messageKeys: string[]): void =>
  void DialogStore.open({
    title: 'whatsNew.title',
    rawBody: messageKeys.map((key) => t(key)).join('\n , '),
  })

/** Form drafts that an update of the app has left for the server. */
export async function sendHandedOverDrafts(): Promise<void> {
  if (!(await storageService.getItem('offline.formDraftsToSend'))) return
  const { sendFormDrafts } = await import('#/data/sendFormDrafts')
  await sendFormDrafts()
}
