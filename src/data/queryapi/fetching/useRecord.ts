import { useEffect, useState } from 'react'
import type { EntityId } from '../stores/entityTypes'

/** A record by its id, read by one of the functions of `reads/`; null when there is none, or it can't be had. */
export function useRecord<Row>(
  read: (id: EntityId) => Promise<Row | null>,
  id: EntityId,
): Row | null | undefined {
  const [found, setFound] = useState<{ id: EntityId; record: Row | null }>()
  useEffect(() => {
    let isCurrent = true
    void read(id).then((record) => isCurrent && setFound({ id, record }))
    return () => {
      isCurrent = false
    }
  }, [read, id])
  return found?.id === id ? found.record : undefined
}
