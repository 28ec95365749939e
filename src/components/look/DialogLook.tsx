import { IonButton } from '@ionic/react'
import { useState } from 'react'
import { MessageService, type MessageVariant } from '#/util/MessageService'
import { wait } from '#/util/wait'
import { Section } from './Section'
import { MessageBanners } from '../classic/MessageBanners'
import { AddTimesheetActionSheet } from '../kit/AddTimesheetActionSheet'
import { ConfirmCancelDialog } from '../kit/ConfirmCancelDialog'
import { GlobalAsyncDialog } from '../kit/GlobalAsyncDialog'
import { openGlobalDialog } from '../kit/openGlobalDialog'
import { runBehindDialog } from '../kit/runBehindDialog'
import { GlobalDialog } from '../kit/GlobalDialog'

const checkIn = {
  headerLoading: 'Checking in',
  messageLoading: 'Please wait',
  headerSuccess: 'Checked in',
  messageSuccess: 'Have a safe day',
  headerError: 'Not checked in',
  messageError: 'Something went wrong',
}

const variants: MessageVariant[] = ['success', 'error', 'warning', 'info']

export function DialogLook() {
  const [isLeaving, setIsLeaving] = useState(false)
  const [isAdding, setIsAdding] = useState(false)
  return (
    <Section title="Dialogs and messages">
      <div className="look-flow">
        <IonButton onClick={() => setIsLeaving(true)}>Discard</IonButton>
        <IonButton
          onClick={() =>
            openGlobalDialog({
              header: 'Submit timesheet',
              message: 'Is everything right?',
              primaryButton: {
                text: 'Submit',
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
              await wait(2500)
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
            const banner = MessageService.addMessage({ variant: 'action', text: 'Submitting the form' })
            setTimeout(() => banner?.replace({ variant: 'success', text: 'The form was submitted' }), 2500)
          }}
        >
          Action
        </IonButton>
      </div>
      <ConfirmCancelDialog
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
