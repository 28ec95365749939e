import type { SavedTimesheetFragment } from '#/data/dashboard/documents'
import type { TimeRange } from '#/util/timeRanges'
import { toActivityTimeInputs, toAssetTimeInputs, toDocketInput } from '../sending/inputs'
import type { TimesheetVersion } from './mergeTimesheets'

const toRange = ({ startAt, endAt }: Partial<Record<keyof TimeRange, string | null>>) =>
  startAt && endAt ? { startAt, endAt } : null

/** A timesheet as an answer of the server has it; nothing when the answer holds only a part. */
export function toServerVersion(timesheet: SavedTimesheetFragment): TimesheetVersion | undefined {
  const { comments, location, workerRole, assetTimes, activities, allowances, digitalDocket } = timesheet
  if (digitalDocket === undefined) return undefined
  return {
    comments,
    location,
    workerRoleId: workerRole?.workerRoleId,
    assetTimes: toAssetTimeInputs(assetTimes, toRange),
    activityTimes: toActivityTimeInputs(activities, toRange),
    allowances: (allowances ?? []).map(({ allowanceId }) => ({ allowanceId })),
    capturedDocket: toDocketInput(timesheet),
    digitalDocketId: digitalDocket?.id ?? null,
    leftAt: timesheet.trackingAllocation?.checkedOutAt,
  }
}
