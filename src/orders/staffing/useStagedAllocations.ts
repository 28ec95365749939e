import { useState } from 'react'
import { isStaged, type AllocationRow } from './AllocationRow'

/** What a supervisor changes in a shift's staff, until it is saved. */
export function useStagedAllocations() {
  const [additions, setAdditions] = useState<readonly AllocationRow[]>([])
  const [removals, setRemovals] = useState<readonly AllocationRow[]>([])
  return {
    /** The newest first. */
    additions,
    removals,
    exist: additions.length + removals.length > 0,
    add: (row: AllocationRow) => setAdditions((rows) => [row, ...rows]),
    remove: (row: AllocationRow) =>
      isStaged(row)
        ? setAdditions((rows) => rows.filter(({ id }) => id !== row.id))
        : setRemovals((rows) => [...rows, row]),
    purgeAdditions: () => setAdditions([]),
    purgeRemovals: () => setRemovals([]),
    /** The saved rows as they are to become. */
    applyTo: (saved: readonly AllocationRow[]) => [
      ...additions,
      ...saved.filter(({ id }) => !removals.some((removal) => removal.id === id)),
    ],
  }
}
