import { observer } from 'mobx-react-lite'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getMaterialTransactionList } from '#/data/queryapi/reads'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { canEditChargeableItem } from '../canEditChargeableItem'
import { ChargeableItemCardList } from './ChargeableItemCardList'
import type { InCrewMode } from './InCrewMode'

const { materialTransactions } = PagedStore

/** What was used on the allocation's task. */
export const LegacyChargeableItemsSection = observer(function LegacyChargeableItemsSection({
  allocation,
  isCrewAllocation,
}: InCrewMode) {
  const { order, order_task, user } = allocation
  const taskId = order_task.id
  useRecord(readOfTask, taskId)

  const items = materialTransactions.getData(ofTask(taskId)).flatMap((item) => {
    if (!item) return []
    const isOfWorker = isCrewAllocation && !!user && item.created_by?.id === user.id
    return { ...item, canEditAndDelete: isOfWorker || canEditChargeableItem(item, allocation) }
  })
  return (
    <ChargeableItemCardList
      materialTransactionsCardData={items}
      showTask={false}
      isLoading={materialTransactions.isFetching}
      limit={materialTransactions.limit}
      onAddItem={() =>
        RouteStore.pushModal('/material/add/order/:orderId/orderTask/:orderTaskId?', {
          orderId: order.id,
          orderTaskId: taskId,
        })
      }
      onEditItem={(id) => RouteStore.pushModal('/material/edit/:id', { id })}
    />
  )
})

/** Names the list for both its load and its read. */
const ofTask = (id: EntityId) => ({ order_task_id: String(id) })
const readOfTask = (id: EntityId) => getMaterialTransactionList(ofTask(id))
