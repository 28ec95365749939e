import { useState } from 'react'
import { createMaterialTransaction } from '#/data/queryapi/writes/materialTransactions'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { LegacyChargeableItemForm } from './LegacyChargeableItemForm'
import { fromLegacyItem, type LegacyChargeableItemValues } from './legacyChargeableItemValues'
import { saveLegacyItem } from './saveLegacyItem'

/** Records what was used for an order task. */
export function NewMaterial({
  match: { params },
}: RouteProps<'/material/add/order/:orderId/orderTask/:orderTaskId?'>) {
  const [draft] = useState(() => crypto.randomUUID())
  const save = (values: LegacyChargeableItemValues) =>
    saveLegacyItem('add', async () => {
      const order = { id: Number(params.orderId) }
      const order_task = { id: Number(params.orderTaskId) }
      const item = { ...fromLegacyItem(values), order, order_task }
      return (await createMaterialTransaction(item, draft)).success
    })
  return (
    <LegacyChargeableItemForm
      title={t('ordertask.addchargeableitem')}
      onSubmit={save}
      onClose={RouteStore.popModal}
    />
  )
}
