import type { Order, OrderStatus } from '#/data/queryapi/records'
import { DataStore } from '#/data/queryapi/stores/DataStore'
import { useBusy } from '#/foundation/hooks'
import { orderStatusLabel } from '#/foundation/texts/statusLabels'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { MessageService } from '#/util/MessageService'
import { changeOrderStatus } from './changeOrderStatus'

/** Gives an order another status, one change at a time. */
export function useOrderStatus(order: Order) {
  const { id, status: before } = order
  const [isSaving, whileBusy] = useBusy()

  const change = async (status: OrderStatus) => {
    const answer = await changeOrderStatus(order, status)
    if (!answer.success) {
      const text = 'isChanged' in answer ? answer.error : t('myitems.myorders.updateOrderStatus.fail', id)
      MessageService.addMessage({ variant: 'error', text })
      return
    }
    DataStore.orders.updateItem(id, { status })
    changeInNewerScreens(id, status.name)
    LegacyAnalytics.track('My Items', 'Orders', 'Order Status Changed', {
      oldValue: before,
      newValue: status,
    })
    MessageService.addMessage({
      variant: 'success',
      text: t(
        'myitems.myorders.updateOrderStatus.success',
        id,
        before ? orderStatusLabel(before) : '',
        orderStatusLabel(status),
      ),
    })
  }
  return {
    isSaving,
    changeStatus: (status: OrderStatus) => void whileBusy(whileSessionLasts(() => change(status))),
  }
}

/** There a status goes by its name in capitals: IN_PROGRESS. */
function changeInNewerScreens(orderId: number, status: string): void {
  const cache = AppStore.graphClient?.cache
  const name = status.replaceAll(' ', '_').toUpperCase()
  cache?.modify({
    id: cache.identify({ __typename: 'Order', orderId }),
    fields: { status: (held: unknown) => (held ? { ...held, name } : held) },
  })
}
