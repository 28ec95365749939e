import { DateTime } from 'luxon'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { selectedDailyLogDate } from '#/data/dashboard/dailyLogRange'
import { findNew, isOfShift, noteBeginning } from '../editing'
import { readTimesheet } from '../record/timesheet'
import { knownTimesheets } from '../sending/endOtherRunningTimesheets'
import { createAllocationTimesheet, createLooseTimesheet } from './creation'
import { openStep } from './openStep'

/** Begins the timesheet of an allocation that is not tracked, or goes on with what was begun. */
export function addAllocationTimesheet(allocationId: string): void {
  const begun = findNew((record) => isOfShift(record, allocationId) && !record.worker)
  if (begun) return openStep('/timesheet/new/:id', begun)
  const id = createAllocationTimesheet(allocationId)
  noteBeginning(id, id, { text: '' })
  openStep('/timesheet/new/:id', id)
}

function beginLooseTimesheet(day: string): string {
  const id = createLooseTimesheet(day)
  noteBeginning(id, id, { text: '', known: knownTimesheets(day).map(({ timesheetId }) => timesheetId) })
  return id
}

/** The same without an allocation; what lies ahead can't have been worked yet. */
export function addLooseTimesheet(date: DateTime): void {
  const day = DateTime.min(date, DateTime.now()).toISODate()!
  const begun = findNew((record) => record.date === day && !record.trackingAllocation && !record.worker)
  const id = begun ?? beginLooseTimesheet(day)
  openStep(readTimesheet(id)?.workerRole ? '/timesheet/new/:id' : '/timesheet/new/site/:id', id)
}

/** The daily log's way to a new timesheet: its day is the selected one from then on. */
export const useLooseTimesheet = () => ({
  loose(date = DateTime.fromISO(selectedDailyLogDate())): void {
    LegacyAnalytics.track('DailyLog', 'List', 'New Loose Timesheet')
    selectedDailyLogDate(date.toISODate()!)
    addLooseTimesheet(date)
  },
})
