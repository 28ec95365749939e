import { useCallback, useEffect, useState } from 'react'
import { getAllocation } from '#/data/queryapi/reads'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { whileSessionLasts } from '#/state/session'

/** An allocation by the id in a page's address; null when it can't be had, nothing until that is known. */
export function useAllocation(
  id: string,
  read: (id: string) => Promise<LegacyAllocation | null> = getAllocation,
): [allocation: LegacyAllocation | null | undefined, reload: () => void] {
  const [turn, setTurn] = useState(0)
  const asked = `${id} ${turn}`
  const [loaded, setLoaded] = useState<{ asked: string; allocation: LegacyAllocation | null }>()
  useEffect(() => {
    let isCurrent = true
    void whileSessionLasts(async (here) => {
      const allocation = await here(read(id))
      if (isCurrent) setLoaded({ asked, allocation })
    })
    return () => {
      isCurrent = false
    }
  }, [id, asked, read])
  const reload = useCallback(() => setTurn((turns) => turns + 1), [])
  return [loaded?.asked === asked ? loaded.allocation : undefined, reload]
}
