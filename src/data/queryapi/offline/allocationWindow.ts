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

/** This week and the next, from Monday on. */
export function twoWeeks(): Window {
  const fromDate = DateTime.now().startOf('week')
  return { fromDate, toDate: fromDate.plus({ days: 13 }).endOf('day') }
}

/** The days whose allocations the device keeps. */
export function getOfflineAllocationWindow(): Window {
  if (!FeatureFlags.appEnableDailyLog.isEnabled()) return twoWeeks()
  const { startAt, endAt } = getDailyLogFetchRange(selectedDailyLogDate(), lastFetchedDailyLogRange())
  return { fromDate: DateTime.fromISO(startAt), toDate: DateTime.fromISO(endAt) }
}
