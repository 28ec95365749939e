import { DateTime } from 'luxon'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { earliestStart, hoursBetween, latestEnd } from '#/util/timeRanges'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { datesAround } from '#/data/dashboard/dailyLogRange'
import { getDailyLog, getWorkerDayByDate, type TimesheetFragment } from '#/data/dashboard/documents'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { getCurrentActivity, isOpen, type TimesheetEntry } from '../record/entries'
import { isOthers } from '../record/isOthers'
import { momentAfterStart, timeWithOffset, withOffsets } from '../record/zones'
import { updateDailyLogTimesheet } from './saving'

/** The timesheets of the days that the device knows: those of My Day around a date, or all of the daily log. */
export function knownTimesheets(date: string): TimesheetFragment[] {
  const cache = dashboardCache()
  if (FeatureFlags.today_is_special.isEnabled())
    return datesAround(DateTime.fromISO(date)).flatMap(
      (day) =>
        cache.readQuery({ query: getWorkerDayByDate, variables: { date: day } })?.workerDay?.timesheets ?? [],
    )
  const days = cache.readQuery({ query: getDailyLog })?.dailyLogs ?? []
  return days.flatMap(({ feed }) => feed ?? []).filter((item) => item.__typename === 'Timesheet')
}

/** The server would refuse it, and the worker could do nothing about that. */
const canChange = ({ completedAt, isApproved, siteDiary }: TimesheetFragment) =>
  !completedAt && !isApproved && !siteDiary?.isClientApproved

type Allocation = NonNullable<TimesheetFragment['trackingAllocation']>
interface Tracked {
  timesheet: TimesheetFragment
  entries: readonly TimesheetEntry[]
  leftAt: string | null
}

/** With their offsets: a worker who has crossed a border has timesheets in two zones. */
const toTracked = (timesheet: TimesheetFragment, allocation: Allocation): Tracked => ({
  timesheet,
  entries: (timesheet.activities ?? []).map((entry) => withOffsets(entry)),
  leftAt: timeWithOffset(allocation, 'checkedOutAt', 'local'),
})

const second = (time: string | null) => Math.floor(Date.parse(time ?? '') / 1000)

/**
 * When an entry has ended that is written as longer: later work elsewhere began, or the worker left the shift on another
 * device.
 */
function endedAt(entry: TimesheetEntry, from: Tracked, tracked: readonly Tracked[]): string | null {
  const { startAt, endAt } = entry
  const isRunning = isOpen(entry) && entry === getCurrentActivity(from.entries)
  const until = isRunning ? from.leftAt : endAt
  if (!startAt || second(until) <= second(startAt)) return null
  // An end at which nothing was tapped was entered by hand, and is the worker's or the office's own word.
  const taps = [from.leftAt, ...tracked.flatMap(({ entries }) => entries.map((other) => other.startAt))]
  const isTapped = taps.some((tap) => second(tap) === second(until))
  if (!isRunning && !(isTapped && !isOthers(from.timesheet))) return null
  const meanwhile = tracked
    .filter((other) => other !== from)
    .flatMap(({ entries }) => entries)
    .filter((other) => second(other.startAt!) > second(startAt) && !(second(other.startAt!) >= second(until)))
  return earliestStart(meanwhile) ?? (isRunning && until ? until : null)
}

/** Whether the work of a shift had been ended before its check-out: by work elsewhere, when the worker forgot to say so. */
function wasEndedByOtherWork(timesheet: TimesheetFragment): boolean {
  const allocation = timesheet.trackingAllocation
  if (!allocation?.checkedOutAt) return false
  const { entries, leftAt } = toTracked(timesheet, allocation)
  return second(latestEnd(entries)) < second(leftAt)
}

/** Hours after the end of a shift. Nobody works on that long: the check-out was forgotten, and tapped when it was noticed. */
const LONGEST_OVERTIME = 4

function wasLeftTooLate({ trackingAllocation: allocation }: TimesheetFragment): boolean {
  const leftAt = allocation && timeWithOffset(allocation, 'checkedOutAt', 'local')
  const endAt = allocation?.shift && withOffsets(allocation.shift).endAt
  return !!leftAt && !!endAt && hoursBetween({ startAt: endAt, endAt: leftAt }) > LONGEST_OVERTIME
}

/** Whether the check-out doesn't tell when the work was over, so that its worker has to. */
export const hasDoubtfulEnd = (timesheet: TimesheetFragment): boolean =>
  wasEndedByOtherWork(timesheet) || wasLeftTooLate(timesheet)

/**
 * Nobody works in two places: who has started somewhere has stopped elsewhere, also where they forgot to say so, or said
 * it on another device. Looks at the tracked timesheets around a date.
 */
export function endOtherRunningTimesheets(date: string): void {
  const tracked = knownTimesheets(date).flatMap((timesheet) =>
    timesheet.trackingAllocation?.checkedInAt ? [toTracked(timesheet, timesheet.trackingAllocation)] : [],
  )
  for (const from of tracked.filter(({ timesheet }) => canChange(timesheet))) {
    const ends = from.entries.flatMap((entry) => {
      const at = endedAt(entry, from, tracked)
      return at ? [{ entry, endAt: momentAfterStart(entry, at) }] : []
    })
    for (const { entry, endAt } of ends) writeCacheFields(cacheId(entry.__typename, entry.id), { endAt })
    if (ends.length > 0) void updateDailyLogTimesheet(from.timesheet.id, undefined, { keepWhenRefused: true })
  }
}
