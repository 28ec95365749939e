import { type ReactNode, useEffect, useState } from 'react'
import { ConfirmLeaveDialog } from '#/components/kit/ConfirmLeaveDialog'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { Page } from '#/components/kit/Page'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { t } from '#/foundation/texts/translator'
import { startPositionWatch, stopPositionWatch } from '#/state/media'
import { inThisSession } from '#/state/session'
import { isChanged } from '../editor/editedTimesheet'
import { writePendingTexts } from '../editor/pendingTexts'
import { confirmSaveSignedTimesheet } from '../editor/saveState'
import { TimesheetSaveButtons } from '../editor/TimesheetSaveButtons'
import { refreshTimesheetCoordinates, timesheetDialogTexts } from '../sending/saving'
import type { SignatureDetails } from '../sending/inputs'
import { SubmissionSheet } from '../submission/SubmissionSheet'
import { useSubmission } from '../submission/useSubmission'
import './TimesheetEditorPage.css'

interface TimesheetEditorPageProps {
  title: string
  timesheet: TimesheetFragment
  isReadOnly?: boolean
  /** Why an earlier save was refused. */
  errors: readonly string[] | null
  canSave: boolean
  canSubmit: boolean
  send: (signatures?: SignatureDetails) => Promise<SaveResult>
  /** The worker has seen that it was taken. */
  onSent: () => void
  /** Leaving would lose something: the worker is asked first. */
  isLeftWithQuestion: boolean
  onLeave: () => void
  children: ReactNode
}

/** What the pages have in common on which a timesheet is made or changed: saving, signing, submitting and leaving it. */
export function TimesheetEditorPage(props: TimesheetEditorPageProps) {
  const { title, timesheet, errors, canSave, canSubmit, onSent, onLeave, children } = props
  const [isAskingToLeave, setAskingToLeave] = useState(false)
  const goBack = () => {
    writePendingTexts()
    if (props.isLeftWithQuestion || isChanged(timesheet.id)) setAskingToLeave(true)
    else onLeave()
  }
  useEffect(() => {
    void startPositionWatch()
    return stopPositionWatch
  }, [])

  const send = async (signatures?: SignatureDetails) => {
    const here = inThisSession()
    await here(refreshTimesheetCoordinates(timesheet.id))
    return here(props.send(signatures))
  }
  const { submit, resubmit, sheet } = useSubmission({
    timesheets: [timesheet],
    texts: timesheetDialogTexts('submit'),
    send,
    onSubmitted: onSent,
  })
  const save = () => void runBehindDialog(timesheetDialogTexts('save'), () => send(), onSent)

  const { clientSignature, clientSignatureName } = timesheet
  const isSentAgain = !!errors && !!(timesheet.signature || clientSignature)
  /** What the client has signed is no longer what goes out. */
  const unlessSigned = (action: () => void) => () =>
    clientSignature ? confirmSaveSignedTimesheet(action, clientSignatureName) : action()
  return (
    <Page
      title={title}
      className="ion-padding timesheet-page"
      onBack={goBack}
      footer={
        !props.isReadOnly && (
          <TimesheetSaveButtons
            disableSave={!canSave}
            disableSubmit={!canSubmit}
            resubmitText={isSentAgain ? t('timesheet.resubmit') : undefined}
            onSave={unlessSigned(save)}
            onSubmit={() => (isSentAgain && !isChanged(timesheet.id) ? resubmit() : unlessSigned(submit)())}
          />
        )
      }
    >
      <InlineNotice severity="alert" message={errors?.join(' ')} />
      {children}
      <SubmissionSheet sheet={sheet} />
      <ConfirmLeaveDialog
        isOpen={isAskingToLeave}
        onDidDismiss={() => setAskingToLeave(false)}
        onCancel={() => setAskingToLeave(false)}
        onConfirm={() => {
          setAskingToLeave(false)
          onLeave()
        }}
      />
    </Page>
  )
}
