import type { ApolloCache } from '@apollo/client'
import { encodeGlobalId } from '#/util/globalId'
import { queuedChanges } from '#/offline/queue/lookups'
import { isFormAction } from '#/offline/queue/operationKinds'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { contextOf, stateOf } from '#/offline/queue/running'
import { cacheId, getFormResultCacheId } from '../cacheId'
import { getMutationService } from '../mutationServices'
import { rawRecord } from './rawRecord'

/** What the worker has made or changed here, and an answer of the server can't know yet. */
export interface OwnChanges {
  /** By record: the fields that stay as the worker left them, or all of them. */
  fields: Map<string, readonly string[] | 'all'>
  /** By record: the one whose changes fill its fields, as a timesheet does with its allocation's. */
  filledBy: Map<string, string>
}

/** Changes that the server took, and when: an answer that was asked for before may not hold them. */
let taken: { change: QueuedGraphOperation; at: number }[] = []
const LONGEST_ANSWER = 120_000

export function keepOverOlderAnswers(change: QueuedGraphOperation): void {
  const at = performance.now()
  taken = [...taken.filter((other) => other.at > at - LONGEST_ANSWER), { change, at }]
}

export const isTaken = ({ queueId }: QueuedGraphOperation): boolean =>
  taken.some(({ change }) => change.queueId === queueId)

/** `askedAt`: when the answer at hand was asked for. */
export function ownChanges(cache: ApolloCache, askedAt = Infinity): OwnChanges {
  const fields: OwnChanges['fields'] = new Map()
  const filledBy: OwnChanges['filledBy'] = new Map()
  const keep = (id: string, names: readonly string[] | 'all') => {
    const kept = fields.get(id) ?? []
    fields.set(id, kept === 'all' || names === 'all' ? 'all' : [...kept, ...names])
  }
  const { graphOperationServices, operationServices } = queuedChanges()
  const changes = [
    ...taken.filter(({ at }) => at > askedAt).map(({ change }) => change),
    // What the worker gives up is not kept any longer.
    ...graphOperationServices.filter((change) => stateOf(change) !== 'discarding').map(contextOf),
  ]
  for (const change of changes) {
    const service = getMutationService(change.operation.operationName)
    if (!service) continue
    keep(change.cacheId, service.ownFields)
    const around = service.ownFieldsAround?.(change, rawRecord(cache, change.cacheId)) ?? {}
    for (const [id, names] of Object.entries(around)) {
      keep(id, names)
      filledBy.set(id, change.cacheId)
    }
  }
  for (const operation of operationServices) {
    const { action, entityId } = contextOf(operation)
    if (!isFormAction(action)) continue
    fields.set(getFormResultCacheId(Number(entityId)), 'all')
    const id = encodeGlobalId('FormResult', entityId)
    if (id) fields.set(cacheId('FormResult', id), 'all')
  }
  return { fields, filledBy }
}
