import { useCallback, useEffect, useState } from 'react'
import { getAllocation } from '#/data/queryapi/reads'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { whileSessionLasts } from '#/state/session'

interface Loaded {
  id: string
  turn: number
  allocation: LegacyAllocation | null
}

/**
 * An allocation by the id in a page's address; null when it can't be had, nothing until that is known. While it is read
 * again the page keeps what it has.
 */
export function useAllocation(
  id: string,
  read: (id: string) => Promise<LegacyAllocation | null> = getAllocation,
): [allocation: LegacyAllocation | null | undefined, reload: () => void] {
  const [turn, setTurn] = useState(0)
  const [loaded, setLoaded] = useState<Loaded>()
  useEffect(() => {
    let isCurrent = true
    void whileSessionLasts(async (here) => {
      const found = await here(read(id))
      if (!isCurrent) return
      setLoaded((before) => {
        const allocation = found ?? (before?.id === id ? before.allocation : null)
        return { id, turn, allocation }
      })
    })
    return () => {
      isCurrent = false
    }
  }, [id, turn, read])
  const reload = useCallback(() => setTurn((turns) => turns + 1), [])
  if (loaded?.id !== id) return [undefined, reload]
  return [loaded.allocation ?? (loaded.turn === turn ? null : undefined), reload]
}
