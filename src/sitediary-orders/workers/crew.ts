import type { User } from '#/data/queryapi/records'
import { usualWork } from '../models/activityEntries'
import type { OrderTaskStore } from '../models/OrderTaskStore'
import { defaultWorkItem } from '../models/orderTaskWorkItems'
import { OrderTaskWarningsStore } from '../models/OrderTaskWarningsStore'
import { checkInternalOverlaps, checkOverlaps } from '../models/overlapChecks'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { TimeBlock } from '../models/TimeBlock'

/** Whoever was taken out of the diary comes back with the timesheet that it has of them, also into another order task. */
function knownTimesheet(workerId: number, scheduled?: TimeBlock): TimeBlock['timesheet'] {
  const orderTasks = SiteDiaryStore.selectedOrderStore?.orderTasks ?? []
  const inUse = orderTasks.flatMap(({ timeBlocks, furtherBlocks }) =>
    [...timeBlocks, ...furtherBlocks].map(({ timesheet }) => timesheet?.id),
  )
  const known = [...(SiteDiaryStore.open?.diary.takenOut ?? []), ...(scheduled ? [scheduled] : [])]
  return known.find(
    ({ worker, timesheet }) => worker.id === workerId && timesheet && !inUse.includes(timesheet.id),
  )?.timesheet
}

/** Whoever was planned in brings along what is known of their shift; the asset stays with the shift. */
const scheduledBlock = (orderTask: OrderTaskStore, scheduled: TimeBlock): TimeBlock => ({
  time: orderTask.schedule,
  worker: scheduled.worker,
  allocation: scheduled.allocation,
  timesheet: knownTimesheet(scheduled.worker.id, scheduled),
  allowances: scheduled.allowances,
  activities: scheduled.activities ?? usualWork(orderTask.schedule, SiteDiaryStore.day),
  workItems: [],
})

const looseBlock = (orderTask: OrderTaskStore, { id, full_name, user_pic }: User): TimeBlock => ({
  time: orderTask.schedule,
  worker: { id, name: full_name, avatar: user_pic },
  timesheet: knownTimesheet(id),
  allowances: [],
  activities: usualWork(orderTask.schedule, SiteDiaryStore.day),
  workItems: [],
})

/** Takes a worker into the order task. Ends when the hours are booked and compared with the worker's others. */
export async function addToCrew(orderTask: OrderTaskStore, worker: TimeBlock | User): Promise<void> {
  const block = 'worker' in worker ? scheduledBlock(orderTask, worker) : looseBlock(orderTask, worker)
  orderTask.addWorker(block)
  const { project } = SiteDiaryStore.siteDiarySummary
  const item = await defaultWorkItem(project?.id, orderTask.orderTask.order_task_shift, block.time)
  // The worker may have been taken out, and in again, meanwhile.
  if (item && orderTask.getWorkerTimeBlock(block.worker.id)?.workItems.length === 0)
    orderTask.timeBlockStore.addWorkItem(block, item)
  await checkOverlaps(orderTask)
}

export function removeFromCrew(orderTask: OrderTaskStore, workerId: number): void {
  orderTask.removeWorkerTime(workerId)
  OrderTaskWarningsStore.getOrderTaskWarnings(orderTask.orderTask.id).removeAllWorkerWarnings(workerId)
  checkInternalOverlaps()
}
