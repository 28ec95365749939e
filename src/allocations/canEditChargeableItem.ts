import type { LegacyAllocation, MaterialTransaction } from '#/data/queryapi/records'
import { AppStore } from '#/state/stores/AppStore'

type Item = Pick<MaterialTransaction, 'created_by'>

/** Supervisors may change every item, all others their own. */
export function canEditChargeableItem(
  { created_by }: Item,
  { order, order_task }: Pick<LegacyAllocation, 'order' | 'order_task'>,
): boolean {
  const me = Number(AppStore.user?.user_id)
  const supervisors = order?.project?.supervisors ?? []
  return supervisors.some(({ id }) => id === me) || !!order_task?.task?.is_supervisor || created_by?.id === me
}
