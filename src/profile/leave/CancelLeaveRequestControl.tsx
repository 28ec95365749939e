/*
 * Offers to cancel a leave request and asks for confirmation first. Confirming starts `cancel`,
 * which shows a spinner, waits for `cancelLeave` and reports the result in a toast. Unless the
 * request turns out to have changed, the worker is then taken back a page.
 */
import { IonButton, IonSpinner } from '@ionic/react'
import { alertCircleOutline } from 'ionicons/icons'
import { useState } from 'react'
import { openGlobalDialog } from '#/components/kit/openGlobalDialog'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { cancelLeave, type ShownLeave } from './cancelLeave'

const text = (name: string) => t(`myprofiles.detailedLeaveRequest.cancelRequest.${name}`)

/** For requests that still stand. */
export function CancelLeaveRequestControl({ leave }: { leave: ShownLeave }) {
  const toast = useToast()
  const [isCancelling, setCancelling] = useState(false)
  // This comes after the hooks because React needs them called in the same order on each render,
  // also when the status changes while the control is mounted.
  if (leave.status !== 'PENDING' && leave.status !== 'APPROVED') return null

  const cancel = async () => {
    // Remembered before the wait, to tell afterwards whether the worker is still at the same
    // place.
    const { actionId } = RouteStore
    LegacyAnalytics.track('Leave Requests', 'Cancel Leave Request', 'Submit Cancel')
    setCancelling(true)
    const result = await cancelLeave(leave)
    // In this case the page stays open and the button returns, so the worker can look at the
    // request again.
    if ('isChanged' in result) {
      setCancelling(false)
      return toast.error(result.error!)
    }
    if (result.success) toast.success(text('success'))
    else {
      console.error('Error cancelling leave request', result.error)
      toast.error(text('fail'))
    }
    // If the worker navigated during the wait, a pop would close some other page than the one they
    // cancelled from.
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
