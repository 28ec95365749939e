import { useCallback, useEffect, useRef, useState } from 'react'
import { useAtNextChance } from '#/data/reading/useAtNextChance'
import { getAllocationList } from '#/data/queryapi/reads'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { OfflineStore } from '#/offline/OfflineStore'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { whileSessionLasts } from '#/state/session'
import { nextTurn } from '#/util/turns'
import type { IsoWeek } from './isoWeek'

const pages = [0, 1, 2, 3]

/** Null when a part can't be had: the others would look like all there is. */
async function fetchWeek(week: IsoWeek): Promise<LegacyAllocation[] | null> {
  // The device's own list comes whole.
  const isLong = FeatureFlags.increased_legacy_assignment_limit.isEnabled() && !OfflineStore.isOffline
  if (!isLong) return getAllocationList(week)
  const found = await Promise.all(pages.map((page) => getAllocationList({ ...week, page })))
  return found.every((rows) => !!rows) ? found.flat() : null
}

/** The allocations of a week: nothing until they have come, null when they can't be had. */
export function useWeek({
  from,
  to,
}: IsoWeek): [allocations: LegacyAllocation[] | null | undefined, reload: () => void] {
  const [held, setHeld] = useState<{
    from: string
    allocations: LegacyAllocation[] | null
    /** The newest read has failed, whatever stands there from before. */
    isMissing: boolean
  }>()
  /** Only the latest load counts. */
  const latest = useRef({})

  const load = useCallback(() => {
    const thisLoad = (latest.current = {})
    PagedStore.allocations.clearPagedKeys()
    return whileSessionLasts(async (here) => {
      const allocations = await here(fetchWeek({ from, to }))
      // To keep them took its time already.
      await here(nextTurn())
      if (thisLoad !== latest.current) return undefined
      // What is there stays when it can't be read again.
      const isMissing = !allocations
      setHeld((before) =>
        isMissing && before?.from === from ? { ...before, isMissing } : { from, allocations, isMissing },
      )
      return allocations
    })
  }, [from, to])

  useEffect(() => {
    void load()
    return () => {
      latest.current = {}
    }
  }, [load])
  useAtNextChance(!!held?.isMissing && held.from === from, load)

  return [held?.from === from ? held.allocations : undefined, load]
}
