/*
 * Sends a docket to the recipients of an e-mail form and returns whether it went; a failure is
 * also reported with a message.
 */
import { reportApiError } from '#/data/clients/reportApiError'
import { sendDocketResultEmail } from '#/data/queryapi/writes/docketDocuments'
import type { Email } from '#/forms/email/emailFields'
import { t } from '#/foundation/texts/translator'

/** Tells the user when it could not go. */
export async function emailDocket(
  id: number,
  { recipient, ...letter }: Email,
  draft: string,
): Promise<{ success: boolean }> {
  // Recipients are one text split at commas. Blanks go when sending, so "a, , b" becomes "a" and
  // "b".
  const emails = recipient.split(',').map((address) => address.trim())
  const answer = await sendDocketResultEmail({ id, emails: emails.filter(Boolean), ...letter }, draft)
  // Both must hold: the request succeeded, and the body says that the e-mail did.
  const success = answer.success && answer.body.DigitalDockets.email.success
  if (!success) {
    // The request may succeed while the e-mail fails, and there may be no error then, so the
    // message becomes one.
    const message = t('docket.email.error')
    void reportApiError({ error: answer.error ?? new Error(message), message, showRawError: true })
  }
  return { success }
}
