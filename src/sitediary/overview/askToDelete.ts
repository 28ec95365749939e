import { alertCircleOutline } from 'ionicons/icons'
import { openGlobalDialog } from '#/components/kit/openGlobalDialog'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import { repeatable } from '#/data/clients/ApiClient'
import { deleteSD } from '#/data/dashboard/documents'
import { runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import { t } from '#/foundation/texts/translator'
import { inThisSession } from '#/state/session'
import { refreshSiteDiary } from '../refreshSiteDiary'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import type { SiteDiaryData } from '../useSiteDiary'
import { leaveSiteDiary } from './leaveSiteDiary'

const icon = { icon: alertCircleOutline, color: 'danger' }
const text = (name: string) => t(`siteDiary.dialog.delete.${name}`)

async function sendDeletion(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  siteDiaryId: string,
): Promise<SaveResult> {
  const here = inThisSession()
  const result = await here(runMutation(deleteSD, { variables: { siteDiaryId }, sending: repeatable }))
  const now = result.isUnanswered && (await here(refreshSiteDiary(siteDiaryIdentifier)))
  return now && now.supervisorSiteDiary?.id !== siteDiaryId ? { success: true } : result
}

const deleteDiary = (siteDiaryIdentifier: SiteDiaryIdentifier, siteDiaryId: string) =>
  runBehindDialog(
    {
      headerLoading: text('headerLoading'),
      headerSuccess: text('headerSuccess'),
      messageSuccess: text('messageSuccess'),
      headerError: text('headerError'),
      messageError: text('errorMessage'),
    },
    () => sendDeletion(siteDiaryIdentifier, siteDiaryId),
    leaveSiteDiary,
  )

/** What the office has approved or paid can't be taken away from here. */
export function askToDelete(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  { siteDiary, linkedTimesheets }: SiteDiaryData,
): void {
  if (linkedTimesheets.some(({ isApproved, isProcessed }) => isApproved || isProcessed))
    return openGlobalDialog({
      header: text('error.headerConfirm'),
      message: text('error.messageConfirm'),
      icon,
      primaryButton: { text: t('Ok') },
    })
  const kind = siteDiary?.status === 'APPROVED' ? 'approved' : 'inProgressOrSubmitted'
  openGlobalDialog({
    header: text(`warning.${kind}.headerConfirm`),
    message: text(`warning.${kind}.messageConfirm`),
    secondaryMessage: text(`warning.${kind}.messageConfirmSecondary`),
    icon,
    primaryButton: {
      text: t('dialog.confirm'),
      onClick: () => void (siteDiary?.id && deleteDiary(siteDiaryIdentifier, siteDiary.id)),
    },
    secondaryButton: { text: t('dialog.cancel') },
  })
}
