import { IonButton, IonSpinner } from '@ionic/react'
import { alertCircleOutline } from 'ionicons/icons'
import { useState } from 'react'
import { openGlobalDialog } from '#/components/kit/openGlobalDialog'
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
  const [isCancelling, setCancelling] = useState(false)
  if (status !== 'PENDING' && status !== 'APPROVED') return null

  const cancel = async () => {
    const { actionId } = RouteStore
    LegacyAnalytics.track('Leave Requests', 'Cancel Leave Request', 'Submit Cancel')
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
  const ask = () =>
    openGlobalDialog({
      header: t('dialog.leaveRequestCancelHeader'),
      message: t('dialog.leaveRequestCancelMessage'),
      icon: { icon: alertCircleOutline, color: 'danger' },
      primaryButton: { text: t('dialog.confirm'), onClick: () => void cancel() },
      secondaryButton: { text: t('dialog.keep') },
    })
  if (isCancelling) return <IonSpinner name="crescent" color="primary" />
  return (
    <IonButton fill="clear" color="danger" onClick={ask}>
      {text('button')}
    </IonButton>
  )
}
