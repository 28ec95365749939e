import { bookedTime, withTotal, type BlockTime } from '../../models/diaryTime'
import type { OrderTaskStore } from '../../models/OrderTaskStore'
import type { TimeBlock, TimeBlockWorkItem } from '../../models/TimeBlock'

/** What several workers get at once. */
export interface BulkValues {
  time: BlockTime
  workItems: readonly TimeBlockWorkItem[]
}

/** Of a route: who isn't in the order task, or no longer, is left out. */
export const blocksOf = (orderTask: OrderTaskStore, workerIds: string): TimeBlock[] =>
  workerIds.split(',').flatMap((id) => orderTask.getWorkerTimeBlock(Number.parseInt(id, 10)) ?? [])

const shared = <Value>(values: readonly Value[]): Value | undefined =>
  values.every((value) => value === values[0]) ? values[0] : undefined

/** What all of them have alike; for the rest what was planned. */
export function commonValues(blocks: readonly TimeBlock[], schedule: BlockTime): BulkValues {
  const common = (field: 'start' | 'end' | 'break') =>
    shared(blocks.map(({ time }) => time[field])) ?? schedule[field]
  const time = withTotal({ start: common('start'), end: common('end'), break: common('break') })
  const itemsOf = (codeId: number) =>
    blocks.flatMap(({ workItems }) => workItems.find(({ code }) => code.id === codeId) ?? [])
  const workItems = (blocks[0]?.workItems ?? []).flatMap(({ code }) => {
    const items = itemsOf(code.id)
    if (items.length < blocks.length) return []
    const total = shared(items.map((item) => item.time.total)) ?? time.total
    return [{ code, time: bookedTime(time.start, total) }]
  })
  return { time, workItems }
}

/** Activities, assets and allowances stay each worker's own. */
export function applyToAll(
  { timeBlockStore }: OrderTaskStore,
  blocks: readonly TimeBlock[],
  { time, workItems }: BulkValues,
): void {
  for (const { worker } of blocks) {
    timeBlockStore.updateWorkerTime({ worker, time })
    timeBlockStore.setWorkItems({ worker }, workItems)
  }
}
