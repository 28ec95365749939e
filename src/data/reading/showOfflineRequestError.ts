import { defaultMessageDuration, MessageService } from '#/util/MessageService'
import { t } from '#/foundation/texts/translator'

let lastShown: number | undefined

/** Tells the user that a request needs a connection, at most once while the banner stands. */
export function showOfflineRequestError(): void {
  const now = Date.now()
  if (lastShown !== undefined && Math.floor((now - lastShown) / 1000) <= defaultMessageDuration) return
  lastShown = now
  MessageService.addMessage({ text: t('offline.requestError'), variant: 'error' })
}
