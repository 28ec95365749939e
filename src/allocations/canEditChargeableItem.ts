import type { LegacyAllocation, MaterialTransaction } from '#/data/queryapi/records'
import { isMe } from '#/state/isMe'

type Item = Pick<MaterialTransaction, 'created_by'>

/** Supervisors may change every item, all others their own. */
export function canEditChargeableItem(
  { created_by }: Item,
  { order, order_task }: Pick<LegacyAllocation, 'order' | 'order_task'>,
): boolean {
  const supervisors = order?.project?.supervisors ?? []
  return supervisors.some(isMe) || !!order_task?.task?.is_supervisor || isMe(created_by)
}
