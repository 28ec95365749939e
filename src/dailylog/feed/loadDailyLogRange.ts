import { getFetchPolicy } from '#/data/dashboard/cachePersistence'
import { type DateRange, getDailyLogFetchRange } from '#/data/dashboard/dailyLogRange'
import { getDailyLog } from '#/data/dashboard/documents'
import { AppStore } from '#/state/stores/AppStore'

/** Brings days up to date on the device; false when there was no answer. */
export async function loadDailyLogRange(
  { startAt, endAt }: DateRange,
  fetchPolicy: ReturnType<typeof getFetchPolicy> = getFetchPolicy(getDailyLog),
): Promise<boolean> {
  try {
    await AppStore.graphClient!.query({ query: getDailyLog, variables: { startAt, endAt }, fetchPolicy })
    return true
  } catch (error) {
    console.error('[gt]: Unable to load days of the daily log:', error)
    return false
  }
}

/** Asks the server for a day and those around it, whatever the device has of them. */
export function refreshDaysAround(date: string): Promise<boolean> {
  return loadDailyLogRange(getDailyLogFetchRange(date), 'network-only')
}
