import { alertCircleOutline } from 'ionicons/icons'
import { openGlobalDialog } from '#/components/kit/openGlobalDialog'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import { decideAgain } from '#/data/writing/asShown'
import { decided } from '#/data/clients/ApiClient'
import { deleteSD } from '#/data/dashboard/documents'
import { runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import { tryReading } from '#/data/reading/reading'
import { t } from '#/foundation/texts/translator'
import { whileSessionLasts } from '#/state/session'
import { contentOf, signersOf } from '../diaryContent'
import { type DiaryAnswer, readSiteDiary, shownSiteDiary } from '../readSiteDiary'
import { whyNotSaved } from '../saveSiteDiary'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import { leaveSiteDiary } from './leaveSiteDiary'

const icon = { icon: alertCircleOutline, color: 'danger' }
const text = (name: string) => t(`siteDiary.dialog.delete.${name}`)

const isSettled = ({ supervisorTimesheets }: DiaryAnswer): boolean =>
  !!supervisorTimesheets?.timesheets?.some(
    ({ siteDiaryId, isApproved, isProcessed }) => siteDiaryId && (isApproved || isProcessed),
  )

/** What its supervisor knows of a diary that they take away. */
export const seenIn = (answer: DiaryAnswer) => ({ ...contentOf(answer), signers: signersOf(answer) })

/** Deletes a diary as it was `shown` when its supervisor said so. What somebody else has deleted by now is deleted. */
export function deleteSiteDiary(
  siteDiaryIdentifier: SiteDiaryIdentifier,
  siteDiaryId: string,
  shown: ReturnType<typeof seenIn>,
): Promise<SaveResult> {
  return decideAgain({
    name: 'siteDiaryDeletion',
    shown,
    read: () => readSiteDiary(siteDiaryIdentifier),
    show: seenIn,
    objection: (newest) => (isSettled(newest) ? text('error.messageConfirm') : undefined),
    isDone: ({ supervisorSiteDiary: diary }) => diary?.id !== siteDiaryId,
    send: () => runMutation(deleteSD, { variables: { siteDiaryId }, sending: decided }),
  })
}

const tell = (header: string, message?: string) =>
  openGlobalDialog({ header, message, icon, primaryButton: { text: t('Ok') } })

/**
 * Asks what fits to the diary as it is by now: somebody may have signed it, and what the office has approved or paid can't be
 * taken away from here.
 */
export async function askToDelete(siteDiaryIdentifier: SiteDiaryIdentifier): Promise<void> {
  const onPage = shownSiteDiary(siteDiaryIdentifier)
  const newest = await whileSessionLasts(() => tryReading(readSiteDiary(siteDiaryIdentifier)))
  if (!newest) return
  if (!newest.success) return tell(text('headerError'), whyNotSaved(newest.error))
  const { data } = newest
  const { id, status } = data.supervisorSiteDiary ?? {}
  if (!id || status === 'NOT_STARTED') return leaveSiteDiary()
  if (isSettled(data)) return tell(text('error.headerConfirm'), text('error.messageConfirm'))
  // The question tells of signatures, and nothing of what else has changed since the page was read.
  const shown = { ...seenIn(onPage ?? data), signers: signersOf(data) }
  const kind = status === 'APPROVED' ? 'approved' : 'inProgressOrSubmitted'
  void runBehindDialog(
    {
      headerConfirm: text(`warning.${kind}.headerConfirm`),
      messageConfirm: text(`warning.${kind}.messageConfirm`),
      confirmDialogContentProps: {
        secondaryMessage: text(`warning.${kind}.messageConfirmSecondary`),
        icon,
      },
      headerLoading: text('headerLoading'),
      headerSuccess: text('headerSuccess'),
      messageSuccess: text('messageSuccess'),
      headerError: text('headerError'),
      messageError: text('errorMessage'),
    },
    () => deleteSiteDiary(siteDiaryIdentifier, id, shown),
    leaveSiteDiary,
  )
}
