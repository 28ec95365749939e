import { IonButton } from '@ionic/react'
import { DateTime } from 'luxon'
import { classNames } from '#/components/kit/classNames'
import { Dialog } from '#/components/kit/Dialog'
import { ErrorDialogContent } from '#/components/kit/ErrorDialogContent'
import { StatusDialog } from '#/components/kit/StatusDialog'
import { useDialogStatus } from '#/components/kit/useDialogStatus'
import { t } from '#/foundation/texts/translator'
import { PushShiftsAnimation } from './PushShiftsAnimation'
import './PushTodaysShifts.css'

interface PushTodaysShiftsProps {
  /** Why it can't be done: told instead of doing it. */
  refusal: string | null
  /** True when it is done. */
  onPush: () => Promise<boolean>
}

const text = (name: string, ...day: string[]) => t(`orderShifts.pushOrderDialog.${name}`, ...day)

/** Today's work goes on tomorrow, and all that comes later moves out by a day. */
export function PushTodaysShifts({ refusal, onPush }: PushTodaysShiftsProps) {
  const [{ status }, dialog] = useDialogStatus()
  const day = DateTime.now().toFormat('ccc d LLL')

  const push = async () => {
    dialog.setLoading()
    if (await onPush()) dialog.setSuccess()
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
