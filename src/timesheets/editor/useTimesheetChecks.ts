import { useMemo } from 'react'
import { findOverlappingRange } from '#/util/timeRanges'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { isLabour, isNegativePayableHours, type TimesheetEntry } from '../record/entries'
import {
  findOverlappingLabour,
  getNearbyLabourActivities,
  overlappingTimesheetMessage,
  validateAssetTimes,
} from '../record/overlaps'
import { timesheetZone, withOffsets } from '../record/zones'
import type { ValidateEntry } from './validateTimesheetEntry'

export interface TimesheetChecks {
  /** By entry: the work of another timesheet at the same time. */
  overlappingActivities: Record<string, TimesheetEntry | null>
  /** By asset time: what is wrong with it. */
  assetTimeValidationIssues: Record<string, string[]>
  /** The breaks are longer than the work. */
  invalidBreakTime: boolean
  hasWork: boolean
  hasOverlaps: boolean
  hasInvalidAssetTimes: boolean
  /** Whether an entry that is being edited overlaps another timesheet. */
  onValidateActivitySelect: ValidateEntry
}

function checkOtherTimesheets({ id, date }: TimesheetFragment, entry: TimesheetEntry): string {
  const { startAt, endAt } = withOffsets(entry, timesheetZone(id))
  const overlapping =
    startAt && endAt && findOverlappingRange({ startAt, endAt }, getNearbyLabourActivities(date, id))
  return overlapping ? overlappingTimesheetMessage(overlapping) : ''
}

function check(timesheet: TimesheetFragment): TimesheetChecks {
  const entries = timesheet.activities ?? []
  const overlappingActivities = findOverlappingLabour(entries, timesheet.id)
  const assetTimeValidationIssues = validateAssetTimes(timesheet)
  return {
    overlappingActivities,
    assetTimeValidationIssues,
    invalidBreakTime: isNegativePayableHours(timesheet.payableHours),
    hasWork: entries.some(isLabour),
    hasOverlaps: Object.values(overlappingActivities).some(Boolean),
    hasInvalidAssetTimes: Object.values(assetTimeValidationIssues).some((issues) => issues.length > 0),
    onValidateActivitySelect: (entry) => checkOtherTimesheets(timesheet, entry),
  }
}

/** What stands against saving a timesheet, for its form and its buttons. */
export const useTimesheetChecks = (timesheet: TimesheetFragment | null | undefined): TimesheetChecks | null =>
  useMemo(() => (timesheet ? check(timesheet) : null), [timesheet])
