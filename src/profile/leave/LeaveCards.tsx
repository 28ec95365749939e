/*
 * Provides the cards that make up the view of a single leave request: dates, details, the
 * response, and a skeleton for the wait. They share `Section` for the frame and `LeaveDetailRow`
 * for a caption over a value. The cards are given plain values and do no reading of their own.
 */
import { IonSkeletonText } from '@ionic/react'
import type { ReactNode } from 'react'
import { FieldRow } from '#/components/kit/FieldRow'
import type { LeaveRequestStatus } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { fullLeaveDates } from './leaveDates'
import { leaveStatusBadge } from './leaveStatusBadge'

type Text = string | null | undefined

/**
 * Headings and titles below are passed as the tail of a key, so `leaveType.label` is looked up
 * under `myprofiles.detailedLeaveRequest`.
 */
const text = (name: string) => t(`myprofiles.detailedLeaveRequest.${name}`)
const bar = (width: string) => <IonSkeletonText animated style={{ width }} />

/**
 * `heading` is the tail of a translation key, not finished text. Without it the list stands alone,
 * as for the dates.
 */
function Section({ heading, children }: { heading?: string; children: ReactNode }) {
  return (
    <section className="leave-section">
      {heading && <h2 className="subtitle-3">{text(heading)}</h2>}
      <div className="card-list">{children}</div>
    </section>
  )
}

const StatusRow = ({ children }: { children: ReactNode }) => (
  <div className="leave-status-row">
    <span className="body-1">{text('status.label')}</span>
    {children}
  </div>
)

/** A caption over a value. */
const LeaveDetailRow = ({ title, value, lines }: { title: string; value: ReactNode; lines?: boolean }) => (
  <FieldRow label={text(title)} noLine={!lines}>
    <div className="body-1 leave-value">{value}</div>
  </FieldRow>
)

/**
 * Null becomes undefined for `fullLeaveDates`; either end may be missing.
 */
export const LeaveDatesCard = ({ startAt, endAt }: { startAt: Text; endAt: Text }) => (
  <Section>
    <FieldRow label={text('leaveDates.label')} noLine>
      <div className="headline-4">
        {fullLeaveDates({ startAt: startAt ?? undefined, endAt: endAt ?? undefined })}
      </div>
    </FieldRow>
  </Section>
)

interface LeaveDetailsCardProps {
  status: LeaveRequestStatus | null
  label: Text
  description: Text
}

/**
 * The line under the type is there to part it from the description. With no description, or an
 * empty one, `lines` is false and the type is the last row, without a line. A null status keeps
 * its row but has no badge.
 */
export const LeaveDetailsCard = ({ status, label, description }: LeaveDetailsCardProps) => (
  <Section heading="details.heading">
    <StatusRow>{status && leaveStatusBadge({ status })}</StatusRow>
    <LeaveDetailRow title="leaveType.label" value={label} lines={!!description} />
    {description && <LeaveDetailRow title="description.label" value={description} />}
  </Section>
)

/**
 * The same pairing as in the details: comments bring both their own row and the line above it.
 */
export const LeaveResponseCard = ({ respondedBy, comments }: { respondedBy: string; comments: Text }) => (
  <Section heading="response.heading">
    <LeaveDetailRow title="response.label" value={respondedBy} lines={!!comments} />
    {comments && <LeaveDetailRow title="comments.label" value={comments} />}
  </Section>
)

/**
 * Built from the same rows as the real cards, so the layout moves little when the values arrive.
 * The widths only vary the look of the bars.
 */
export const LeaveCardsSkeleton = () => (
  <div aria-busy="true">
    <Section>
      <LeaveDetailRow title="leaveDates.label" value={bar('60%')} />
    </Section>
    <Section heading="details.heading">
      <StatusRow>{bar('30%')}</StatusRow>
      <LeaveDetailRow title="leaveType.label" value={bar('50%')} />
    </Section>
  </div>
)
