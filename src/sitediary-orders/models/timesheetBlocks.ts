import type { SubmittedSiteDiary, SupervisorAllocation } from '#/data/queryapi/records'
import { toClockTimes } from './activityEntries'
import { timeRangeFromDateTimes } from './diaryTime'
import { workerOf, type Named, type TimeBlock } from './TimeBlock'

type SubmittedTimesheet = SubmittedSiteDiary['timesheets'][number]
type Worked = NonNullable<SupervisorAllocation['timesheet']>
type Person = { id: number; full_name: string } | null

const author = (person: Person): Named => ({ id: person?.id ?? 0, name: person?.full_name ?? '' })

/** Which timesheet of the server it is. */
export const timesheetOf = (timesheet: Worked): TimeBlock['timesheet'] => ({
  id: timesheet.id,
  isApproved: timesheet.is_approved,
  createdBy: author(timesheet.created_by),
  modifiedBy: author(timesheet.modified_by ?? timesheet.created_by),
  said: JSON.stringify([
    timesheet.start_datetime,
    timesheet.end_datetime,
    timesheet.break_time,
    timesheet.activities.map(({ activity, ...times }) => [
      times.start_datetime,
      times.end_datetime,
      activity.id,
    ]),
    ...[timesheet.allowances, timesheet.assets].map((things) => things.map(({ id }) => id)),
  ]),
})

/** What a timesheet tells of its worker's time. */
export const ownTimes = (timesheet: Worked, date: string, utcOffset: number) => ({
  time: timeRangeFromDateTimes(date, toClockTimes(timesheet, utcOffset), timesheet.break_time ?? undefined),
  allowances: timesheet.allowances,
  asset: timesheet.assets[0] ?? null,
  otherAssets: timesheet.assets.slice(1),
  activities: timesheet.activities.map((entry) => toClockTimes(entry, utcOffset)),
  timesheet: timesheetOf(timesheet),
})

export const timeBlockFromTimesheet = (
  timesheet: SubmittedTimesheet,
  date: string,
  utcOffset: number,
): TimeBlock => ({
  worker: workerOf(timesheet.user),
  ...ownTimes(timesheet, date, utcOffset),
  allocation: timesheet.allocation ? { id: timesheet.allocation.id } : undefined,
  workItems: timesheet.workItemCodes.map(({ workItemCode, startTime, endTime }) => ({
    code: workItemCode,
    time: timeRangeFromDateTimes(
      date,
      toClockTimes({ start_datetime: startTime, end_datetime: endTime }, utcOffset),
    ),
  })),
})
