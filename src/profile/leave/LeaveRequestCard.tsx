/*
 * Draws one leave request as a tappable row with its type, dates, status and comments, and opens
 * the request's own page on a tap.
 */
import { IonItem, IonLabel } from '@ionic/react'
import { Divider } from '#/components/kit/Divider'
import type { LeaveRequestFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { shortLeaveDates } from './leaveDates'
import { leaveStatusBadge } from './leaveStatusBadge'

export function LeaveRequestCard({ leaveRequest }: { leaveRequest: LeaveRequestFragment }) {
  // The values from the server can be absent, so each part is drawn on its own condition. The
  // short dates need both ends: with a start but no end, that line stays empty. The divider
  // belongs to the comments and goes when there are none.
  const { id, type, status, startAt, endAt, comments } = leaveRequest
  return (
    <IonItem
      button
      detail
      lines="none"
      className="leave-request-card card-list-item-border"
      onClick={() => RouteStore.push('/profile/leaveRequests/:id', { id })}
    >
      <IonLabel>
        <div className="leave-request-card-head">
          <div>
            <div className="caption">{type?.label}</div>
            <div className="body-1">{startAt && endAt && shortLeaveDates({ startAt, endAt })}</div>
          </div>
          {status && leaveStatusBadge({ status })}
        </div>
        {comments && (
          <>
            <Divider />
            <div className="caption">{t('Comments')}</div>
            <div className="body-3 two-row-word-wrap">{comments}</div>
          </>
        )}
      </IonLabel>
    </IonItem>
  )
}
