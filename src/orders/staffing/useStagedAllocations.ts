import { useState } from 'react'
import { isStaged, type AllocationRow } from './AllocationRow'

const hasSameResources = (one: AllocationRow, other: AllocationRow) =>
  one.worker?.id === other.worker?.id && one.asset?.id === other.asset?.id

/** What a supervisor changes in a shift's staff until it is saved, over the rows that the server has. */
export function useStagedAllocations(saved: readonly AllocationRow[]) {
  const [added, setAdded] = useState<readonly AllocationRow[]>([])
  const [removals, setRemovals] = useState<readonly AllocationRow[]>([])
  const left = saved.filter(({ id }) => !removals.some((removal) => removal.id === id))
  // The server may have taken some without the device hearing of it.
  const additions = added.filter((row) => !left.some((other) => hasSameResources(row, other)))
  return {
    /** The newest first. */
    additions,
    removals,
    rows: [...additions, ...left],
    exist: additions.length + removals.length > 0,
    add: (row: AllocationRow) => setAdded((rows) => [row, ...rows]),
    remove: (row: AllocationRow) =>
      isStaged(row)
        ? setAdded((rows) => rows.filter(({ id }) => id !== row.id))
        : setRemovals((rows) => [...rows, row]),
    purgeAdditions: () => setAdded([]),
    purgeRemovals: () => setRemovals([]),
  }
}
