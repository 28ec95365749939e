import { IonButton, IonSpinner } from '@ionic/react'
import { alertCircleOutline } from 'ionicons/icons'
import { useState } from 'react'
import { Dialog } from '#/components/kit/Dialog'
import { DialogContent } from '#/components/kit/DialogContent'
import { repeatable } from '#/data/clients/ApiClient'
import { cancelWorkerLeaveRequest, type LeaveRequestStatus } from '#/data/dashboard/documents'
import { runMutation } from '#/data/dashboard/runMutation'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'

const text = (name: string) => t(`myprofiles.detailedLeaveRequest.cancelRequest.${name}`)

interface CancelLeaveRequestControlProps {
  id: string
  status: LeaveRequestStatus | null
}

/** For requests that still stand. */
export function CancelLeaveRequestControl({ id, status }: CancelLeaveRequestControlProps) {
  const toast = useToast()
  const [isOpen, setOpen] = useState(false)
  const [isCancelling, setCancelling] = useState(false)
  const close = () => setOpen(false)
  if (status !== 'PENDING' && status !== 'APPROVED') return null

  const cancel = async () => {
    const { actionId } = RouteStore
    LegacyAnalytics.track('Leave Requests', 'Cancel Leave Request', 'Submit Cancel')
    close()
    setCancelling(true)
    const { success, error } = await runMutation(cancelWorkerLeaveRequest, {
      variables: { id },
      sending: repeatable,
    })
    if (success) toast.success(text('success'))
    else {
      console.error('Error cancelling leave request', error)
      toast.error(text('fail'))
    }
    if (RouteStore.actionId === actionId) RouteStore.pop()
  }
  return (
    <>
      {isCancelling ? (
        <IonSpinner name="crescent" color="primary" />
      ) : (
        <IonButton fill="clear" color="danger" onClick={() => setOpen(true)}>
          {text('button')}
        </IonButton>
      )}
      <Dialog isOpen={isOpen} onDidDismiss={close}>
        <DialogContent
          header={t('dialog.leaveRequestCancelHeader')}
          message={t('dialog.leaveRequestCancelMessage')}
          icon={{ icon: alertCircleOutline, color: 'danger' }}
          primaryButton={{ text: t('dialog.confirm'), onClick: () => void cancel() }}
          secondaryButton={{ text: t('dialog.keep'), onClick: close }}
        />
      </Dialog>
    </>
  )
}
