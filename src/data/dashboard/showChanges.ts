import { graphOperationsOf } from '#/offline/queue/lookups'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { contextOf, stateOf } from '#/offline/queue/running'
import { rawRecord } from './cache/rawRecord'
import { dashboardCache } from './dashboardCache'
import { serviceOf } from './mutationServices'
import { isInDoubt } from './waitingCallers'

/** Writes into the cache what these changes do, in the order in which they were made. */
function showChanges(changes: readonly QueuedGraphOperation[]): void {
  for (const change of changes)
    try {
      serviceOf(change).apply(change)
    } catch (error) {
      console.error(`[gt]: Unable to show ${change.queueId}:`, error)
    }
}

/** After a restart, also when the device has not kept the records as the changes left them. */
export function showRestoredChanges(changes: readonly QueuedGraphOperation[]): void {
  const latest = new Map(changes.map((change) => [change.cacheId, change]))
  for (const change of changes)
    try {
      if (change === latest.get(change.cacheId) || !rawRecord(dashboardCache(), change.cacheId))
        serviceOf(change).restoreRecord?.(change)
    } catch (error) {
      console.error(`[gt]: Unable to bring back the record of ${change.queueId}:`, error)
    }
  showChanges(changes)
}

/** The same for one change, which may have left the queue; the worker may have thought better of it since. */
export function showChange(change: QueuedGraphOperation): void {
  const unsent = graphOperationsOf(change.cacheId)
    .filter((other) => stateOf(other) !== 'discarding')
    .map(contextOf)
  const index = unsent.findIndex(({ queueId }) => queueId === change.queueId)
  showChanges([change, ...unsent.slice(index + 1).filter(({ queueId }) => !isInDoubt(queueId))])
}
