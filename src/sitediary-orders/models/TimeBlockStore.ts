import { makeAutoObservable, observableShallow } from 'mobx'
import { changeBlockTime, type BlockTime } from './diaryTime'
import type { DiaryActivityEntry, TimeBlock, TimeBlockWorkItem } from './TimeBlock'

type OfWorker = Pick<TimeBlock, 'worker'>
/** Lists may be missing, the total is worked out. */
export type NewTimeBlock = Omit<TimeBlock, 'time' | 'workItems' | 'allowances'> &
  Partial<Pick<TimeBlock, 'workItems' | 'allowances'>> & { time: Omit<BlockTime, 'total'> }

export const startingAt = (start: number, { code, time }: TimeBlockWorkItem): TimeBlockWorkItem => ({
  code,
  time: { ...time, start, end: start + time.total },
})

/** The workers of one order task, each with one block; a change lays a new record in the place of the old. */
export class TimeBlockStore {
  workerTimeBlocks = new Map<string, TimeBlock>()

  constructor() {
    makeAutoObservable(this, { workerTimeBlocks: observableShallow }, { autoBind: true })
  }

  addTimeBlock(block: NewTimeBlock): void {
    const { start, end, break: breakMinutes } = block.time
    this.setTimeBlocks([
      {
        ...block,
        workItems: block.workItems ?? [],
        allowances: block.allowances ?? [],
        time: { start, end, break: breakMinutes, total: end - start - breakMinutes },
      },
    ])
  }

  removeTimeBlock(workerId: number | string): void {
    this.workerTimeBlocks.delete(String(workerId))
  }

  /** A worker who was taken out meanwhile stays out. */
  updateBlock({ worker }: OfWorker, change: (block: TimeBlock) => Partial<TimeBlock>): void {
    const block = this.workerTimeBlocks.get(String(worker.id))
    if (block) this.setTimeBlocks([{ ...block, ...change(block) }])
  }

  /** The booked hours begin with the work. */
  updateWorkerTime({ worker, time }: OfWorker & { time: Partial<BlockTime> }): void {
    this.updateBlock({ worker }, ({ time: old, workItems }) => {
      const changed = changeBlockTime(old, time)
      const { start } = changed
      return {
        time: changed,
        workItems: start === old.start ? workItems : workItems.map((item) => startingAt(start, item)),
      }
    })
  }

  replaceWorkerTime({ worker, time }: OfWorker & { time: Partial<BlockTime> }): void {
    this.updateBlock({ worker }, ({ time: old }) => ({ time: { ...old, ...time } }))
  }

  addWorkItem(of: OfWorker, added: TimeBlockWorkItem | readonly TimeBlockWorkItem[]): void {
    this.updateBlock(of, ({ workItems }) => ({ workItems: workItems.concat(added) }))
  }

  setWorkItems(of: OfWorker, workItems: readonly TimeBlockWorkItem[]): void {
    this.updateBlock(of, () => ({ workItems }))
  }

  updateAsset(of: OfWorker, asset: TimeBlock['asset']): void {
    this.updateBlock(of, () => ({ asset }))
  }

  updateActivities(of: OfWorker, activities: readonly DiaryActivityEntry[]): void {
    this.updateBlock(of, () => ({ activities }))
  }

  /** As they are, in the place of earlier ones of the same workers. */
  setTimeBlocks(blocks: readonly TimeBlock[]): void {
    for (const block of blocks) this.workerTimeBlocks.set(String(block.worker.id), block)
  }
}
