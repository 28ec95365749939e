import { t } from '#/foundation/texts/translator'
import { inThisSession } from '#/state/session'
import { unlessRefused } from '../writing/unlessRefused'
import { taken } from './offline/outcome'
import type { OfflineTimesheet } from './offline/timesheetFields'
import { askOverlappingActivities, getTeamWorker, type WorkedHours } from './reads'

/** What these timesheets tell of, each with its worker. */
export const hoursOf = (timesheets: readonly OfflineTimesheet[]): WorkedHours => ({
  datetimeRanges: timesheets.flatMap(({ user, timesheet_activities }) =>
    timesheet_activities.flatMap(({ start_time: startDatetime, end_time: endDatetime }) =>
      startDatetime && endDatetime ? { startDatetime, endDatetime, userId: user?.id } : [],
    ),
  ),
})

/** None where the server can't be asked such a thing; fails without an answer. */
async function findWork(hours: WorkedHours) {
  if (hours.datetimeRanges.length === 0) return []
  const ask = async () => taken(await askOverlappingActivities(hours, { isQuiet: true }))
  return (await unlessRefused('other work at the same time', ask)) ?? []
}

/**
 * Whoever writes hours for others can't see all that tells of them: the worker may have a timesheet of their own, or one of
 * another order, another day or another supervisor. Tells whose these are, in words; nothing when there are none. `readKnown`
 * gives the timesheets that are not meant, such as those of an earlier try.
 */
export async function tellOtherWork(
  hours: WorkedHours,
  readKnown: () => Promise<readonly (number | null)[]>,
): Promise<string | undefined> {
  const here = inThisSession()
  const found = await here(findWork(hours))
  const known = found.length > 0 ? await here(readKnown()) : []
  const others = found.filter(({ timesheet }) => !known.includes(timesheet.id))
  const ids = [...new Set(others.map(({ user }) => user.id))]
  if (ids.length === 0) return undefined
  const workers = await here(Promise.all(ids.map((id) => getTeamWorker(id, { isQuiet: true }))))
  const names = workers.flatMap((worker) => worker?.full_name ?? []).join(', ')
  return `${t(`siteDiary.orderOverlappingTimesheet${ids.length === 1 ? '' : 's'}`, ids.length)}: ${names}`
}
