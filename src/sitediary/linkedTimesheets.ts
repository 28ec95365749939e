import { isMe } from '#/state/isMe'
import { earliestStart, latestEnd } from '#/util/dates'
import type {
  SupervisorTimesheetFragment,
  SupervisorTrackingAllocationFragment,
} from '#/data/dashboard/documents'

type Timesheet = Pick<SupervisorTimesheetFragment, 'id' | 'statusV2' | 'createdBy' | 'worker'>

/** Somebody is still working on it, or has not handed it in: a supervisor can't change it yet. */
export function isTimesheetIncomplete({
  statusV2,
  createdBy,
}: Pick<Timesheet, 'statusV2' | 'createdBy'>): boolean {
  if (statusV2 === 'STARTED') return true
  return statusV2 === 'PENDING_SUBMISSION' && !isMe(createdBy)
}

export const isTimesheetApproved = ({ statusV2 }: Pick<Timesheet, 'statusV2'>): boolean =>
  statusV2 === 'APPROVED'

export const getIncompleteTimesheetIds = (timesheets: readonly Timesheet[]): string[] =>
  timesheets.filter(isTimesheetIncomplete).map(({ id }) => id)

export const countWorkersWithIncompleteTimesheets = (timesheets: readonly Timesheet[]): number =>
  new Set(timesheets.filter(isTimesheetIncomplete).map(({ worker }) => worker?.workerId)).size

/** The first start and the last end of a day's work; null where none is known. */
export function getTimesheetsTimeRange(
  timesheets: readonly Pick<SupervisorTimesheetFragment, 'startAt' | 'endAt'>[],
  allocations: readonly Pick<SupervisorTrackingAllocationFragment, 'shift'>[],
): [start: string | null, end: string | null] {
  const ranges = [...timesheets, ...allocations.flatMap(({ shift }) => shift ?? [])]
  return [earliestStart(ranges), latestEnd(ranges)]
}
