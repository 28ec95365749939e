import { t } from '#/foundation/texts/translator'
import type { LegacyTimesheet } from './records'

/** Why nobody may change or sign a timesheet any more. The app offers neither, but may not have known. */
export function whyClosed(timesheet: LegacyTimesheet): string | undefined {
  const { is_approved, signature, signature_name, user } = timesheet
  const worker = user?.full_name ?? ''
  if (is_approved) return t('timesheet.isApproved', worker)
  return signature ? t('timesheet.isSigned', worker, signature_name || 'N/A') : undefined
}
