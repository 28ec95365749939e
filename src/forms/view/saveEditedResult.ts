/*
 * Turns edited answers into a new version of a result and sees it through to the user. A first
 * save can ask the user to decide on conflicts; if it fails and the user has left, a second one is
 * made for somebody leaving. Only a version that was taken leads to the e-mail, the success dialog
 * and the tracking.
 */
import { reportApiError } from '#/data/clients/reportApiError'
import { toKnown } from '#/data/queryapi/offline/formEdits'
import type { FormResult } from '#/data/queryapi/records'
import { emailFormResult } from '#/data/queryapi/writes/formDocuments'
import { saveFormResultVersion } from '#/data/queryapi/writes/formResults'
import type { PreparedFormResult } from '#/forms-engine'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { makeFormattedDate } from '#/util/dates'
import { errorText } from '#/util/errorText'
import { decideOn } from '../results/decideOn'

/**
 * Makes a new version of a result. The user is told how it went; false when it was not taken. Whoever has gone meanwhile leaves
 * it to the queue.
 */
export async function saveEditedResult(
  result: FormResult,
  { email, ...answers }: PreparedFormResult,
  isHere: () => boolean,
): Promise<boolean> {
  const here = inThisSession()
  const { form, id } = result
  // The id and form come last so that the answers cannot replace them, and `known` records the
  // result as it was before the edit.
  const edited = { ...result, ...answers, known: toKnown(result), id, form }
  const version = { ...edited, modified_time: makeFormattedDate().as('apiPost') }
  const decide = decideOn(form)
  let { success, error } = await here(saveFormResultVersion(version, { decide, reportError: false }))
  // This attempt passes no `decide`, since the page that would ask is gone.
  if (!success && !isHere())
    ({ success, error } = await here(saveFormResultVersion(version, { isLeaving: true })))
  if (!success) {
    void reportApiError({ error, message: errorText(error), showRawError: true })
    return false
  }
  // A version itself takes no e-mail along.
  if (email)
    await here(
      emailFormResult(
        { recipient: email.to, from: AppStore.token?.email, subject: email.subject, body: email.message },
        id,
        crypto.randomUUID(),
      ),
    )
  // The caller forgets the correction and leaves the page only after this has ended.
  await here(DialogStore.open({ title: 'Success', body: 'forms.updateSuccess' }))
  AnalyticsTracker.track('SubmitFormResult', { formId: form.id })
  return true
}
