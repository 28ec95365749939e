import { AppStore } from '#/state/stores/AppStore'
import { findGraphOperationService } from '#/offline/queue/lookups'
import { OfflineStore } from '#/offline/OfflineStore'
import { cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { getDailyLog, getWorkerDayByDate } from '#/data/dashboard/documents'
import { isSameVersion, type TimesheetVersion } from '../merging/mergeTimesheets'
import { toServerVersion } from '../merging/serverVersion'
import { readTimesheet } from '../record/timesheet'
import { fetchSaved } from './fetchSaved'
import { isBehind } from './overtaken'
import { updateDailyLogTimesheet } from './saving'

/** Asks for a day in both its forms. */
export async function refetchDay(date: string): Promise<void> {
  const client = AppStore.graphClient!
  const fetchPolicy = 'network-only'
  await Promise.all([
    client.query({ query: getDailyLog, variables: { startAt: date, endAt: date }, fetchPolicy }),
    client.query({ query: getWorkerDayByDate, variables: { date }, fetchPolicy }),
  ])
}

const DELAY_MS = 4000
const timers = new Map<string, ReturnType<typeof setTimeout>>()

/**
 * Some seconds after the server has taken a change of a timesheet: shows what was done by another device meanwhile, and
 * sends the change again if that device has replaced it without knowing of it.
 */
export function lookAgain(record: string): void {
  clearTimeout(timers.get(record))
  const look = () => {
    timers.delete(record)
    compare(record).catch((error: unknown) => console.error(`[gt]: Unable to look after ${record}:`, error))
  }
  timers.set(record, setTimeout(look, DELAY_MS))
}

async function compare(record: string): Promise<void> {
  const timesheet = readTimesheet(cacheKey(record))
  // The next change looks for itself.
  const isLeft = () => !!findGraphOperationService(record) || OfflineStore.isOffline || !AppStore.sessionReady
  if (!timesheet || isLeft()) return
  const { id, date, timesheetId } = timesheet
  const saved = await fetchSaved(date, (other) => other.timesheetId === timesheetId)
  if (isLeft()) return
  if (saved && isBehind(record, saved)) {
    await updateDailyLogTimesheet(id, undefined, { keepWhenRefused: true })
    return
  }
  const known = dashboardCache().serverVersionOf(record) as TimesheetVersion | undefined
  if (!saved || !known || !isSameVersion(known, toServerVersion(saved)!)) await refetchDay(date)
}
