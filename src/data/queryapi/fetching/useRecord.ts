import { useEffect, useState } from 'react'
import type { EntityId } from '../stores/entityTypes'

/**
 * A record by its id, read by one of the functions of `reads/`; null when there is none, or it can't be had. Another
 * number of `reads` has it read anew: until that has come, and when it can't be had, the former one stays.
 */
export function useRecord<Row>(
  read: (id: EntityId) => Promise<Row | null>,
  id: EntityId,
  reads = 0,
): Row | null | undefined {
  const [found, setFound] = useState<{ id: EntityId; record: Row | null }>()
  useEffect(() => {
    let isCurrent = true
    void read(id).then(
      (record) =>
        isCurrent &&
        setFound((before) => ({ id, record: record ?? (before?.id === id ? before.record : null) })),
    )
    return () => {
      isCurrent = false
    }
  }, [read, id, reads])
  return found?.id === id ? found.record : undefined
}
