import type { Order, SupervisorAllocation } from '#/data/queryapi/records'
import { getOrderAllocations } from '#/data/queryapi/reads'
import { getAdditionalQuestions } from '#/forms/additional/questionsSetting'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { inThisSession } from '#/state/session'
import { toClockTimes } from '../models/activityEntries'
import { emptyDiary, emptyTask, siteOffset, withBlocks, type Diary, type DiaryTask } from '../models/Diary'
import { defaultWorkItem } from '../models/orderTaskWorkItems'
import { plannedBlock } from '../models/plannedBlock'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { workerOf, type TimeBlock } from '../models/TimeBlock'
import { DiaryEditing } from '../editing/DiaryEditing'
import { openDiary } from './openDiary'
import { ownTimes } from '../models/timesheetBlocks'

function blockOf(allocation: SupervisorAllocation, diary: Diary): TimeBlock {
  const { id, user, timesheet, start_datetime, end_datetime, order_task, asset } = allocation
  const utcOffset = siteOffset(diary)
  const isOwnTaken = timesheet && FeatureFlags.siteDiaryAllowWorkerTimesheets.isEnabled()
  const planned = plannedBlock(order_task, workerOf(user), diary)
  const { time, allowances } = planned
  return {
    ...planned,
    allocation: { id },
    activities: planned.activities?.map(({ activity }) =>
      toClockTimes({ start_datetime, end_datetime, activity }, utcOffset),
    ),
    ...(timesheet && ownTimes(timesheet, diary.date, utcOffset)),
    ...(!isOwnTaken && { time, allowances, asset, otherAssets: [] }),
  }
}

/** One for each task that somebody is allocated to, in the order in which they come, with these people in it. */
export async function buildOrderTasksFromAllocations(
  diary: Diary,
  allocations: readonly SupervisorAllocation[],
): Promise<DiaryTask[]> {
  const blocks = await Promise.all(
    allocations.map(async (allocation) => {
      const { order_task } = allocation
      const block = blockOf(allocation, diary)
      const projectId = diary.summary.project?.id
      const item = await defaultWorkItem(projectId, order_task.order_task_shift, block.time)
      return { order_task, block: item ? { ...block, workItems: [item] } : block }
    }),
  )
  const tasks = new Map<number, DiaryTask>()
  for (const { order_task, block } of blocks) {
    const task = tasks.get(order_task.id) ?? emptyTask(diary.date, order_task)
    const others = task.timeBlocks.filter(({ worker }) => worker.id !== block.worker.id)
    tasks.set(order_task.id, {
      ...withBlocks(task, [...others, block]),
      scheduledWorkers: [...task.scheduledWorkers, { ...block, workItems: [] }],
    })
  }
  return [...tasks.values()]
}

/**
 * Opens the diary of an order and day with those who were to work, and keeps it as a first draft. Its screen may be open
 * already, and waits.
 */
export const prepareNewSiteDiary = (order: Order, { date, savedId }: { date: string; savedId: string }) =>
  openDiary(savedId, async () => {
    const here = inThisSession()
    const [additionalQuestions, breakActivity, defaultActivity, allocations] = await here(
      Promise.all([
        getAdditionalQuestions('siteDiary'),
        SiteDiaryStore.setBreakActivity(),
        SiteDiaryStore.setDefaultActivity(),
        getOrderAllocations({ orderId: order.id, date }),
      ]),
    )
    if (!allocations) throw new Error(`Nobody knows who works for order ${order.id}`)
    const { project, client } = order
    const empty = emptyDiary(order, date)
    const timeAtSite = allocations[0]?.start_datetime ?? null
    const summary = { ...empty.summary, project, client, timeAtSite }
    const planned: Diary = { ...empty, summary, defaultActivity, breakActivity, additionalQuestions }
    const diary = { ...planned, orderTasks: await here(buildOrderTasksFromAllocations(planned, allocations)) }
    return {
      editing: new DiaryEditing(savedId, { own: diary, before: { ...diary, isPlan: true }, sent: [] }),
    }
  })
