import type { TimesheetFragment } from '#/data/dashboard/documents'

/** A timesheet that waits for the worker's own signature: nobody else has made or changed it. */
export const isPendingSubmissionByUser = (
  item: TimesheetFragment | { __typename: 'TrackingAllocation' },
  userId: number,
): item is TimesheetFragment =>
  item.__typename === 'Timesheet' &&
  item.statusV2 === 'PENDING_SUBMISSION' &&
  Number(item.createdBy?.userId) === Number(userId) &&
  (!item.modifiedBy || Number(item.modifiedBy.userId) === Number(userId))
