/*
 * Puts a button on the page for each way of asking, waiting and telling. Some dialogs are opened
 * by a flag in the component's state and handed their callbacks. Others are opened by a plain
 * function call, as are the messages, and the hosts that take no props at the end of the section
 * stand ready to show them. The status dialog at the top has its state in a hook instead, so it
 * needs no host.
 */
import { IonButton } from '@ionic/react'
import { useState } from 'react'
import { MessageService, type MessageVariant } from '#/util/MessageService'
import { wait } from '#/util/wait'
import { Section } from './Section'
import { MessageBanners } from '../classic/MessageBanners'
import { AddTimesheetActionSheet } from '../kit/AddTimesheetActionSheet'
import { ConfirmCancelDialog } from '../kit/ConfirmCancelDialog'
import { ConfirmLeaveDialog } from '../kit/ConfirmLeaveDialog'
import { GlobalAsyncDialog } from '../kit/GlobalAsyncDialog'
import { openGlobalDialog } from '../kit/openGlobalDialog'
import { runBehindDialog } from '../kit/runBehindDialog'
import { GlobalDialog } from '../kit/GlobalDialog'
import { StatusDialog } from '../kit/StatusDialog'
import { useDialogStatus } from '../kit/useDialogStatus'

/**
 * Shared by the three check-in buttons. It has no confirm texts; the button that asks first
 * spreads it and adds headerConfirm and messageConfirm, leaving this object unchanged.
 */
const checkIn = {
  headerLoading: 'Checking in',
  messageLoading: 'Please wait',
  headerSuccess: 'Checked in',
  messageSuccess: 'Have a safe day',
  headerError: 'Not checked in',
  messageError: 'Something went wrong',
}

/**
 * The Messages button adds all four in one go, so they are on show together. The action kind has
 * its own button, since its message is replaced later.
 */
const variants: MessageVariant[] = ['success', 'error', 'warning', 'info']

/** A page's own dialog, which goes with it. */
function OwnStatusDialog() {
  // The hook's status drives the dialog: the button moves it to confirm, Measure to loading, and
  // both Cancel and the OK after an error close it.
  const [{ status, errorMessage }, { setConfirm, setLoading, setError, close }] = useDialogStatus()
  // This run ends in the error state by design, after two seconds of loading, which is why the
  // dialog below is given no success texts.
  const measure = async () => {
    setLoading()
    await wait(2000)
    setError('No satellite in sight.')
  }
  return (
    <>
      <IonButton onClick={setConfirm}>Own dialog</IonButton>
      <StatusDialog
        status={status}
        headerConfirm="Measure"
        messageConfirm="Where are you?"
        primaryButtonConfirm={{ text: 'Measure', onClick: () => void measure() }}
        secondaryButtonConfirm={{ text: 'Cancel', onClick: close }}
        headerLoading="Measuring"
        headerError="Not measured"
        secondaryMessageError={errorMessage}
        onErrorOk={close}
      />
    </>
  )
}

export function DialogLook() {
  // Each flag is also cleared in onDidDismiss. A dialog that goes away without a button press
  // would otherwise leave its flag true, and the next click would set true again, which React
  // treats as no change.
  const [isCancelling, setIsCancelling] = useState(false)
  const [isLeaving, setIsLeaving] = useState(false)
  const [isAdding, setIsAdding] = useState(false)
  return (
    <Section title="Dialogs and messages">
      <div className="look-flow">
        <IonButton onClick={() => setIsCancelling(true)}>Discard</IonButton>
        <IonButton onClick={() => setIsLeaving(true)}>Leave</IonButton>
        <IonButton
          onClick={() =>
            openGlobalDialog({
              header: 'Submit timesheet',
              message: 'Is everything right?',
              primaryButton: {
                text: 'Submit',
                // The second dialog is requested from within the first one's button click.
                // Whatever closes the first must therefore not close the second with it.
                onClick: () =>
                  openGlobalDialog({
                    header: 'One more thing',
                    message: 'The next dialog stays open.',
                    primaryButton: { text: 'OK' },
                  }),
              },
              secondaryButton: { text: 'Cancel' },
            })
          }
        >
          Two questions
        </IonButton>
        <IonButton
          onClick={() =>
            void runBehindDialog(checkIn, async () => {
              // Holds the work open so the loading texts can be read. The Failure button has no
              // such pause and settles at once.
              await wait(2500)
              // The outcome is told by the returned object, not by throwing: a failure comes back
              // as success false with its own error text.
              return { success: true }
            })
          }
        >
          Success
        </IonButton>
        <IonButton
          onClick={() =>
            void runBehindDialog(checkIn, async () => ({
              success: false,
              error: 'The shift has not started yet.',
            }))
          }
        >
          Failure
        </IonButton>
        <IonButton
          onClick={() =>
            void runBehindDialog(
              { ...checkIn, headerConfirm: 'Check in', messageConfirm: 'Are you on the site?' },
              async () => ({ success: true }),
            )
          }
        >
          Confirmed first
        </IonButton>
        <OwnStatusDialog />
        <IonButton onClick={() => setIsAdding(true)}>Add</IonButton>
        <IonButton
          onClick={() =>
            variants.forEach((variant) =>
              MessageService.addMessage({ variant, text: `A message of the kind ${variant}`, duration: 8 }),
            )
          }
        >
          Messages
        </IonButton>
        <IonButton
          onClick={() => {
            // The returned handle may be absent, hence the optional call below. When present, it
            // turns this same message into the success one after 2.5 seconds.
            const banner = MessageService.addMessage({ variant: 'action', text: 'Submitting the form' })
            setTimeout(() => banner?.replace({ variant: 'success', text: 'The form was submitted' }), 2500)
          }}
        >
          Action
        </IonButton>
      </div>
      <ConfirmCancelDialog
        isOpen={isCancelling}
        onConfirm={() => setIsCancelling(false)}
        onCancel={() => setIsCancelling(false)}
        onDidDismiss={() => setIsCancelling(false)}
      />
      <ConfirmLeaveDialog
        isOpen={isLeaving}
        onConfirm={() => setIsLeaving(false)}
        onCancel={() => setIsLeaving(false)}
        onDidDismiss={() => setIsLeaving(false)}
      />
      <AddTimesheetActionSheet
        isOpen={isAdding}
        onAddTimesheet={() => undefined}
        onDidDismiss={() => setIsAdding(false)}
      />
      <GlobalDialog />
      <GlobalAsyncDialog />
      <MessageBanners />
    </Section>
  )
}
