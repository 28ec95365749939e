import { IonChip } from '@ionic/react'
import type { LeaveRequestStatus } from '#/data/dashboard/documents'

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
  return <IonChip className={badge && `leave-request-status-${badge.name}`}>{badge?.text}</IonChip>
}
