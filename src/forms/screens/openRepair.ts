import { findFormOperationService, queuedChanges } from '#/offline/queue/lookups'
import { stateOf } from '#/offline/queue/running'
import { RouteStore } from '#/state/navigation/RouteStore'

/** A result of which the server has refused something is gone on with where that is put right. False when there is none. */
export function openRepair(savedId: string): boolean {
  const change = findFormOperationService(queuedChanges(), savedId)
  if (!change || stateOf(change) !== 'failed') return false
  const { queueId } = change.getSnapshot().context
  RouteStore.replace('/form/failed/:dead_letter_queue_id', { dead_letter_queue_id: queueId })
  return true
}
