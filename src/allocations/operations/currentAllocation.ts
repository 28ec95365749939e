import type { LegacyAllocation } from '#/data/queryapi/records'
import { DataStore } from '#/data/queryapi/stores/DataStore'

/** With what has become of it since it was read. Lists may hold less of it than a whole record. */
export const currentAllocation = (allocation: LegacyAllocation): LegacyAllocation => ({
  ...allocation,
  ...DataStore.allocations.get(allocation.id),
})
