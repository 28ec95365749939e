import { AppStore } from '#/state/stores/AppStore'
import { NoAnswer } from '#/offline/queue/outcome'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { getSavedTimesheets, type SavedTimesheetFragment as Saved } from '#/data/dashboard/documents'
import { toOutcome } from '#/data/dashboard/graphErrors'
import { patchRecord } from '#/data/dashboard/patchRecord'
import { ask } from '#/data/queryapi/writes/findArrived'
import { isoDatePart } from '#/util/dateFormatters'
import { moveBetweenDays } from '../record/days'

/** None when the server does not tell. */
async function told<Row>(answer: Promise<readonly Row[] | null | undefined>): Promise<readonly Row[]> {
  try {
    return (await answer) ?? []
  } catch (error) {
    const outcome = toOutcome(error)
    if (outcome instanceof NoAnswer) throw outcome
    // Hours as this device knows them are better than none.
    console.error('[gt]: Unable to ask for saved timesheets:', error)
    return []
  }
}

/** A day's timesheets as the server has them. */
export const fetchSaved = (date: unknown): Promise<readonly Saved[]> =>
  told(
    AppStore.graphClient!.query({
      query: getSavedTimesheets,
      variables: { date: String(date) },
      fetchPolicy: 'no-cache',
    }).then(({ data }) => data?.workerDay?.timesheets),
  )

/**
 * For a timesheet that its day no longer has: the office may have moved it. Then it moves on the device as well, and the
 * new day is given.
 */
export async function followToNewDay(record: string): Promise<string | undefined> {
  const { date, timesheetId, serverVersion } = rawRecord(dashboardCache(), record) ?? {}
  if (!serverVersion) return undefined
  const question = ask<{ submitted_date: string }>('Timesheets', 'submitted_date', {
    id: Number(timesheetId),
  })
  const [there] = await told(question)
  const day = there && isoDatePart(there.submitted_date)
  if (!day || day === date) return undefined
  patchRecord(record, { date: day })
  moveBetweenDays(cacheKey(record), date, day)
  return day
}
