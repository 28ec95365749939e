import { DateTime } from 'luxon'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { hasScreen } from '#/state/navigation/routes'
import { makeLocalOnlyId } from '#/util/localIds'
import { cacheId } from '#/data/dashboard/cacheId'
import { selectedDailyLogDate } from '#/data/dashboard/dailyLogRange'
import { createAllocationTimesheet, createLooseTimesheet } from './creation'

/** Begins the timesheet of an allocation that is not tracked. */
export function addAllocationTimesheet(allocationId: string): void {
  // The shift would be hidden behind a timesheet that nobody can fill in.
  if (!hasScreen('/timesheet/new/:id')) return RouteStore.push('/timesheet/new/:id', { id: allocationId })
  const id = createAllocationTimesheet({
    cacheIdentity: cacheId('TrackingAllocation', allocationId),
    timesheetId: makeLocalOnlyId(),
    coordinates: null,
  })
  RouteStore.push('/timesheet/new/:id', { id })
}

/** Begins a timesheet without an allocation; what lies ahead can't have been worked yet. */
export function addLooseTimesheet(date: DateTime): void {
  if (!hasScreen('/timesheet/new/site/:id')) return RouteStore.push('/timesheet/new/site/:id', { id: '0' })
  const id = createLooseTimesheet(date.toISODate()!)
  RouteStore.push('/timesheet/new/site/:id', { id })
}

/** The daily log's way to a new timesheet: its day is the selected one from then on. */
export const useLooseTimesheet = () => ({
  loose(date = DateTime.fromISO(selectedDailyLogDate())): void {
    LegacyAnalytics.track('DailyLog', 'List', 'New Loose Timesheet')
    selectedDailyLogDate(date.toISODate()!)
    addLooseTimesheet(date)
  },
})
