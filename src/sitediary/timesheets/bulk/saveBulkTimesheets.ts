import { runBehindDialog } from '#/components/kit/runBehindDialog'
import type { SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'
import { setRecentActivityIds } from '#/data/dashboard/recentActivityIds'
import { t } from '#/foundation/texts/translator'
import { inThisSession } from '#/state/session'
import { collectLabourActivityIds } from '#/timesheets/creation/defaultActivity'
import { toCoordinatesInput } from '#/timesheets/sending/inputs'
import { positionForSave } from '#/timesheets/sending/saving'
import type { Draft } from '../../sendOnce'
import type { SiteDiaryIdentifier } from '../../siteDiaryIdentifier'
import { addTimesheets } from '../addTimesheets'
import { toTimesheetInputs, type BulkShift } from './bulkShifts'

/** Writes one timesheet for each worker, all in one save. */
export function saveBulkTimesheets(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  siteDiary: SupervisorSiteDiaryFragment,
  shifts: readonly BulkShift[],
  draft: Draft,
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
      return here(addTimesheets(siteDiaryIdentifier, toTimesheetInputs(shifts, siteDiary, position), draft))
    },
    onSaved,
  )
}
