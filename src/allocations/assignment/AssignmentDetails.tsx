/*
 * Shows the page of one shift and, at its foot, the buttons to confirm or decline it. The tracking
 * allocation is read by the id in the route, and its `trackingAllocationId` then leads to the
 * older record, so the second read depends on the first. The body is drawn as soon as the first is
 * there and copes with an older record that is still on its way.
 */
import { IonButton } from '@ionic/react'
import { Page } from '#/components/kit/Page'
import { getTrackingAllocationById, type TrackingAllocationFragment } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { whyMissing } from '#/data/reading/whyMissing'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { OrderMessagesButton } from '#/order-messages/conversation/OrderMessagesButton'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { trackingAllocationActions } from '../trackingAllocationActions'
import { AssignmentDetailsBody, AssignmentDetailsSkeleton } from './AssignmentDetailsBody'
import { useQueryApiAllocation } from './useQueryApiAllocation'

/** A shift of the newer design, with the worker's answer to it. */
export function AssignmentDetails({ match }: RouteProps<'/allocations-two/:id'>) {
  const { offline } = useOffline()
  const { data, loading } = useCachedQuery(getTrackingAllocationById, { id: match.params.id })
  // Undefined until the query has data. A cached shift stays on the page while `loading` is true,
  // because the skeleton needs both no allocation and a running read.
  const allocation = data?.trackingAllocation
  const olderAllocation = useQueryApiAllocation(allocation?.trackingAllocationId)
  // Either flag is enough to turn on the My Day look, which also moves the messages to a button in
  // the header.
  const isMyDay = FeatureFlags.my_day_home_screen.isEnabled() || FeatureFlags.today_is_special.isEnabled()
  const orderDbId = allocation?.order?.orderId
  return (
    <Page
      title={t('Allocation')}
      actions={isMyDay && !!orderDbId && <OrderMessagesButton orderDbId={orderDbId} />}
      loading={!allocation && loading && <AssignmentDetailsSkeleton />}
      missing={!allocation && whyMissing('LooksLikeSomething')}
      footer={allocation && answersTo(allocation, offline)}
    >
      {allocation && <AssignmentDetailsBody {...{ allocation, olderAllocation, isMyDay }} />}
    </Page>
  )
}

/** Nothing once the shift is confirmed. */
function answersTo(allocation: TrackingAllocationFragment, offline: boolean) {
  const { confirm, decline } = trackingAllocationActions(allocation)
  const isPending = allocation.status?.name === 'pending'
  // A pending shift gets both buttons, a declined one only the confirm button, so a decline can
  // still be turned round. Any other status, or none, gets no footer.
  if (!isPending && allocation.status?.name !== 'declined') return null
  return (
    <>
      {isPending && (
        <IonButton fill="clear" disabled={offline} onClick={decline}>
          {t('Decline')}
        </IonButton>
      )}
      <IonButton fill="solid" disabled={offline} onClick={confirm}>
        {t('Confirm')}
      </IonButton>
    </>
  )
}
