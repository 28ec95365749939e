/*
 * Shows one timesheet of a site diary to a supervisor, who can correct it, save it or unlink it.
 * The outer component waits until the timesheet is on the device, then hands over for good to the
 * inner one, which keeps the last record it saw. Saving runs behind a dialog: it reads the edited
 * record again, looks at the newest diary, stops on a conflict or a missing activity, and then
 * either updates the timesheet or adds a new one. Updates, additions and removals all end in
 * saveSiteDiary.
 */
import { IonButton } from '@ionic/react'
import { alertCircle } from 'ionicons/icons'
import { useEffect, useState } from 'react'
import { Page } from '#/components/kit/Page'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import {
  type AddTimesheetInput,
  getSupervisorSiteDiary,
  type SupervisorSaveSiteDiaryInput,
} from '#/data/dashboard/documents'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { t } from '#/foundation/texts/translator'
import { startPositionWatch, stopPositionWatch } from '#/state/media'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { inThisSession } from '#/state/session'
import { recordRecentActivities } from '#/timesheets/creation/defaultActivity'
import { withActivities } from '#/timesheets/creation/fillInActivities'
import { giveUpEditing } from '#/timesheets/editing'
import { leaveEditor } from '#/timesheets/editor/leaveEditor'
import { writePendingTexts } from '#/timesheets/editor/pendingTexts'
import { confirmSaveSignedTimesheet } from '#/timesheets/editor/saveState'
import { useEditing } from '#/timesheets/editor/useEditing'
import { TimesheetNotFound } from '#/timesheets/pages/TimesheetNotFound'
import { toContent } from '#/timesheets/record/fields'
import { readSupervisedTimesheet } from '#/timesheets/record/timesheet'
import { toEditTimesheetInput, toSiteDiaryTimesheetInput } from '#/timesheets/sending/inputs'
import { sendEdited } from '#/timesheets/sending/sendEdited'
import { isLocalOnlyId } from '#/util/localIds'
import { signersOf } from '../diaryContent'
import { isTimesheetApproved, isTimesheetIncomplete } from '../linkedTimesheets'
import { type DiaryAnswer, shownSiteDiary } from '../readSiteDiary'
import { lookBeforeSaving, saveSiteDiary, shownSigners } from '../saveSiteDiary'
import { getSiteDiaryQueryVariables, parseSiteDiaryIdentifier } from '../siteDiaryIdentifier'
import { workOf } from '../workOf'
import { tellWhoHasTwo, withShift } from '../writtenHours'
import { keepCorrection } from './keepCorrection'
import { SupervisorTimesheetForm } from './SupervisorTimesheetForm'
import { SupervisorTimesheetView } from './SupervisorTimesheetView'
import { useSupervisorTimesheet } from './useSupervisorTimesheet'

const text = (name: string) => t(`siteDiary.timesheetDetail.dialog.${name}`)
/**
 * A function rather than a constant, so the texts are looked up when the dialog is opened and not
 * when the module loads.
 */
const savingTexts = () => ({
  headerLoading: text('loading.header'),
  messageLoading: text('loading.message'),
  messageSuccess: text('success.message'),
  messageError: text('error.message'),
})
const removingTexts = () => ({
  headerConfirm: text('remove.headerConfirm'),
  messageConfirm: text('remove.messageConfirm'),
  confirmDialogContentProps: {
    secondaryMessage: text('remove.messageConfirmSecondary'),
    icon: { icon: alertCircle, color: 'danger' },
  },
  headerLoading: text('remove.headerLoading'),
  headerSuccess: text('remove.headerSuccess'),
  messageSuccess: text('remove.messageSuccess'),
  headerError: text('remove.headerError'),
  messageError: text('remove.errorMessage'),
})

type Props = RouteProps<'/siteDiary-next/:siteDiaryIdentifier/timesheet/:timesheetId'>

/** One timesheet of a diary, for its supervisor to read, correct or take out: opened once the diary is there. */
export function SiteDiaryTimesheetDetail(props: Props) {
  const { siteDiaryIdentifier, timesheetId } = props.match.params
  const { data, loading, isFresh, refetch } = useCachedQuery(
    getSupervisorSiteDiary,
    getSiteDiaryQueryVariables(parseSiteDiaryIdentifier(siteDiaryIdentifier)),
  )
  // Only whether the record exists matters here; OpenTimesheet reads the record itself.
  const isOnDevice = !!useSupervisorTimesheet(timesheetId)
  // Goes to true once and is never set back. If the record leaves the device afterwards, say after
  // a removal, the open page stays instead of turning into the not-found page. The isOpen test in
  // the condition below also keeps the render from setting state again and again.
  const [isOpen, setOpen] = useState(false)
  // A new one needs no diary before it is saved.
  if ((data || isLocalOnlyId(timesheetId)) && isOnDevice && !isOpen) setOpen(true)
  if (isOpen) return <OpenTimesheet {...props} />
  // Reached only while nothing has been opened. Until isFresh is set, an absent timesheet may
  // still arrive, so the loading page below is shown instead of this verdict.
  if (isFresh) return <TimesheetNotFound onGoBackClick={() => RouteStore.pop()} />
  return <Page onRefresh={refetch} loading={loading} missing={t('siteDiary.overview.missing')} />
}

function OpenTimesheet({ match }: Props) {
  const { timesheetId } = match.params
  const siteDiaryIdentifier = parseSiteDiaryIdentifier(match.params.siteDiaryIdentifier)
  const current = useSupervisorTimesheet(timesheetId)
  // It stays on screen while its page slides away.
  const [timesheet, setTimesheet] = useState(current)
  // Follows each new record but ignores its disappearance, so the last one remains. Without the
  // comparison, every render would set state and cause another.
  if (current && current !== timesheet) setTimesheet(current)
  // Read once when the page opens and then held, so later changes to the diary on the device do
  // not alter which signers count as known when change saves.
  const [known] = useState(() => shownSigners(siteDiaryIdentifier))
  const isLocal = isLocalOnlyId(timesheetId)
  const hasChanges = useEditing(timesheetId, timesheet)
  // Drops the edits kept for this timesheet before going back. Removing hands it to its dialog,
  // and saving calls it too.
  const giveUp = () => {
    giveUpEditing(timesheetId)
    RouteStore.pop()
  }
  // Runs once per mount, and the returned function stops the watch when the page goes.
  useEffect(() => {
    void startPositionWatch()
    return stopPositionWatch
  }, [])
  // Has to stay below the hooks above, since React needs the same hooks to run on every render.
  if (!timesheet) return null

  const diary = shownSiteDiary(siteDiaryIdentifier)
  const save = () => {
    // Filled by send only for a new timesheet, and read again by the last callback of the dialog;
    // for a correction it stays empty.
    let added: AddTimesheetInput[] = []
    let look: ReturnType<typeof lookBeforeSaving> | undefined
    // The first call starts the look and later calls get the same promise, so sendEdited and send
    // work from one answer instead of asking twice within a save.
    const refresh = () => (look ??= lookBeforeSaving(siteDiaryIdentifier, known))
    const send = async (): Promise<SaveResult> => {
      // Taken before the first await, because the waits that follow in send are all passed through
      // it.
      const here = inThisSession()
      // Reads the record at sending time, as it may hold more than the last render did, such as
      // texts that askToSave has just written. The rendered timesheet serves only if the record is
      // gone.
      const edited = readSupervisedTimesheet(timesheetId) ?? timesheet
      const newest = await here(refresh())
      if (!newest.success) return newest
      const { supervisorSiteDiary: siteDiary, supervisorTimesheets } = newest.data
      // Undefined if the newest answer does not hold this timesheet; then the signature test lets
      // it pass and no correction is kept.
      const now = supervisorTimesheets?.timesheets?.find(({ id }) => id === timesheetId)
      // Whoever takes the client’s signature back is asked first, and has to know of it.
      if (now?.clientSignature && !timesheet.clientSignature)
        return { success: false, error: t('decision.changed') }
      // Fills in from the work of the newest diary, not of the one on screen. If no activities
      // come back, nothing is sent.
      const activities = await here(withActivities(edited.activities, workOf(siteDiary)))
      if (!activities) return { success: false, error: t('timesheet.activityRequired') }
      const whole = { ...edited, activities }
      if (!isLocal) {
        const sent = toEditTimesheetInput(whole)
        // The content before this save, taken from the newest answer. It is kept together with
        // what was sent, but only after a success, and the save does not wait for that.
        const before = now && toContent(now)
        const result = await here(change({ updateTimesheets: [sent] }, newest.data))
        if (result.success && before) void keepCorrection(siteDiaryIdentifier, before, sent)
        return result
      }
      added = [withShift(toSiteDiaryTimesheetInput(whole, siteDiary), newest.data)]
      // A new timesheet goes with the signers of the answer just read, whereas change uses those
      // from when the page opened.
      const saving = { draft: timesheetId, known: signersOf(newest.data) }
      return here(saveSiteDiary(siteDiaryIdentifier, { addTimesheets: added }, saving))
    }
    void runBehindDialog(
      savingTexts(),
      () => sendEdited(timesheetId, { refresh, send }),
      () => {
        giveUp()
        tellWhoHasTwo(siteDiaryIdentifier, added)
      },
    )
  }
  // Shared by correcting and removing. Only a correction has already fetched the newest answer and
  // passes it along; a removal leaves it undefined.
  const change = (input: SupervisorSaveSiteDiaryInput, newest?: DiaryAnswer) =>
    saveSiteDiary(siteDiaryIdentifier, input, { show: () => ({}), known, newest })
  const askToSave = () => {
    // Must come before save, which reads the record again and would otherwise miss text still
    // pending.
    writePendingTexts()
    recordRecentActivities(timesheet)
    if (timesheet.clientSignature) confirmSaveSignedTimesheet(save, timesheet.clientSignatureName)
    else save()
  }
  const remove = () =>
    void runBehindDialog(removingTexts(), () => change({ unlinkTimesheets: [timesheetId] }), giveUp)

  const isReadOnly = isTimesheetIncomplete(timesheet) || isTimesheetApproved(timesheet)
  // At least one activity is needed in either case. A new timesheet with one activity can be saved
  // at once, while an existing one with the same activity also needs a change first.
  const canSave = !!timesheet.activities?.length && (isLocal || hasChanges)
  return (
    <Page
      title={timesheet.worker?.fullName ?? ''}
      className="ion-padding"
      onBack={() => leaveEditor(timesheetId, () => RouteStore.pop())}
      actions={
        timesheet.siteDiaryId && (
          <IonButton fill="clear" onClick={remove}>
            {t('siteDiary.timesheetDetail.remove')}
          </IonButton>
        )
      }
      footer={
        !isReadOnly && (
          <IonButton disabled={!canSave} onClick={askToSave}>
            {t('Save')}
          </IonButton>
        )
      }
    >
      {isReadOnly ? (
        <SupervisorTimesheetView timesheet={timesheet} />
      ) : (
        <SupervisorTimesheetForm timesheet={timesheet} isLocal={isLocal} diary={diary} />
      )}
    </Page>
  )
}
