import { allBlocks } from '../models/Diary'
import { isAtOnce } from '../models/diaryTime'
import type { OrderTaskStore } from '../models/OrderTaskStore'
import { defaultWorkItem } from '../models/orderTaskWorkItems'
import { checkOrderTasksExistingOverlaps } from '../overlaps/overlapChecks'
import { plannedBlock } from '../models/plannedBlock'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { TimeBlock } from '../models/TimeBlock'

/** Whoever was taken out of the diary comes back with the timesheet that the server has of them, also into another order task. */
function knownTimesheet({ worker, time }: TimeBlock, scheduled?: TimeBlock): TimeBlock['timesheet'] {
  const { diary, before } = SiteDiaryStore.open!
  const inUse = allBlocks(diary).map(({ timesheet }) => timesheet?.id)
  // What a worker has written stays theirs outside the diary.
  const own = scheduled?.timesheet?.createdBy.id === worker.id ? [scheduled] : []
  const known = [...allBlocks(before), ...own].filter(
    (block) => block.worker.id === worker.id && block.timesheet && !inUse.includes(block.timesheet.id),
  )
  // Of several it is the one that would clash.
  return (known.find((block) => isAtOnce(block.time, time)) ?? known[0])?.timesheet
}

/** Whoever was planned in brings along what is known of their shift; the asset stays with the shift. */
function blockOf({ orderTask, scheduledWorkers }: OrderTaskStore, worker: TimeBlock['worker']): TimeBlock {
  const scheduled = scheduledWorkers.find((one) => one.worker.id === worker.id)
  const planned = plannedBlock(orderTask, worker, SiteDiaryStore.day)
  const { allocation, allowances = [], activities = planned.activities } = scheduled ?? {}
  const timesheet = knownTimesheet(planned, scheduled)
  return { ...planned, allocation, allowances, activities, timesheet }
}

/** Takes a worker into the order task. Ends when the hours are booked and compared with the worker's others. */
export async function addToCrew(orderTask: OrderTaskStore, worker: TimeBlock['worker']): Promise<void> {
  const block = blockOf(orderTask, worker)
  orderTask.addWorker(block)
  const { project } = SiteDiaryStore.siteDiarySummary
  const item = await defaultWorkItem(project?.id, orderTask.orderTask.order_task_shift, block.time)
  // The worker may have been taken out, and in again, meanwhile.
  if (item && orderTask.getWorkerTimeBlock(block.worker.id)?.workItems.length === 0)
    orderTask.timeBlockStore.addWorkItem(block, item)
  await checkOrderTasksExistingOverlaps([orderTask])
}
