/*
 * Checks the worker out by writing the end into the dashboard cache first and sending the
 * timesheet afterwards. A single reading of the clock serves the allocation and the activity that
 * is still open. The cache keeps the new values when the save succeeds or the result says it is
 * kept; otherwise the three check-out fields go back to null. The caller gets the result of the
 * save in either case.
 */
import { DateTime } from 'luxon'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { momentAfterStart } from '#/timesheets/record/zones'
import { getCurrentActivity, isOpen } from '#/timesheets/record/entries'
import { readTimesheetOrThrow } from '#/timesheets/record/timesheet'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { endOtherRunningTimesheets } from '#/timesheets/sending/endOtherRunningTimesheets'
import { updateDailyLogTimesheet } from '#/timesheets/sending/saving'
import { getDevicePosition } from './devicePosition'
import { trackedTime } from './trackedTime'

interface CheckOut {
  allocationId: string
  timesheetId: string
}

/**
 * Ends the tracking of an allocation; the timesheet then waits for the worker's review. Refused, it runs on, unless
 * earlier changes were refused with it: then all of them wait to be corrected.
 */
export async function checkOutTrackingAllocation({
  allocationId,
  timesheetId,
}: CheckOut): Promise<SaveResult> {
  const [now, checkedOutAtTz] = trackedTime()
  endOtherRunningTimesheets(readTimesheetOrThrow(timesheetId).date)
  const current = getCurrentActivity(readTimesheetOrThrow(timesheetId).activities ?? [])
  // With no current activity there is no start to respect, so the end is simply now.
  const endAt = current ? momentAfterStart(current, now, 1) : now
  // The later of the two moments wins: with now at 08:00 and endAt at 08:01 the check-out is
  // 08:01, so it doesn't precede the end of the activity.
  const checkedOutAt = DateTime.fromISO(endAt) > DateTime.fromISO(now) ? endAt : now
  const open = current && isOpen(current) ? cacheId(current.__typename, current.id) : undefined
  const openedAt = open && rawRecord(dashboardCache(), open)?.startAt

  const allocation = cacheId('TrackingAllocation', allocationId)
  writeCacheFields(allocation, { checkedOutAt, checkedOutAtTz, checkedOutCoordinates: null })
  if (open) writeCacheFields(open, { endAt })

  // The position is passed as a promise that nobody has awaited here, so finding it doesn't hold
  // up the call.
  const result = await updateDailyLogTimesheet(timesheetId, undefined, { position: getDevicePosition() })
  if (result.success || result.isKept) return result
  writeCacheFields(allocation, { checkedOutAt: null, checkedOutAtTz: null, checkedOutCoordinates: null })
  if (open) writeCacheFields(open, { endAt: openedAt })
  return result
}
