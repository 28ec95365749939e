import { askOverlappingActivities, getTeamWorker, type WorkedHours } from '#/data/queryapi/reads'
import { taken } from '#/data/queryapi/offline/outcome'
import { t } from '#/foundation/texts/translator'
import { Refused } from '#/offline/queue/outcome'
import { inThisSession } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'

/** None where the server can't be asked such a thing; fails without an answer. */
async function findWork(hours: WorkedHours) {
  try {
    return taken(await askOverlappingActivities(hours, { isQuiet: true })) ?? []
  } catch (error) {
    if (!(error instanceof Refused)) throw error
    console.error('[gt]: Unable to ask for other work at the same time:', error)
    return []
  }
}

/**
 * Whoever writes hours for others can't see all that tells of them: the worker may have a timesheet of their own, or one of
 * another order, another day or another supervisor. Gives whether these hours shall stand beside it. `readKnown` gives the
 * timesheets that are not meant, such as those of an earlier try.
 */
export async function mayStandBesideOthers(
  hours: WorkedHours,
  readKnown: () => Promise<readonly (number | null)[]>,
): Promise<boolean> {
  const here = inThisSession()
  const found = await here(findWork(hours))
  const known = found.length > 0 ? await here(readKnown()) : []
  const others = found.filter(({ timesheet }) => !known.includes(timesheet.id))
  const ids = [...new Set(others.map(({ user }) => user.id))]
  if (ids.length === 0) return true
  const workers = await here(Promise.all(ids.map((id) => getTeamWorker(id, { isQuiet: true }))))
  const names = workers.flatMap((worker) => worker?.full_name ?? []).join(', ')
  return here(
    DialogStore.open({
      title: 'siteDiary.writtenTwice.header',
      rawBody: `${t(`siteDiary.orderOverlappingTimesheet${ids.length === 1 ? '' : 's'}`, ids.length)}: ${names}`,
      OKButton: 'siteDiary.save',
      hasCancel: true,
      keepOpen: true,
    }),
  )
}
