import { useEffect, useState } from 'react'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { getAllocation } from '#/data/queryapi/reads/allocations'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { useOffline } from '#/foundation/hooks'

/** The older record of an allocation, by its database id; null without a connection, absent until it is here. */
export function useQueryApiAllocation(allocationDbId?: number): { data?: LegacyAllocation | null } {
  const { offline } = useOffline()
  const [allocation, setAllocation] = useState<LegacyAllocation>()
  useEffect(() => {
    if (offline) return
    PagedStore.allocations.flushCache()
    if (!allocationDbId) return
    let isCurrent = true
    void getAllocation(String(allocationDbId)).then((loaded) => {
      if (isCurrent) setAllocation(loaded ?? undefined)
    })
    return () => {
      isCurrent = false
      setAllocation(undefined)
    }
  }, [allocationDbId, offline])
  return { data: offline ? null : allocation }
}
