import { DateTime } from 'luxon'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { encodeGlobalId } from '#/util/globalId'
import { makeLocalOnlyId, randomLocalNumber } from '#/util/localIds'
import { json, orElse, record } from '#/util/parsers'
import { fixOvernightEnd, minutesBetween } from '#/util/timeRanges'
import {
  type ActivityEntityFragment,
  type AllocationOfTimesheetFragment,
  type LabourFragment,
  type TimesheetFragment,
} from '#/data/dashboard/documents'
import { getRecentActivityIds } from '#/data/dashboard/recentActivityIds'
import { withOffsets } from '../record/zones'
import { autoAddedBreakIds, makeBreak, needsDetailedBreak, setUntimedBreakMinutes } from '../record/breaks'
import {
  makeLabour,
  sortActivitiesByStart,
  splitActivitiesAround,
  type TimesheetEntry,
} from '../record/entries'
import { setAssetTimesFromAssets } from '../record/edits'
import { readAllocationOfTimesheet, writeInProgressTimesheet } from '../record/timesheet'
import { getDefaultActivity } from './defaultActivity'
import { defaultBreakMinutes, getDefaultActivityEndAt, getDefaultActivityStartAt } from './defaultTimes'

const isCheckInAllowed = () => AppStore.settingIsTrue(PlatformSettingKey.allowCheckInOut)

/** Runs from the check-in on, or spans the shift. */
function firstLabourFromAllocation(
  { checkedInAt, shift }: Pick<AllocationOfTimesheetFragment, 'checkedInAt' | 'shift'>,
  activity: ActivityEntityFragment | null,
): LabourFragment {
  if (isCheckInAllowed() && checkedInAt) return makeLabour(checkedInAt, checkedInAt, activity)
  const { startAt, endAt } = withOffsets(shift!)
  return makeLabour(startAt, endAt, activity)
}

const LONGEST_WITHOUT_BREAK = 300

/** The first entry of a new timesheet, with the break in it that the tenant wants added. */
export function addAutoBreak(labour: LabourFragment, date: string): TimesheetEntry[] {
  const isWanted =
    FeatureFlags.payroll_auto_add_break_to_timesheet.isEnabled() &&
    AppStore.settingIsTrue(PlatformSettingKey.payrollAutoAddBreakToTimesheet) &&
    // Else the break is entered by its minutes, and this one would be hidden and counted twice.
    FeatureFlags.daily_log_detailed_break.isEnabled() &&
    defaultBreakMinutes() > 0 &&
    (minutesBetween(labour.startAt, labour.endAt) ?? 0) > LONGEST_WITHOUT_BREAK
  if (!isWanted) return [labour]
  const startAt = getDefaultActivityStartAt(true, date, [labour])
  const times = fixOvernightEnd({ startAt, endAt: getDefaultActivityEndAt(startAt, true) })
  const added = makeBreak({ ...times, minutes: null })
  autoAddedBreakIds([...autoAddedBreakIds(), added.id])
  return sortActivitiesByStart([...splitActivitiesAround(added, [labour]), added])
}

/** A record with all fields of the `timesheet` fragment: one that lacks any can't be read back. */
export function emptyTimesheet(id: string, date: string): TimesheetFragment {
  const { user } = AppStore
  return {
    __typename: 'Timesheet',
    id,
    timesheetId: null,
    date,
    payableHours: 0,
    startAt: null,
    endAt: null,
    statusV2: null,
    isApproved: false,
    completedAt: null,
    signature: null,
    signatureName: null,
    clientSignature: null,
    clientSignatureName: null,
    breakMinutes: null,
    activityCount: 0,
    breakCount: 0,
    location: null,
    coordinates: null,
    site: null,
    siteDiary: null,
    workerRole: null,
    asset: null,
    assetTimes: [],
    activities: [],
    allowances: [],
    comments: '',
    trackingAllocation: null,
    capturedDocket: null,
    digitalDocket: null,
    modifiedBy: null,
    createdBy: user
      ? {
          __typename: 'User',
          id: encodeGlobalId('User', user.user_id)!,
          userId: user.user_id,
          fullName: user.fullName,
        }
      : null,
  }
}

/** Makes the timesheet of an allocation that was not tracked live; gives its id. */
export function createAllocationTimesheet(allocationId: string): string {
  const id = makeLocalOnlyId()
  const allocation = readAllocationOfTimesheet(allocationId)
  if (!allocation?.shift) throw new Error('Could not find allocation')
  const { shift, site, order, asset, checkedInAt } = allocation
  const date = DateTime.fromISO(shift.startAt).toISODate()!
  const activity = getDefaultActivity({
    recentActivityId: getRecentActivityIds()[0],
    projectId: site?.project?.id,
    orderId: order?.orderId,
  })
  const first = firstLabourFromAllocation(allocation, activity ?? null)
  const activities = checkedInAt ? [first] : addAutoBreak(first, date)
  writeInProgressTimesheet({
    ...emptyTimesheet(id, date),
    site,
    workerRole: shift.workerRole,
    asset,
    location: order?.locationOne?.location ?? null,
    trackingAllocation: allocation,
    activities,
  })
  const isTracked = isCheckInAllowed() && checkedInAt
  if (!isTracked && !needsDetailedBreak(activities)) setUntimedBreakMinutes(id, defaultBreakMinutes())
  if (asset) setAssetTimesFromAssets(id, [asset])
  return id
}

const timeOr = (usual: string) =>
  orElse<string>(
    (given) => (DateTime.fromISO(String(given)).isValid ? String(given) : undefined),
    () => usual,
  )
/** The tenant's usual day. */
const toDay = record<{ start_time: string; end_time: string }>({
  start_time: timeOr('07:00'),
  end_time: timeOr('15:00'),
})

/** Makes a timesheet for a date without any allocation; gives its id. */
export function createLooseTimesheet(date: string): string {
  const id = makeLocalOnlyId()
  const today = DateTime.now().toISODate()
  const day = date > today ? today : date
  const setting = AppStore.platformSettings[PlatformSettingKey.orderTasksDefaultTimes]
  const { start_time, end_time } = json(toDay)(setting) ?? toDay({})!
  const at = (time: string) => DateTime.fromISO(`${day}T${time}`).toISO({ suppressMilliseconds: true })!
  const { startAt, endAt } = fixOvernightEnd({ startAt: at(start_time), endAt: at(end_time) })
  const activity = getDefaultActivity({ recentActivityId: getRecentActivityIds()[0] }) ?? null
  writeInProgressTimesheet({
    ...emptyTimesheet(id, day),
    timesheetId: randomLocalNumber(),
    activities: addAutoBreak(makeLabour(startAt, endAt, activity), day),
  })
  if (!FeatureFlags.daily_log_detailed_break.isEnabled()) setUntimedBreakMinutes(id, defaultBreakMinutes())
  return id
}
