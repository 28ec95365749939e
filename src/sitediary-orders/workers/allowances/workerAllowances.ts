import type { OrderTaskStore } from '../../models/OrderTaskStore'
import type { Named } from '../../models/TimeBlock'

export const workersWith = ({ timeBlocks }: OrderTaskStore, allowanceId: number): number[] =>
  timeBlocks
    .filter(({ allowances }) => allowances.some(({ id }) => id === allowanceId))
    .map(({ worker }) => worker.id)

/** To these workers of the order task. Where that is as it was `before`, it stays as others have made it since. */
export function giveAllowance(
  orderTask: OrderTaskStore,
  allowance: Named,
  workerIds: readonly number[],
  before: readonly number[] = workersWith(orderTask, allowance.id),
): void {
  for (const { worker, allowances } of orderTask.timeBlocks) {
    const getsIt = workerIds.includes(worker.id)
    if (getsIt === before.includes(worker.id)) continue
    const others = allowances.filter(({ id }) => id !== allowance.id)
    orderTask.timeBlockStore.updateBlock({ worker }, () => ({
      allowances: getsIt ? [...others, allowance] : others,
    }))
  }
}
