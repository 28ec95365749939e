import { reaction } from 'mobx'
import type { OverlappingActivity } from '#/data/queryapi/records'
import { getOverlappingActivities } from '#/data/queryapi/reads'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { formatIsoTime } from '#/util/dateFormatters'
import { dateTimeAt } from '#/util/typedTimes'
import { entriesOverlap, isBreakEntry } from '../models/activityEntries'
import { formatMinutesAsTime, isAtOnce } from '../models/diaryTime'
import type { OrderTaskStore } from '../models/OrderTaskStore'
import {
  OrderTaskWarningsStore,
  SiteDiaryWarningCode,
  type WorkerOverlapMessages,
} from './OrderTaskWarningsStore'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { TimeBlock } from '../models/TimeBlock'

const hasActivities = () => FeatureFlags.site_diary_activities.isEnabled()

const rangeOf = ({ time }: TimeBlock, date: string) => ({
  startDatetime: dateTimeAt(date, time.start),
  endDatetime: dateTimeAt(date, time.end),
})

/** Breaks take no time from anybody. */
const rangesOf = (block: TimeBlock, date: string) =>
  hasActivities()
    ? (block.activities ?? [])
        .filter((entry) => !isBreakEntry(entry, SiteDiaryStore))
        .map(({ start_datetime, end_datetime }) => ({
          startDatetime: start_datetime,
          endDatetime: end_datetime,
        }))
    : [rangeOf(block, date)]

export function groupOverlapsByWorker(overlaps: readonly OverlappingActivity[]): WorkerOverlapMessages[] {
  const workers = new Map<number, string[]>()
  for (const { user, startDatetime, endDatetime } of overlaps) {
    const message = t(
      'siteDiary.workerOverlappingActivity',
      formatIsoTime(startDatetime),
      formatIsoTime(endDatetime),
    )
    workers.set(user.id, [...(workers.get(user.id) ?? []), message])
  }
  return [...workers].map(([workerId, messages]) => ({ workerId, messages }))
}

/** The diary's own copy of a worker's timesheet is no conflict: what it says now is compared within the diary. */
function isOwn(blocks: readonly TimeBlock[], { timesheet }: OverlappingActivity): boolean {
  if (!SiteDiaryEditState.isEditingSiteDiary && !FeatureFlags.siteDiaryAllowWorkerTimesheets.isEnabled())
    return false
  const others = SiteDiaryStore.selectedOrderStore?.activeOrderTasks.flatMap((one) => one.timeBlocks) ?? []
  return [...blocks, ...others].some((block) => block.timesheet?.id === timesheet.id)
}

/** Asks the server for other work of these people at the same time. */
export async function checkExistingTimesheetOverlaps(
  blocks: readonly TimeBlock[],
  date: string,
): Promise<WorkerOverlapMessages[]> {
  const datetimeRanges = blocks.flatMap((block) =>
    rangesOf(block, date).map((range) => ({ ...range, userId: block.worker.id })),
  )
  const userIds = blocks.map(({ worker }) => worker.id)
  const overlaps = await getOverlappingActivities({
    datetimeRanges,
    userIds,
    utcOffset: SiteDiaryStore.utcOffset,
  })
  return groupOverlapsByWorker(overlaps.filter((overlap) => !isOwn(blocks, overlap)))
}

/** Who no longer clashes loses their warnings. */
async function warnOfExisting(
  { orderTask, selectedDate }: OrderTaskStore,
  blocks: readonly TimeBlock[],
): Promise<void> {
  const warnings = OrderTaskWarningsStore.getOrderTaskWarnings(orderTask.id)
  const check = warnings.beginCheck(blocks.map(({ worker }) => worker.id))
  warnings.endCheck(check, await checkExistingTimesheetOverlaps(blocks, selectedDate))
}

/** After each change of a worker's times. Ends when their warnings are there. */
export const checkWorkerExistingOverlaps = (orderTask: OrderTaskStore, workerId: number): Promise<void> =>
  warnOfExisting(
    orderTask,
    orderTask.timeBlocks.filter(({ worker }) => worker.id === workerId),
  )

/** Ends when the warnings of all are there. */
export async function checkOrderTasksExistingOverlaps(orderTasks: readonly OrderTaskStore[]): Promise<void> {
  await Promise.all(orderTasks.map((orderTask) => warnOfExisting(orderTask, orderTask.timeBlocks)))
}

/** Those of the worker that share time with the block. */
export function findBlockOverlaps(
  block: TimeBlock,
  overlaps: readonly OverlappingActivity[],
): OverlappingActivity[] {
  const { startDatetime, endDatetime } = rangeOf(block, SiteDiaryStore.dateText)
  const moment = (time: string) => Date.parse(`${time}Z`) - SiteDiaryStore.utcOffset * 60_000
  return overlaps.filter(
    (overlap) =>
      overlap.user.id === block.worker.id &&
      moment(startDatetime) < Date.parse(overlap.endDatetime) &&
      moment(endDatetime) > Date.parse(overlap.startDatetime),
  )
}

/** The server has refused the diary for these; workers that it doesn't name keep their warnings. */
export function applyOverlappingActivityWarnings(overlaps: readonly OverlappingActivity[]): void {
  for (const { orderTask, timeBlocks } of SiteDiaryStore.selectedOrderStore?.orderTasks ?? []) {
    const found = groupOverlapsByWorker(timeBlocks.flatMap((block) => findBlockOverlaps(block, overlaps)))
    if (found.length)
      OrderTaskWarningsStore.getOrderTaskWarnings(orderTask.id).setWarnings(
        SiteDiaryWarningCode.ExistingTimesheetOverlap,
        found,
      )
  }
}

const blocksOverlap = (one: TimeBlock, other: TimeBlock) =>
  hasActivities()
    ? (one.activities ?? []).some((entry) => other.activities?.some((its) => entriesOverlap(entry, its)))
    : isAtOnce(one.time, other.time)

const messageOf = ({ time }: TimeBlock, { orderTask }: OrderTaskStore) =>
  t(
    'siteDiary.workerOverlappingTimeBlock',
    formatMinutesAsTime(time.start),
    formatMinutesAsTime(time.end),
    orderTask.task.name,
  )

/** Nobody works in two order tasks at once. Those that were not worked take no part. */
export function checkInternalOverlaps(): void {
  if (!FeatureFlags.overlapping_times_within_site_diary.isEnabled()) return
  const code = SiteDiaryWarningCode.InternalSiteDiaryOverlap
  const { orderTasks = [], activeOrderTasks = [] } = SiteDiaryStore.selectedOrderStore ?? {}
  for (const orderTask of orderTasks) {
    const others = orderTask.isNotWorked ? [] : activeOrderTasks.filter((other) => other !== orderTask)
    const found = orderTask.timeBlocks.map((block) => ({
      workerId: block.worker.id,
      messages: others.flatMap((other) => {
        const its = other.getWorkerTimeBlock(block.worker.id)
        return its && blocksOverlap(block, its) ? [messageOf(its, other)] : []
      }),
    }))
    OrderTaskWarningsStore.getOrderTaskWarnings(orderTask.orderTask.id).setWarnings(code, found)
  }
}

/** Whoever is in a crew no more clashes with nobody there, whoever has taken them out. */
function forgetGone(): void {
  for (const orderTask of SiteDiaryStore.selectedOrderStore?.orderTasks ?? []) {
    const warnings = OrderTaskWarningsStore.getOrderTaskWarnings(orderTask.orderTask.id)
    for (const workerId of [...warnings.workerWarnings.keys(), ...warnings.checks.keys()])
      if (!orderTask.getWorkerTimeBlock(workerId)) warnings.removeAllWorkerWarnings(workerId)
  }
}
reaction(
  () => SiteDiaryStore.open?.diary.orderTasks,
  () => {
    forgetGone()
    checkInternalOverlaps()
  },
)
