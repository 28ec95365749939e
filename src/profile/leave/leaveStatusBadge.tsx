import { IonChip } from '@ionic/react'
import type { LeaveRequestStatus } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'

const badges: Record<LeaveRequestStatus, { name: string; text: string }> = {
  PENDING: { name: 'pending', text: 'Pending' },
  APPROVED: { name: 'approved', text: 'Approved' },
  DECLINED: { name: 'declined', text: 'Declined' },
  CANCELLED: { name: 'cancelled', text: 'Cancelled' },
  COMPLETED: { name: 'completed', text: 'Completed' },
  NO_RESPONSE: { name: 'no-response', text: 'No Response' },
}

/** What has become of a request. A status that this version does not know gives an empty chip. */
export function leaveStatusBadge({ status }: { status: LeaveRequestStatus }) {
  const badge = Object.hasOwn(badges, status) ? badges[status] : undefined
  return <IonChip className={badge && `leave-request-status-${badge.name}`}>{badge && t(badge.text)}</IonChip>
}
