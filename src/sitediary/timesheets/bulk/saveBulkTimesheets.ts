import { runBehindDialog } from '#/components/kit/runBehindDialog'
import type { SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'
import { setRecentActivityIds } from '#/data/dashboard/recentActivityIds'
import { t } from '#/foundation/texts/translator'
import { inThisSession } from '#/state/session'
import { collectLabourActivityIds } from '#/timesheets/creation/defaultActivity'
import { toCoordinatesInput } from '#/timesheets/sending/inputs'
import { positionForSave } from '#/timesheets/sending/saving'
import { saveSiteDiary } from '../../saveSiteDiary'
import type { SiteDiaryIdentifier } from '../../siteDiaryIdentifier'
import { toTimesheetInputs, type BulkShift } from './bulkShifts'

/** Writes one timesheet for each worker, all in one save. */
export function saveBulkTimesheets(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  siteDiary: SupervisorSiteDiaryFragment,
  shifts: readonly BulkShift[],
  draft: string,
  onSaved: () => void,
): Promise<boolean> {
  const count = toTimesheetInputs(shifts, siteDiary, null).length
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
      setRecentActivityIds(collectLabourActivityIds(shifts))
      const addTimesheets = toTimesheetInputs(shifts, siteDiary, position)
      return here(saveSiteDiary(siteDiaryIdentifier, { addTimesheets }, { draft }))
    },
    onSaved,
  )
}
