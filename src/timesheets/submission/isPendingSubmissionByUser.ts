import type { TimesheetFragment } from '#/data/dashboard/documents'

type By = { userId: number } | null
type Signed = Pick<TimesheetFragment, '__typename' | 'statusV2'> & { createdBy: By; modifiedBy: By }

/** A timesheet that waits for the worker's own signature: nobody else has made or changed it. */
export const isPendingSubmissionByUser = <Timesheet extends Signed>(
  item: Timesheet | { __typename: 'TrackingAllocation' },
  userId: number,
): item is Timesheet =>
  item.__typename === 'Timesheet' &&
  item.statusV2 === 'PENDING_SUBMISSION' &&
  Number(item.createdBy?.userId) === Number(userId) &&
  (!item.modifiedBy || Number(item.modifiedBy.userId) === Number(userId))
