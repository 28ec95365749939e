import type { TimesheetChange } from '#/data/queryapi/writes/payloads'
import type { Email } from '#/forms/email/emailFields'

interface GivenSignature {
  /** A data address. */
  signature: string
  name: string
}

/** One signature for each of the timesheets, which go by e-mail to whoever is named. */
export const getTimesheetSignPayload = (
  ids: readonly (number | string)[],
  email: Email | null,
  { signature, name }: GivenSignature,
): TimesheetChange[] =>
  ids.map((id) => ({
    id: Number(id),
    ...(email?.recipient && { email_summary: email }),
    signature: { image: { data: signature, filename: 'signature.png' }, name },
  }))
