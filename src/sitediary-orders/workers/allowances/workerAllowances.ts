import type { OrderTaskStore } from '../../models/OrderTaskStore'
import type { Named } from '../../models/TimeBlock'

/** An allowance with those who get it. */
export interface WorkerAllowance {
  allowance: Named
  workerIds: readonly number[]
}

export function allowancesOf({ timeBlocks }: OrderTaskStore): WorkerAllowance[] {
  const given = new Map<number, WorkerAllowance>()
  for (const { worker, allowances } of timeBlocks)
    for (const allowance of allowances) {
      const { workerIds } = given.get(allowance.id) ?? { workerIds: [] }
      given.set(allowance.id, { allowance, workerIds: [...workerIds, worker.id] })
    }
  return [...given.values()]
}

export const giveTo = (
  entries: readonly WorkerAllowance[],
  allowance: Named,
  workerIds: readonly number[],
): WorkerAllowance[] => {
  const at = entries.findIndex((entry) => entry.allowance.id === allowance.id)
  return at < 0 ? [...entries, { allowance, workerIds }] : entries.with(at, { ...entries[at]!, workerIds })
}

export function writeAllowances(
  { timeBlocks, timeBlockStore }: OrderTaskStore,
  entries: readonly WorkerAllowance[],
): void {
  timeBlockStore.setTimeBlocks(
    timeBlocks.map((block) => ({
      ...block,
      allowances: entries
        .filter(({ workerIds }) => workerIds.includes(block.worker.id))
        .map(({ allowance }) => allowance),
    })),
  )
}
