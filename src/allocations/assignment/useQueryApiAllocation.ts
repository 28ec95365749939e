import { useEffect, useState } from 'react'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { getAllocation } from '#/data/queryapi/reads/allocations'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { useOffline } from '#/foundation/hooks'

/** The older record of an allocation, by its database id; null when it can't be had, absent until it is here. */
export function useQueryApiAllocation(allocationDbId?: number): LegacyAllocation | null | undefined {
  const { offline } = useOffline()
  const [loaded, setLoaded] = useState<{ id: number; allocation: LegacyAllocation | null }>()

  useEffect(() => {
    if (offline || !allocationDbId) return
    PagedStore.allocations.flushCache()
    let isCurrent = true
    void getAllocation(String(allocationDbId)).then((allocation) => {
      if (isCurrent) setLoaded({ id: allocationDbId, allocation })
    })
    return () => {
      isCurrent = false
    }
  }, [allocationDbId, offline])

  // What is open on the page stays when the connection goes.
  if (loaded && loaded.id === allocationDbId) return loaded.allocation
  return offline ? null : undefined
}
