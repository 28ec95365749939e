import { DateTime } from 'luxon'
import { scheduleCheckOutReminder } from '#/state/reminders/allocationReminders'
import { makeLocalOnlyId } from '#/util/localIds'
import { cacheId } from '#/data/dashboard/cacheId'
import {
  type ActivityEntityFragment,
  type AllocationOfTimesheetFragment,
  saveDailyLogTimesheet,
  type TimesheetFragment,
} from '#/data/dashboard/documents'
import { saveRecentRecords } from '#/data/dashboard/recentRecords'
import { queued, runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import {
  evictInProgressTimesheet,
  readAllocationOfTimesheet,
  type WithAllocation,
  writeTimesheet,
} from '#/timesheets/record/timesheet'
import { t } from '#/foundation/texts/translator'
import { emptyTimesheet } from '#/timesheets/creation/creation'
import { makeLabour } from '#/timesheets/record/entries'
import { endOtherRunningTimesheets } from '#/timesheets/sending/endOtherRunningTimesheets'
import { toAddTimesheetInput } from '#/timesheets/sending/inputs'
import { getDevicePosition } from './devicePosition'
import { trackedTime } from './trackedTime'

interface CheckIn {
  /** The allocation's global id. */
  allocationId: string
  activity: ActivityEntityFragment
}

/** Starts the timesheet of an allocation with one running activity. Without a connection it waits to be sent. */
export async function checkInTrackingAllocation({ allocationId, activity }: CheckIn): Promise<SaveResult> {
  const allocation = readAllocationOfTimesheet(allocationId)
  if (!allocation) throw new Error('Could not find allocation')
  const [checkedInAt, checkedInAtTz] = trackedTime()
  const timesheet = buildCheckInTimesheet(allocation, checkedInAt, activity)
  const input = toAddTimesheetInput(timesheet, { ...allocation, checkedInAt, checkedInAtTz })
  if (!input.clientId || !input.workerRoleId) throw new Error('Missing Timesheet data')
  const timesheetCacheId = cacheId('Timesheet', timesheet.id)
  writeTimesheet(timesheet)
  const { success, error } = await runMutation(saveDailyLogTimesheet, {
    variables: { input },
    sending: queued,
    context: {
      timesheetCacheId,
      inputToCome: getDevicePosition().then((point) => point && { coordinates: point }),
    },
  })
  if (!success) {
    evictInProgressTimesheet(timesheet.id)
    return { success, error }
  }
  followUp(allocation, timesheet)
  // Who is told so finds it after a crash, and the other work ended.
  await saveRecentRecords(timesheetCacheId)
  return { success }
}

function buildCheckInTimesheet(
  allocation: AllocationOfTimesheetFragment,
  checkedInAt: string,
  activity: ActivityEntityFragment,
): WithAllocation<TimesheetFragment> {
  return {
    ...emptyTimesheet(makeLocalOnlyId(), DateTime.fromISO(checkedInAt).toISODate()!),
    site: allocation.site,
    workerRole: allocation.shift?.workerRole ?? null,
    asset: allocation.asset,
    location: allocation.order?.locationOne?.location ?? null,
    trackingAllocation: allocation,
    activities: [makeLabour(checkedInAt, checkedInAt, activity)],
  }
}

/** The worker is checked in by now, whatever becomes of this. */
function followUp(
  { trackingAllocationId, shift, site }: AllocationOfTimesheetFragment,
  { date }: Pick<TimesheetFragment, 'date'>,
) {
  try {
    endOtherRunningTimesheets(date)
  } catch (error) {
    console.error('[gt]: Unable to end the other timesheets:', error)
  }
  void scheduleCheckOutReminder({
    allocationDbId: trackingAllocationId,
    shiftStartAt: shift?.startAt ?? '',
    shiftEndAt: shift?.endAt ?? '',
    title: site?.name ?? '',
    body: t('allocation.checkOutNotification'),
  })
}
