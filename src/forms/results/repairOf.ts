import { operationsOf } from '#/offline/queue/lookups'
import { recordName } from '#/offline/queue/operationKinds'
import { contextOf, stateOf } from '#/offline/queue/running'

/** The change of a result that the server has refused. */
interface Repair {
  queueId: string
  reason?: string
}

export const refusedChange = (savedId: string) => {
  const [change] = operationsOf(recordName('form', savedId))
  return change && stateOf(change) === 'failed' ? contextOf(change) : undefined
}

/** What the user puts right when they go on with this result. */
export function repairOf(savedId: string): Repair | undefined {
  const refused = refusedChange(savedId)
  return refused && { queueId: refused.queueId, reason: refused.errorMessages?.[0] }
}

/** The user has submitted it, and the queue is to bring that to the server. */
export const isSubmissionWaiting = (id: number | string): boolean =>
  operationsOf(recordName('form', id)).some(
    (change) => contextOf(change).action === 'formSubmit' && stateOf(change) !== 'failed',
  )
