import { useCallback, useEffect, useRef, useState } from 'react'
import { getAllocationList } from '#/data/queryapi/reads'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { OfflineStore } from '#/offline/OfflineStore'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { whileSessionLasts } from '#/state/session'
import type { IsoWeek } from './isoWeek'

const pages = [0, 1, 2, 3]

/** A page that can't be had leaves the week empty: half of it would look like all there is. */
async function fetchWeek(week: IsoWeek): Promise<LegacyAllocation[]> {
  // The device's own list comes whole.
  const isLong = FeatureFlags.increased_legacy_assignment_limit.isEnabled() && !OfflineStore.isOffline
  if (!isLong) return (await getAllocationList(week)) ?? []
  const found = await Promise.all(pages.map((page) => getAllocationList({ ...week, page })))
  return found.every((rows) => !!rows) ? found.flat() : []
}

/** The allocations of a week, which are absent until they have come. */
export function useWeek({
  from,
  to,
}: IsoWeek): [allocations: LegacyAllocation[] | undefined, reload: () => void] {
  const [held, setHeld] = useState<{ from: string; allocations: LegacyAllocation[] }>()
  /** Only the latest load counts. */
  const latest = useRef({})

  const load = useCallback(() => {
    const load = (latest.current = {})
    PagedStore.allocations.clearPagedKeys()
    void whileSessionLasts(async (here) => {
      const allocations = await here(fetchWeek({ from, to }))
      if (load === latest.current) setHeld({ from, allocations })
    })
  }, [from, to])

  useEffect(() => {
    load()
    return () => {
      latest.current = {}
    }
  }, [load])

  return [held?.from === from ? held.allocations : undefined, load]
}
