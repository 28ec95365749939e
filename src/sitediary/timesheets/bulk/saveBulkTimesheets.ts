/*
 * Carries the edited shifts of a day to the server behind a progress dialog. The inputs are built
 * twice: at once, for the number in the success message, and again inside the task, when the
 * position is known and the activities are filled in. The second list is what is sent, and what
 * the step after success looks through for workers with two timesheets.
 */
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import type { SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'
import { setRecentActivityIds } from '#/data/dashboard/recentActivityIds'
import { t } from '#/foundation/texts/translator'
import { inThisSession } from '#/state/session'
import { collectLabourActivityIds } from '#/timesheets/creation/defaultActivity'
import { withActivities } from '#/timesheets/creation/fillInActivities'
import { toCoordinatesInput } from '#/timesheets/sending/inputs'
import { positionForSave } from '#/timesheets/sending/saving'
import { saveSiteDiary, type Saving } from '../../saveSiteDiary'
import type { SiteDiaryIdentifier } from '../../siteDiaryIdentifier'
import { workOf } from '../../workOf'
import { tellWhoHasTwo } from '../../writtenHours'
import { toTimesheetInputs, type BulkShift } from './bulkShifts'

/** Writes one timesheet for each worker, all in one save. */
export function saveBulkTimesheets(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  siteDiary: SupervisorSiteDiaryFragment,
  shifts: readonly BulkShift[],
  saving: Pick<Saving, 'draft' | 'known'>,
  onSaved: () => void,
): Promise<boolean> {
  // Without a position yet. The count already holds, because it depends on the workers alone and
  // filling in activities adds none.
  let added = toTimesheetInputs(shifts, siteDiary, null)
  const count = added.length
  const messageSuccess = t(`siteDiary.bulkTimesheet${count === 1 ? '' : 's'}.dialog.success.message`)
  return runBehindDialog(
    {
      headerLoading: t('siteDiary.timesheetDetail.dialog.loading.header'),
      messageLoading: t('siteDiary.bulkTimesheets.dialog.loading.message'),
      messageSuccess: `${count} ${messageSuccess}`,
      messageError: t('siteDiary.timesheetDetail.dialog.error.message'),
    },
    async () => {
      const here = inThisSession()
      const position = toCoordinatesInput(await here(positionForSave())) ?? null
      const whole: BulkShift[] = []
      for (const shift of shifts) {
        const activities = await here(withActivities(shift.activities, workOf(siteDiary)))
        // One shift without activities ends the whole save. Nothing has been sent by then, so no
        // part of the day is written alone.
        if (!activities) return { success: false, error: t('timesheet.activityRequired') }
        whole.push({ ...shift, activities })
      }
      // Reached only when each shift has its activities, so a save that stops above leaves the
      // recent ones as they were.
      setRecentActivityIds(collectLabourActivityIds(whole))
      // Assigned to the outer variable, since the success callback reads it there.
      added = toTimesheetInputs(whole, siteDiary, position)
      return here(saveSiteDiary(siteDiaryIdentifier, { addTimesheets: added }, saving))
    },
    () => {
      onSaved()
      tellWhoHasTwo(siteDiaryIdentifier, added)
    },
  )
}
