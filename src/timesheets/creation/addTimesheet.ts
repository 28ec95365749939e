import { DateTime } from 'luxon'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { makeLocalOnlyId } from '#/util/localIds'
import { cacheId } from '#/data/dashboard/cacheId'
import { selectedDailyLogDate } from '#/data/dashboard/dailyLogRange'
import { createAllocationTimesheet, createLooseTimesheet } from './creation'
import { openStep } from './openStep'

/** Begins the timesheet of an allocation that is not tracked. */
export function addAllocationTimesheet(allocationId: string): void {
  const id = createAllocationTimesheet({
    cacheIdentity: cacheId('TrackingAllocation', allocationId),
    timesheetId: makeLocalOnlyId(),
    coordinates: null,
  })
  openStep('/timesheet/new/:id', id)
}

/** Begins a timesheet without an allocation; what lies ahead can't have been worked yet. */
export function addLooseTimesheet(date: DateTime): void {
  const id = createLooseTimesheet(date.toISODate()!)
  openStep('/timesheet/new/site/:id', id)
}

/** The daily log's way to a new timesheet: its day is the selected one from then on. */
export const useLooseTimesheet = () => ({
  loose(date = DateTime.fromISO(selectedDailyLogDate())): void {
    LegacyAnalytics.track('DailyLog', 'List', 'New Loose Timesheet')
    selectedDailyLogDate(date.toISODate()!)
    addLooseTimesheet(date)
  },
})
