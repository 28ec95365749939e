import { useCallback, useEffect, useRef, useState } from 'react'
import type { EntityId } from '../stores/entityTypes'
import { useAfterOtherTab, useAtNextChance } from '#/data/reading/useAtNextChance'

interface Found<Row> {
  id: EntityId
  record: Row | null
  /** The newest read has failed, whatever stands there from before. */
  isMissing: boolean
}

/**
 * A record by its id, read by one of the functions of `reads/`; null when there is none, or it can't be had, which is tried
 * again at the next chance. Another number of `reads` has it read anew: until that has come, the former one stays.
 */
export function useRecord<Row>(
  read: (id: EntityId) => Promise<Row | null>,
  id: EntityId,
  reads = 0,
): Row | null | undefined {
  const [found, setFound] = useState<Found<Row>>()
  const latest = useRef({})
  const readNow = useCallback(async () => {
    const thisRead = (latest.current = {})
    const record = await read(id)
    if (latest.current === thisRead)
      setFound((before) => ({
        id,
        record: record ?? (before?.id === id ? before.record : null),
        isMissing: !record,
      }))
    return record
  }, [read, id])
  useEffect(() => {
    void readNow()
    return () => {
      latest.current = {}
    }
  }, [readNow, reads])
  useAtNextChance(!!found?.isMissing && found.id === id, readNow)
  useAfterOtherTab(readNow)
  return found?.id === id ? found.record : undefined
}
