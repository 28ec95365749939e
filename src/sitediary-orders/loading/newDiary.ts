import { DateTime } from 'luxon'
import { runInAction } from 'mobx'
import type { Order, SupervisorAllocation } from '#/data/queryapi/records'
import { getOrderAllocations } from '#/data/queryapi/reads'
import { getAdditionalQuestions } from '#/forms/additional/questionsSetting'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { toClockTimes } from '../models/activityEntries'
import { OrderStore } from '../models/OrderStore'
import { OrderTaskStore } from '../models/OrderTaskStore'
import { defaultWorkItem } from '../models/orderTaskWorkItems'
import { checkInternalOverlaps, checkOrderTasksExistingOverlaps } from '../models/overlapChecks'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { TimeBlock } from '../models/TimeBlock'
import { buildDiary } from './buildDiary'
import { saveSiteDiaryDraft } from './drafts'
import { ownTimes } from './timeBlocks'

function blockOf(allocation: SupervisorAllocation, { schedule, selectedDate }: OrderTaskStore): TimeBlock {
  const { user, timesheet, start_datetime, end_datetime } = allocation
  const isOwnTaken = timesheet && FeatureFlags.siteDiaryAllowWorkerTimesheets.isEnabled()
  const activity = SiteDiaryStore.defaultActivity
  const planned = { time: schedule, allowances: [], asset: allocation.asset, otherAssets: [] }
  return {
    ...planned,
    worker: { id: user.id, name: user.full_name, avatar: user.user_pic },
    allocation: { id: allocation.id },
    workItems: [],
    activities: activity ? [toClockTimes({ start_datetime, end_datetime, activity })] : [],
    ...(timesheet && ownTimes(timesheet, selectedDate)),
    ...(!isOwnTaken && planned),
  }
}

/** One for each task that somebody is allocated to, in the order in which they come, with these people in it. */
export async function buildOrderTasksFromAllocations(
  { project }: Pick<Order, 'project'>,
  date: string,
  allocations: readonly SupervisorAllocation[],
): Promise<OrderTaskStore[]> {
  const orderTasks = new Map<number, OrderTaskStore>()
  const blocks = allocations.map((allocation) => {
    const { order_task } = allocation
    const orderTask = orderTasks.get(order_task.id) ?? new OrderTaskStore(date, order_task)
    orderTasks.set(order_task.id, orderTask)
    return { orderTask, block: blockOf(allocation, orderTask) }
  })
  await Promise.all(
    blocks.map(async ({ orderTask, block }) => {
      orderTask.addWorker(block)
      orderTask.addScheduledWorker(block)
      const item = await defaultWorkItem(project?.id, orderTask.orderTask.order_task_shift, block.time)
      if (item) orderTask.timeBlockStore.addWorkItem(block, item)
    }),
  )
  return [...orderTasks.values()]
}

/**
 * Builds the diary of an order and day from those who were to work, and keeps it as a first draft. Its screen may be open
 * already, and waits.
 */
export function prepareNewSiteDiary(
  order: Order,
  { date, savedId }: { date: string; savedId: string },
): Promise<void> {
  return buildDiary(savedId, async (wanted) => {
    SiteDiaryEditState.setIsEditingSiteDiary(false)
    SiteDiaryStore.setAdditionalQuestions(await wanted(getAdditionalQuestions('siteDiary')))
    await wanted(SiteDiaryStore.setBreakActivity())
    await wanted(SiteDiaryStore.setDefaultActivity())
    const allocations = await wanted(getOrderAllocations({ orderId: order.id, date }))
    if (!allocations) throw new Error(`Nobody knows who works for order ${order.id}`)
    const timeAtSite = allocations[0]?.start_datetime ?? null
    SiteDiaryStore.setSummary({ timeAtSite })
    const orderTasks = await wanted(buildOrderTasksFromAllocations(order, date, allocations))
    await wanted(checkOrderTasksExistingOverlaps(orderTasks))
    const { project, client } = order
    const orderStore = new OrderStore(order)
    orderTasks.forEach(orderStore.addOrderTask)
    runInAction(() => {
      SiteDiaryStore.setOrders([orderStore])
      SiteDiaryStore.setSummary({ order, project, client, date: DateTime.fromISO(date), id: savedId })
    })
    saveSiteDiaryDraft(savedId).catch((error: unknown) =>
      console.error('[gt]: The new site diary was not kept:', error),
    )
    checkInternalOverlaps()
  })
}
