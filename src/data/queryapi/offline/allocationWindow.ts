import { DateTime } from 'luxon'
import { FeatureFlags } from '#/state/flags/featureFlags'
import {
  getDailyLogFetchRange,
  lastFetchedDailyLogRange,
  selectedDailyLogDate,
} from '../../dashboard/dailyLogRange'

interface Window {
  fromDate: DateTime
  toDate: DateTime
}

/** This week and the next, and the Sunday before them: who works that night checks out on Monday. */
export function twoWeeks(): Window {
  const monday = DateTime.now().startOf('week')
  return { fromDate: monday.minus({ days: 1 }), toDate: monday.plus({ days: 13 }).endOf('day') }
}

/** The days whose allocations the device keeps. */
export function getOfflineAllocationWindow(): Window {
  if (!FeatureFlags.appEnableDailyLog.isEnabled()) return twoWeeks()
  const { startAt, endAt } = getDailyLogFetchRange(selectedDailyLogDate(), lastFetchedDailyLogRange())
  return { fromDate: DateTime.fromISO(startAt), toDate: DateTime.fromISO(endAt) }
}
