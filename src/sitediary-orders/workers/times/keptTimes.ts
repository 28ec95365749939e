import type { OrderTaskStore } from '../../models/OrderTaskStore'
import { checkOverlaps } from '../../models/overlapChecks'
import { SiteDiaryEditState } from '../../models/SiteDiaryEditState'

/** The crew's page keeps the times as they are; after a reload that was another life. */
export function keepTimes({ orderTask, timeBlocks }: OrderTaskStore): void {
  if (SiteDiaryEditState.cachedTimeBlocks?.orderTaskId !== orderTask.id)
    SiteDiaryEditState.setCachedTimeBlocks(orderTask.id, timeBlocks)
}

/** Everybody's time is again as it was before the page of times was opened. */
export function putBackTimes(orderTask: OrderTaskStore): void {
  const { orderTaskId, blocks = [] } = SiteDiaryEditState.cachedTimeBlocks ?? {}
  if (orderTaskId !== orderTask.orderTask.id) return
  orderTask.timeBlockStore.setTimeBlocks(
    blocks.filter(({ worker }) => orderTask.getWorkerTimeBlock(worker.id)),
  )
  void checkOverlaps(orderTask)
}
