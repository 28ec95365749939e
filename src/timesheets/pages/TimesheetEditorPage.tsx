import { type ReactNode, useEffect } from 'react'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { Page } from '#/components/kit/Page'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { t } from '#/foundation/texts/translator'
import { startPositionWatch, stopPositionWatch } from '#/state/media'
import { isChanged } from '../editing'
import { confirmSaveSignedTimesheet } from '../editor/saveState'
import { TimesheetSaveButtons } from '../editor/TimesheetSaveButtons'
import { leaveEditor } from '../editor/leaveEditor'
import { refreshTimesheet, timesheetDialogTexts } from '../sending/saving'
import type { SignatureDetails } from '../sending/inputs'
import { sendEdited } from '../sending/sendEdited'
import { SubmissionSheet } from '../submission/SubmissionSheet'
import { useSubmission } from '../submission/useSubmission'
import './TimesheetEditorPage.css'

interface TimesheetEditorPageProps {
  title: string
  /** Under which the timesheet is edited. */
  id: string
  timesheet: TimesheetFragment
  isReadOnly?: boolean
  /** Why an earlier save was refused. */
  errors: readonly string[] | null
  canSave: boolean
  canSubmit: boolean
  send: (signatures?: SignatureDetails) => Promise<SaveResult>
  /** The worker has seen that it was taken, or leaves it as it is. */
  onLeave: () => void
  children: ReactNode
}

/** What the pages have in common on which a timesheet is made or changed: saving, signing, submitting and leaving it. */
export function TimesheetEditorPage(props: TimesheetEditorPageProps) {
  const { title, id, timesheet, errors, canSave, canSubmit, onLeave, children } = props
  useEffect(() => {
    void startPositionWatch()
    return stopPositionWatch
  }, [])

  const send = (signatures?: SignatureDetails, signed?: TimesheetFragment) =>
    sendEdited(id, { refresh: () => refreshTimesheet(id), send: () => props.send(signatures), signed })
  const { submit, resubmit, sheet } = useSubmission({
    timesheets: [timesheet],
    texts: timesheetDialogTexts('submit'),
    send: (signatures, [signed]) => send(signatures, signed),
    onSubmitted: onLeave,
  })
  const save = () => void runBehindDialog(timesheetDialogTexts('save'), () => send(), onLeave)

  const { clientSignature, clientSignatureName } = timesheet
  const isSentAgain = !!errors && !!(timesheet.signature || clientSignature)
  /** What the client has signed is no longer what goes out. */
  const unlessSigned = (action: () => void) => () =>
    clientSignature ? confirmSaveSignedTimesheet(action, clientSignatureName) : action()
  return (
    <Page
      title={title}
      className="ion-padding timesheet-page"
      onBack={() => leaveEditor(id, onLeave)}
      footer={
        !props.isReadOnly && (
          <TimesheetSaveButtons
            disableSave={!canSave}
            disableSubmit={!canSubmit}
            resubmitText={isSentAgain ? t('timesheet.resubmit') : undefined}
            onSave={unlessSigned(save)}
            onSubmit={() => (isSentAgain && !isChanged(id) ? resubmit() : unlessSigned(submit)())}
          />
        )
      }
    >
      <InlineNotice severity="alert" message={errors?.join(' ')} />
      {children}
      <SubmissionSheet sheet={sheet} />
    </Page>
  )
}
