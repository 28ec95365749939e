import { findFormOperationService, queuedChanges } from '#/offline/queue/lookups'
import { stateOf } from '#/offline/queue/running'

/** The change of a result that the server has refused. */
interface Repair {
  queueId: string
  reason?: string
}

/** What the user puts right when they go on with this result. */
export function repairOf(savedId: string): Repair | undefined {
  const change = findFormOperationService(queuedChanges(), savedId)
  if (!change || stateOf(change) !== 'failed') return undefined
  const { queueId, errorMessages } = change.getSnapshot().context
  return { queueId, reason: errorMessages?.[0] }
}
