import type { AddTimesheetInput } from '#/data/dashboard/documents'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { t } from '#/foundation/texts/translator'
import { inThisSession } from '#/state/session'
import { refreshSiteDiary } from '../refreshSiteDiary'
import { saveSiteDiary } from '../saveSiteDiary'
import type { Draft } from '../sendOnce'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import { allocationsWithout } from '../untrackedWorkers'

/**
 * Writes timesheets, but no second one for a shift: its worker or another supervisor may have been quicker, and the hours
 * would count twice.
 */
export async function addTimesheets(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  timesheets: AddTimesheetInput[],
  draft: Draft,
): Promise<SaveResult> {
  const here = inThisSession()
  // What an earlier try has left is no one else's.
  const now = draft.unanswered ? undefined : await here(refreshSiteDiary(siteDiaryIdentifier))
  const allocations = (now?.supervisorTrackingAllocations?.trackingAllocations ?? []).filter(({ id }) =>
    timesheets.some(({ allocationId }) => allocationId === id),
  )
  const open = allocationsWithout(now?.supervisorTimesheets?.timesheets ?? [], allocations)
  const written = allocations.length - open.length
  if (written > 0)
    return {
      success: false,
      error: t(`siteDiary.submittedTimesheet${written === 1 ? '' : 's'}`, written),
    }
  return here(saveSiteDiary(siteDiaryIdentifier, { addTimesheets: timesheets }, { draft }))
}
