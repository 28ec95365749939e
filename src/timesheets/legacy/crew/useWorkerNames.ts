/*
 * Looks up the full names of several workers at once and gives an empty list until all the reads
 * have come back.
 */
import { useEffect, useState } from 'react'
import { getTeamWorker } from '#/data/queryapi/reads'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'

/** For whom a supervisor writes; nothing until that is known. */
export function useWorkerNames(userIds: readonly EntityId[]): string[] {
  const [names, setNames] = useState<string[]>([])
  // A string is compared by its content, an array by identity. `NewCrewTimesheet` splits its route
  // anew at each render, so with the array as dependency every `setNames` would start another
  // round of reads.
  const ids = userIds.join()
  useEffect(() => {
    const read = async () => {
      const workers = await Promise.all(
        ids
          .split(',')
          .filter(Boolean)
          .map((id) => getTeamWorker(id, { isQuiet: true })),
      )
      // A worker who was not found, or has no name, drops out here instead of leaving a gap, so
      // the names may be fewer than the ids.
      setNames(workers.flatMap((worker) => worker?.full_name ?? []))
    }
    void read()
  }, [ids])
  return names
}
