import { DateTime } from 'luxon'
import { earliestStart } from '#/util/timeRanges'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { datesAround } from '#/data/dashboard/dailyLogRange'
import { getDailyLog, getWorkerDayByDate, type TimesheetFragment } from '#/data/dashboard/documents'
import { endCurrentActivity } from '#/timesheets/record/endCurrentActivity'
import { getCurrentActivity, isTimed, isTimesheetInProgress } from '#/timesheets/record/entries'
import { readTimesheetOrThrow } from '#/timesheets/record/timesheet'
import { updateDailyLogTimesheet } from '#/timesheets/sending/saving'

/** The timesheets of the days that the device knows: those of My Day around a date, or all of the daily log. */
function knownTimesheets(date: string): TimesheetFragment[] {
  const cache = dashboardCache()
  if (FeatureFlags.today_is_special.isEnabled())
    return datesAround(DateTime.fromISO(date)).flatMap(
      (day) =>
        cache.readQuery({ query: getWorkerDayByDate, variables: { date: day } })?.workerDay?.timesheets ?? [],
    )
  const days = cache.readQuery({ query: getDailyLog })?.dailyLogs ?? []
  return days.flatMap(({ feed }) => feed ?? []).filter((item) => item.__typename === 'Timesheet')
}

/**
 * Nobody works in two places: who starts here has stopped elsewhere, also where they forgot to say so. That was when
 * the work here began, though the app may have been closed before it could note it.
 */
export function endOtherRunningTimesheets(endAt: string, timesheetId: string): void {
  const { date, activities } = readTimesheetOrThrow(timesheetId)
  const running = knownTimesheets(date).filter(
    (timesheet) => timesheet.id !== timesheetId && isTimesheetInProgress(timesheet),
  )
  for (const { id, activities: others } of running) {
    const { startAt } = getCurrentActivity(others ?? [])!
    const later = (activities ?? []).filter((entry) => isTimed(entry) && entry.startAt > startAt!)
    endCurrentActivity(id, earliestStart(later) ?? endAt)
  }
  for (const { id } of running) void updateDailyLogTimesheet(id, undefined, { keepWhenRefused: true })
}
