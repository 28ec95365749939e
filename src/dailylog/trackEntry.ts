import { dashboardCache } from '#/data/dashboard/dashboardCache'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import { formatLocalDateTime } from '#/data/dashboard/localDateTime'
import { momentAfterStart } from '#/timesheets/record/zones'
import { getSystemBreakActivity, makeBreak } from '#/timesheets/record/breaks'
import { makeLabour } from '#/timesheets/record/entries'
import { fetchDefaultActivity, fetchSystemBreakActivity } from '#/timesheets/creation/defaultActivity'
import { getCurrentActivity, isBreak, isOpen, type TimesheetEntry } from '#/timesheets/record/entries'
import { appendActivity, endCurrentActivity, evictActivity } from '#/timesheets/record/edits'
import { readTimesheetOrThrow } from '#/timesheets/record/timesheet'
import { endOtherRunningTimesheets } from '#/timesheets/sending/endOtherRunningTimesheets'
import { updateDailyLogTimesheet } from '#/timesheets/sending/saving'
import { getDevicePosition } from './devicePosition'
import { trackedTime } from './trackedTime'

/** Starts a work entry now, in a timesheet that is being tracked. */
export async function trackLabour(
  timesheetId: string,
  activity: ActivityEntityFragment | null,
): Promise<void> {
  const done = activity ?? (await fetchDefaultActivity())
  await track(timesheetId, (at) => makeLabour(at, at, done))
}

export async function trackBreak(timesheetId: string): Promise<void> {
  // A break without its activity would not be sent.
  if (!getSystemBreakActivity()) await fetchSystemBreakActivity()
  await track(timesheetId, (at) => makeBreak({ startAt: at, endAt: at, minutes: null }))
}

/** The new entry begins where the running one ends. What the server makes of it shows later, if it refuses. */
async function track(timesheetId: string, makeEntry: (at: string) => TimesheetEntry): Promise<void> {
  const [now] = trackedTime()
  const { date } = readTimesheetOrThrow(timesheetId)
  // Another device may have ended this work by work elsewhere.
  endOtherRunningTimesheets(date)
  const current = getCurrentActivity(readTimesheetOrThrow(timesheetId).activities ?? [])
  const at = current ? momentAfterStart(current, now) : now
  dashboardCache().batch({
    update() {
      // Begun in this very second, it would never end.
      if (current?.startAt === formatLocalDateTime(at)) evictActivity(current.id, isBreak(current))
      // Work that was ended elsewhere is taken up again.
      else if (!current || isOpen(current)) endCurrentActivity(timesheetId, at)
      appendActivity(timesheetId, makeEntry(at))
    },
  })
  endOtherRunningTimesheets(date)
  const position = getDevicePosition()
  await updateDailyLogTimesheet(timesheetId, undefined, { keepWhenRefused: true, position })
}
