import { useState } from 'react'
import { isStaged, type AllocationRow } from './AllocationRow'

const hasSameResources = (one: AllocationRow, other: AllocationRow) =>
  one.worker?.id === other.worker?.id && one.asset?.id === other.asset?.id

interface SavedRows {
  rows: readonly AllocationRow[]
  /** No page is missing. */
  areAll: boolean
}

/** What a supervisor changes in a shift's staff until it is saved, over the rows that the server has. */
export function useStagedAllocations({ rows: saved, areAll }: SavedRows) {
  const [added, setAdded] = useState<readonly AllocationRow[]>([])
  const [removed, setRemovals] = useState<readonly AllocationRow[]>([])
  // Who is gone already can't be removed again.
  const removals = areAll ? removed.filter((row) => saved.some(({ id }) => id === row.id)) : removed
  const left = saved.filter(({ id }) => !removals.some((removal) => removal.id === id))
  // The server may have taken some without the device hearing of it: these are no additions any more.
  const additions = added.filter((row) => !left.some((other) => hasSameResources(row, other)))
  if (additions.length < added.length) setAdded(additions)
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
