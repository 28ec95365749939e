import { useCallback } from 'react'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getAllocation } from '#/data/queryapi/reads/allocations'
import type { LegacyAllocation } from '#/data/queryapi/records'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { useOffline } from '#/foundation/hooks'

/** The older record of an allocation, by its database id; null when it can't be had, absent until it is here. */
export function useQueryApiAllocation(allocationDbId?: number): LegacyAllocation | null | undefined {
  const { offline } = useOffline()
  // What is open on the page stays when the connection goes.
  const read = useCallback(
    async (id: EntityId) => {
      if (offline || !id) return null
      PagedStore.allocations.flushCache()
      return getAllocation(id)
    },
    [offline],
  )
  const found = useRecord(read, allocationDbId ?? 0)
  return allocationDbId || offline ? found : undefined
}
