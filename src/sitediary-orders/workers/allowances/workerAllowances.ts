import type { OrderTaskStore } from '../../models/OrderTaskStore'
import type { Named } from '../../models/TimeBlock'

export const workersWith = ({ timeBlocks }: OrderTaskStore, allowanceId: number): number[] =>
  timeBlocks
    .filter(({ allowances }) => allowances.some(({ id }) => id === allowanceId))
    .map(({ worker }) => worker.id)

/** To these workers of the order task, and to nobody else in it. */
export function giveAllowance(
  { timeBlocks, timeBlockStore }: OrderTaskStore,
  allowance: Named,
  workerIds: readonly number[],
): void {
  for (const { worker, allowances } of timeBlocks) {
    const others = allowances.filter(({ id }) => id !== allowance.id)
    const hasIt = others.length < allowances.length
    const getsIt = workerIds.includes(worker.id)
    if (hasIt !== getsIt)
      timeBlockStore.updateBlock({ worker }, () => ({ allowances: getsIt ? [...others, allowance] : others }))
  }
}
