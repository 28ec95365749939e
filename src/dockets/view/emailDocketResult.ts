/*
 * Sends a docket by e-mail from the form's fields, with getEmailRecipient turning the recipient
 * text into the list to send to. The outcome goes back to the caller, and a failure is reported on
 * the way.
 */
import { reportApiError } from '#/data/clients/reportApiError'
import { sendDocketResultEmail } from '#/data/queryapi/writes/docketDocuments'
import type { Email } from '#/forms/email/emailFields'
import { t } from '#/foundation/texts/translator'
import { getEmailRecipient } from '#/util/getEmailRecipient'

/** Tells the user when it could not go. */
export async function emailDocketResult(
  id: number,
  { recipient, ...letter }: Email,
  draft: string,
): Promise<{ success: boolean }> {
  const answer = await sendDocketResultEmail({ id, emails: getEmailRecipient(recipient), ...letter }, draft)
  // A successful request isn't enough, as the body carries its own word on the e-mail.
  const success = answer.success && answer.body.DigitalDockets.email.success
  if (!success) {
    const message = t('docket.email.error')
    // Not awaited, so the form gets its answer without waiting for the report.
    void reportApiError({ error: answer.error ?? new Error(message), message, showRawError: true })
  }
  return { success }
}
