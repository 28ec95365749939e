import { observer } from 'mobx-react-lite'
import { Accordion } from '#/components/classic/Accordion'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import { SkeletonLines } from '#/components/classic/SkeletonLines'
import { getOrder } from '#/data/queryapi/reads/orders'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useObservedRecord } from '../useObservedRecord'
import { AllocationTab } from './AllocationTab'
import { AttachmentsTab } from './AttachmentsTab'
import { ContactTab } from './ContactTab'
import { DetailTab } from './DetailTab'
import { ShiftsEntry } from './ShiftsEntry'
import { TaskTab } from './TaskTab'

/** One order in sections that fold. */
export const OrderDetails = observer(function OrderDetails({
  match,
}: RouteProps<'/myitems/orders/:id/details'>) {
  const { id } = match.params
  const { record: order, hasFailed, retry } = useObservedRecord('orders', id, getOrder)
  const hasShifts = FeatureFlags.ordersEnableShiftsView.isEnabled()

  /** The list may stand by a status that has changed here. */
  const leave = () => {
    if (!OfflineStore.isOffline) PagedStore.orders.clearPagedKeys()
    RouteStore.pop()
  }
  return (
    <Screen
      rawTitle={t('myitems.orders.detail.title', id)}
      location={match.url}
      rememberScroll
      onBackButtonPress={leave}
    >
      <Screen.Content>
        {hasFailed && <FailedList onRetry={retry} />}
        {!order && !hasFailed && <SkeletonLines />}
        {order && (
          <Accordion>
            <Accordion.Item title="Details" icon="allocation" initiallyOpen>
              <DetailTab order={order} />
            </Accordion.Item>
            {hasShifts && <ShiftsEntry orderId={order.id} />}
            <Accordion.Item title="Contacts" icon="contact" count={order.contacts.length}>
              <ContactTab contacts={order.contacts} />
            </Accordion.Item>
            {!hasShifts && (
              <>
                <Accordion.Item title="Tasks" icon="task" count={order.order_tasks.length}>
                  <TaskTab tasks={order.order_tasks} />
                </Accordion.Item>
                <Accordion.Item title="Allocations" icon="allocation">
                  <AllocationTab order={order} />
                </Accordion.Item>
              </>
            )}
            <Accordion.Item title="Attachments" icon="attachment" count={order.attachments.length}>
              <AttachmentsTab attachments={order.attachments} />
            </Accordion.Item>
          </Accordion>
        )}
      </Screen.Content>
    </Screen>
  )
})
