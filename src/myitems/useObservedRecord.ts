import { useCallback, useEffect, useState } from 'react'
import { DataStore } from '#/data/queryapi/stores/DataStore'
import type { EntityName, EntityRow } from '#/data/queryapi/stores/entityTypes'

interface HeldRecord<Name extends EntityName> {
  /** What the device knows already; the server's answer follows. */
  record: EntityRow<Name> | undefined
  /** There is none, or it can't be had. */
  hasFailed: boolean
  retry: () => void
}

/** One record of the query API, for a screen that observes the stores. */
export function useObservedRecord<Name extends EntityName>(
  store: Name,
  id: string,
  read: (id: string) => Promise<unknown>,
): HeldRecord<Name> {
  const [hasFailed, setFailed] = useState(false)
  const load = useCallback(() => void read(id).then((found) => setFailed(!found)), [id, read])
  useEffect(load, [load])
  const retry = () => {
    setFailed(false)
    load()
  }
  const record = DataStore[store].get(id) as EntityRow<Name> | undefined
  return { record, hasFailed: hasFailed && !record, retry }
}
