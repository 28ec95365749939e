import { IonButton } from '@ionic/react'
import { DateTime } from 'luxon'
import { useState } from 'react'
import { classNames } from '#/components/kit/classNames'
import { Dialog } from '#/components/kit/Dialog'
import { ErrorDialogContent } from '#/components/kit/ErrorDialogContent'
import { StatusDialog } from '#/components/kit/StatusDialog'
import { useDialogStatus } from '#/components/kit/useDialogStatus'
import { t } from '#/foundation/texts/translator'
import type { PushOutcome } from './pushShifts'
import { PushShiftsAnimation } from './PushShiftsAnimation'
import './PushTodaysShifts.css'

interface PushTodaysShiftsProps {
  /** Why it can't be done: told instead of doing it. */
  refusal: string | null
  onPush: () => Promise<PushOutcome>
}

const text = (name: string, ...day: string[]) => t(`orderShifts.pushOrderDialog.${name}`, ...day)

/** Today's work goes on tomorrow, and all that comes later moves out by a day. */
export function PushTodaysShifts({ refusal, onPush }: PushTodaysShiftsProps) {
  const [{ status }, dialog] = useDialogStatus()
  // As it was at the tap: the push itself can be a reason against the next one.
  const [reason, setReason] = useState('')
  const [isRefused, setRefused] = useState(false)
  const closeRefusal = () => setRefused(false)
  const refuse = (why: string) => {
    setReason(why)
    setRefused(true)
  }
  const day = DateTime.now().toFormat('ccc d LLL')

  const [outcome, setOutcome] = useState<PushOutcome>()
  const push = async () => {
    dialog.setLoading()
    const pushed = await onPush()
    setOutcome(pushed)
    if (pushed === 'done') dialog.setSuccess()
    else dialog.setError()
  }
  return (
    <>
      <IonButton
        className={classNames(refusal && 'push-refused')}
        onClick={refusal ? () => refuse(refusal) : dialog.setConfirm}
      >
        {text('button')}
      </IonButton>
      <Dialog isOpen={isRefused} backdropDismiss={false} onDidDismiss={closeRefusal}>
        <ErrorDialogContent
          header={t('Error')}
          message={reason}
          primaryButton={{ text: t('Ok'), onClick: closeRefusal }}
        />
      </Dialog>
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
        messageError={text(outcome === 'changed' ? 'changed.message' : 'error.message')}
        onSuccess={dialog.close}
        onErrorOk={dialog.close}
      />
    </>
  )
}
