import { IonButton } from '@ionic/react'
import { DateTime } from 'luxon'
import { classNames } from '#/components/kit/classNames'
import { Dialog } from '#/components/kit/Dialog'
import { ErrorDialogContent } from '#/components/kit/ErrorDialogContent'
import { StatusDialog } from '#/components/kit/StatusDialog'
import { useDialogStatus } from '#/components/kit/useDialogStatus'
import { pushOrderShifts } from '#/data/dashboard/documents'
import { runMutation } from '#/data/dashboard/runMutation'
import { t } from '#/foundation/texts/translator'
import { PushShiftsAnimation } from './PushShiftsAnimation'
import './PushTodaysShifts.css'

interface PushTodaysShiftsProps {
  /** Its global id. */
  orderId: string
  /** Why it can't be done: told instead of doing it. */
  refusal: string | null
  /** After each try: an answer that was lost says nothing of what the server did. */
  onTried: () => Promise<unknown>
}

const text = (name: string, ...day: string[]) => t(`orderShifts.pushOrderDialog.${name}`, ...day)

/** Today's work goes on tomorrow, and all that comes later moves out by a day. */
export function PushTodaysShifts({ orderId, refusal, onTried }: PushTodaysShiftsProps) {
  const [{ status }, dialog] = useDialogStatus()
  const today = DateTime.now()
  const day = today.toFormat('ccc d LLL')

  const push = async () => {
    dialog.setLoading()
    const { success, error } = await runMutation(pushOrderShifts, {
      variables: { orderId, pushDate: today.toISODate() },
    })
    if (!success) console.error('[gt]: The shifts could not be pushed:', error)
    await onTried().catch((error: unknown) => console.error('[gt]: Unable to load the shifts again:', error))
    if (success) dialog.setSuccess()
    else dialog.setError()
  }
  return (
    <>
      <IonButton
        className={classNames(refusal && 'push-refused')}
        onClick={refusal ? () => dialog.setError() : dialog.setConfirm}
      >
        {text('button')}
      </IonButton>
      {refusal ? (
        <Dialog isOpen={status !== 'IDLE'} backdropDismiss={false} onDidDismiss={dialog.close}>
          <ErrorDialogContent
            header={t('Error')}
            message={refusal}
            primaryButton={{ text: t('Ok'), onClick: dialog.close }}
          />
        </Dialog>
      ) : (
        <StatusDialog
          status={status}
          confirmDialogContentProps={{
            header: text('title'),
            icon: undefined,
            illustration: <PushShiftsAnimation />,
            message: text('text', day),
            secondaryMessage: text('subtext'),
            strongSecondaryMessage: true,
          }}
          primaryButtonConfirm={{ text: t('Confirm'), onClick: () => void push() }}
          secondaryButtonConfirm={{ text: t('Cancel'), onClick: dialog.close }}
          headerLoading={text('loading.text')}
          messageLoading={text('loading.message', day)}
          headerSuccess={t('Success')}
          messageSuccess={text('success.message')}
          headerError={t('Error')}
          messageError={text('error.message')}
          onSuccess={dialog.close}
          onErrorOk={dialog.close}
        />
      )}
    </>
  )
}
