import { formResultMirror } from '#/data/formResultMirror'
import { draftOf, type EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import { addOfflineFormResult } from '#/data/queryapi/offline/formResults'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import type { FormResultPayload } from '#/data/queryapi/writes/payloads'
import { deleteSyncedFormAttachments } from '#/data/files/resultAttachments'
import { isServerId } from '#/offline/isServerId'
import { FormProgressStore } from '#/offline/progressStores'
import { inThisSession } from '#/state/session'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { deliver, type DeliveryOptions, type Outcome } from './deliver'

function trimmed(email: FormResultPayload['email']): FormResultPayload['email'] {
  if (!email || !Object.values(email).some(Boolean)) return email
  const { to = '', from = '', subject, message } = email
  return { to: to.trim(), from: from.trim(), subject, message }
}

/** Hands a finished result in. What fails leaves everything on the device as it is. */
export async function submitFormResultRecord(
  formResult: EditedFormResult,
  options?: DeliveryOptions,
): Promise<Outcome> {
  const here = inThisSession()
  const wasSaved = isServerId(formResult.id) || !!draftOf(formResult.id)
  const record = { ...formResult, in_progress: false, email: trimmed(formResult.email) }
  const outcome = await here(deliver(record, 'formSubmit', options))
  if (!outcome.success) return outcome
  const submitted = { ...record, id: outcome.id, known: undefined, unsent: undefined, begunEmail: undefined }
  await here(formResultMirror.updateCachedFormResult('submitFormResult', submitted))
  if (record.order_resource_date_id) PagedStore.allocations.flushCache()
  if (!outcome.isQueued) {
    await here(deleteSyncedFormAttachments({ formResult: record }))
    await here(addOfflineFormResult(submitted).catch((error: unknown) => console.error('[gt]:', error)))
  }
  // The server has it, whatever the device can still do.
  await here(FormProgressStore.remove(outcome.id).catch(console.error))
  PagedStore.formResults.flushCache()
  AnalyticsTracker.track('SubmitForm', {
    formId: record.form.id,
    questionCount: record.result_data.length,
    wasSaved,
  })
  return outcome
}
