import { describeApiError } from '#/data/clients/reportApiError'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import type { Here } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { MessageService } from '#/util/MessageService'
import { OrderTaskWarningsStore } from '../overlaps/OrderTaskWarningsStore'
import { applyOverlappingActivityWarnings } from '../overlaps/overlapChecks'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { backToList } from '../parts/backToList'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { sendSiteDiary } from './sendSiteDiary'

const warn = (rawTitle: string, rawBody?: string | null) =>
  DialogStore.open({ rawTitle, rawBody: rawBody ?? '', isWarning: true })

/** Sends the diary, and tells what speaks against it. */
export async function handIn(emails: readonly string[], content: string, here: Here): Promise<unknown> {
  const { isEditingSiteDiary } = SiteDiaryEditState
  trackSiteDiaryEvent('Sign', 'Submit')
  SiteDiaryEditState.setIsSubmittingSiteDiary(true)
  const banner = MessageService.addMessage({ variant: 'action', text: t('siteDiary.submitting') })
  const sending = sendSiteDiary(emails, content)
  const sent = await here(sending.finally(() => SiteDiaryEditState.setIsSubmittingSiteDiary(false)))
  if (sent.success) {
    SiteDiaryEditState.noteSigned()
    backToList()
    const text = t(isEditingSiteDiary ? 'siteDiary.updated' : 'siteDiary.submitted')
    return banner?.replace({ variant: 'success', text })
  }
  banner?.dispose()
  if ('isChanged' in sent) return warn(t('siteDiary.changedByOther.title'), sent.error)
  if (!('overlaps' in sent)) return warn(t(OfflineStore.isOffline ? 'error.noInternet' : 'Error'), sent.error)
  if (sent.overlaps.length > 0) {
    applyOverlappingActivityWarnings(sent.overlaps)
    const title = t('siteDiary.overlappingActivitiesSubmitErrorDialog.title')
    return warn(title, OrderTaskWarningsStore.orderWarning)
  }
  const { title, detail } = describeApiError({ error: sent.error })
  return warn(t(title), detail)
}
