import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { patchRecord } from '#/data/dashboard/patchRecord'
import { momentFor } from '#/data/dashboard/timesheets/zones'
import { getDevicePosition } from './devicePosition'
import { getCurrentActivity, isOpen } from './timesheetEntries'
import { readTimesheetOrThrow } from './timesheetRecord'
import { type SaveResult, updateDailyLogTimesheet } from './timesheetSaving'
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
  const [checkedOutAt, checkedOutAtTz] = trackedTime()
  const current = getCurrentActivity(readTimesheetOrThrow(timesheetId).activities ?? [])
  const open = current && isOpen(current) ? cacheId(current.__typename, current.id) : undefined
  const openedAt = open && rawRecord(dashboardCache(), open)?.startAt

  const allocation = cacheId('TrackingAllocation', allocationId)
  patchRecord(allocation, { checkedOutAt, checkedOutAtTz, checkedOutCoordinates: null })
  if (open) patchRecord(open, { endAt: momentFor(current!, checkedOutAt) })

  const position = getDevicePosition()
  void position.then(
    (point) =>
      point && patchRecord(allocation, { checkedOutCoordinates: { __typename: 'Coordinates', ...point } }),
  )
  const result = await updateDailyLogTimesheet(timesheetId, undefined, { position })
  if (result.success || result.isKept) return result
  patchRecord(allocation, { checkedOutAt: null, checkedOutAtTz: null, checkedOutCoordinates: null })
  if (open) patchRecord(open, { endAt: openedAt })
  return result
}
