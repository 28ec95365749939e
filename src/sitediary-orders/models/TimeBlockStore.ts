import { makeAutoObservable, observableRef } from 'mobx'
import { bookedTime, changeBlockTime, withTotal, type BlockTime } from './diaryTime'
import type { DiaryActivityEntry, TimeBlock, TimeBlockWorkItem } from './TimeBlock'

type OfWorker = Pick<TimeBlock, 'worker'>
/** Lists may be missing, the total is worked out. */
export type NewTimeBlock = Omit<TimeBlock, 'time' | 'workItems' | 'allowances'> &
  Partial<Pick<TimeBlock, 'workItems' | 'allowances'>> & { time: Omit<BlockTime, 'total'> }

/** Where the blocks are, and how others are laid in their place. */
interface Blocks {
  get(): readonly TimeBlock[]
  set(blocks: readonly TimeBlock[]): void
}

export const startingAt = (start: number, { code, time }: TimeBlockWorkItem): TimeBlockWorkItem => ({
  code,
  time: bookedTime(start, time.total),
})

/** The workers of one order task, each with one block that shows; a change lays a new record in the place of the old. */
export class TimeBlockStore {
  constructor(private readonly blocks: Blocks) {
    makeAutoObservable<this, 'blocks'>(this, { blocks: observableRef }, { autoBind: true })
  }

  get workerTimeBlocks(): ReadonlyMap<string, TimeBlock> {
    return new Map(this.blocks.get().map((block) => [String(block.worker.id), block]))
  }

  addTimeBlock(block: NewTimeBlock): void {
    const { time, workItems = [], allowances = [] } = block
    this.setTimeBlocks([{ ...block, workItems, allowances, time: withTotal(time) }])
  }

  /** All of it, also what no screen shows. */
  removeTimeBlock(workerId: number | string): void {
    this.blocks.set(this.blocks.get().filter(({ worker }) => worker.id !== Number(workerId)))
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
    const changed = [...this.blocks.get()]
    for (const block of blocks) {
      const place = changed.findLastIndex(({ worker }) => worker.id === block.worker.id)
      changed.splice(place < 0 ? changed.length : place, 1, block)
    }
    this.blocks.set(changed)
  }
}
