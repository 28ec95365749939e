import { useState } from 'react'
import type { Order, OrderStatus } from '#/data/queryapi/records'
import { DataStore } from '#/data/queryapi/stores/DataStore'
import { updateOrderStatus } from '#/data/queryapi/writes/orders'
import { orderStatusLabel } from '#/foundation/texts/statusLabels'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { AppStore } from '#/state/stores/AppStore'
import { MessageService } from '#/util/MessageService'

/** Gives an order another status, one change at a time. */
export function useOrderStatus({ id, status: before }: Order) {
  const [isSaving, setSaving] = useState(false)

  const changeStatus = async (status: OrderStatus) => {
    const { session } = AppStore
    setSaving(true)
    try {
      await updateOrderStatus(id, status.name)
    } catch {
      MessageService.addMessage({ variant: 'error', text: t('myitems.myorders.updateOrderStatus.fail', id) })
      return
    } finally {
      setSaving(false)
    }
    if (AppStore.session !== session) return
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
  return { isSaving, changeStatus: (status: OrderStatus) => void changeStatus(status) }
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
