import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { findGraphOperationService } from '#/offline/queue/lookups'
import { NoAnswer } from '#/offline/queue/outcome'
import { OfflineStore } from '#/offline/OfflineStore'
import { isTabInUse } from '#/offline/tabInUse'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { getDailyLog, getWorkerDayByDate, type SavedTimesheetFragment } from '#/data/dashboard/documents'
import { isSameVersion, type TimesheetVersion, toServerVersion } from '../merging/mergeTimesheets'
import { recomputeDailyWorkerHours } from '../record/days'
import { readTimesheet } from '../record/timesheet'
import { fetchSaved } from './fetchSaved'
import { endOtherRunningTimesheets, knownTimesheets } from './endOtherRunningTimesheets'
import { isReplaced } from './replacedWrites'
import { updateDailyLogTimesheet } from './saving'
import { isoDatePart } from '#/util/dateFormatters'

/** Asks for a day in both its forms. */
export async function refetchDay(date: string): Promise<void> {
  const client = AppStore.graphClient!
  const fetchPolicy = 'network-only'
  await Promise.all([
    client.query({ query: getDailyLog, variables: { startAt: date, endAt: date }, fetchPolicy }),
    client.query({ query: getWorkerDayByDate, variables: { date }, fetchPolicy }),
  ])
  recomputeDailyWorkerHours(date)
}

/** Two devices that look in the same moment would replace each other's changes again. */
const delay = () => 4000 * (1 + Math.random())
const timers = new Map<string, ReturnType<typeof setTimeout>>()

/**
 * Some seconds after the server has taken a change of a timesheet: shows what was done by another device meanwhile, and
 * sends the change again if that device has replaced it without knowing of it.
 */
export function checkOtherDevicesSoon(record: string): void {
  const { date, trackingAllocation } = readTimesheet(cacheKey(record)) ?? {}
  // Who comes to a night shift after midnight finds it on the day before.
  const startAt = trackingAllocation?.shift?.startAt
  for (const day of new Set([date, startAt && isoDatePart(startAt)])) if (day) checkDaySoon(day)
}

/** A server that does not answer is left alone longer each time. */
const MOST_PATIENT = 6

function checkDaySoon(date: string, unanswered = 0): void {
  clearTimeout(timers.get(date))
  const look = () => {
    timers.delete(date)
    compare(date).catch((error: unknown) => {
      if (error instanceof NoAnswer && !OfflineStore.isOffline) checkDaySoon(date, unanswered + 1)
      else console.error(`[gt]: Unable to look again at ${date}:`, error)
    })
  }
  timers.set(date, setTimeout(look, delay() * 2 ** Math.min(unanswered, MOST_PATIENT)))
}

/** In a tab that was left, what is done would take the worker away from the other one. */
const mayLook = () => !OfflineStore.isOffline && AppStore.sessionReady && isTabInUse()

const compare = (date: string) =>
  whileSessionLasts(async (here) => {
    if (!mayLook()) return
    const saved = await here(fetchSaved(date))
    if (!mayLook()) return
    const ids = new Map(knownTimesheets(date).map(({ timesheetId, id }) => [timesheetId, id]))
    const recordOf = ({ timesheetId }: SavedTimesheetFragment) =>
      cacheId('Timesheet', ids.get(timesheetId) ?? '')
    const isShown = (timesheet: SavedTimesheetFragment) => {
      const known = dashboardCache().serverVersionOf(recordOf(timesheet)) as TimesheetVersion | undefined
      return !!known && isSameVersion(known, toServerVersion(timesheet)!)
    }
    const replaced = saved.filter((timesheet) => isReplaced(recordOf(timesheet), timesheet)).map(recordOf)
    for (const record of replaced)
      // What still waits looks for itself when it is sent.
      if (!findGraphOperationService(record))
        void updateDailyLogTimesheet(cacheKey(record), undefined, { keepWhenRefused: true })
    if (replaced.length === 0 && !saved.every(isShown)) await here(refetchDay(date))
    endOtherRunningTimesheets(date)
  })
