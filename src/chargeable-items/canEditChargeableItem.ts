import type { LegacyAllocation, MaterialTransaction } from '#/data/queryapi/records'
import { AppStore } from '#/state/stores/AppStore'

/** Who recorded an item may change it, and so may the supervisors of its project and of the shift. */
export function canEditChargeableItem(
  { created_by }: Pick<MaterialTransaction, 'created_by'>,
  { order, order_task }: LegacyAllocation,
): boolean {
  const me = Number(AppStore.user?.user_id)
  return (
    created_by?.id === me ||
    !!order_task?.task?.is_supervisor ||
    !!order?.project?.supervisors?.some(({ id }) => id === me)
  )
}
