import type { ApolloCache, Reference } from '@apollo/client'
import { encodeGlobalId } from '#/util/globalId'
import { makeLocalOnlyId } from '#/util/localIds'
import { allocationIdOf, queuedChanges } from '#/offline/queue/lookups'
import { isFormAction } from '#/offline/queue/operationKinds'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { stateOf } from '#/offline/queue/running'
import { cacheId } from '../cacheId'
import { rawRecord } from './rawRecord'

/** What the worker has made or changed here, and an answer of the server can't know yet. */
export interface OwnChanges {
  /** By record: the fields that stay as the worker left them, or all of them. */
  fields: Map<string, readonly string[] | 'all'>
  /** By tracking allocation: its timesheet on this device. */
  timesheets: Map<string, string>
}

/** The fields of an allocation that its timesheet fills. */
export const trackingFields: readonly string[] = [
  'checkedInAt',
  'checkedInAtTz',
  'checkedInCoordinates',
  'checkedOutAt',
  'checkedOutAtTz',
  'checkedOutCoordinates',
  'timesheetGlobalId',
]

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
  const timesheets: OwnChanges['timesheets'] = new Map()
  const keep = (id: string, names: readonly string[]) => {
    const kept = fields.get(id)
    if (kept !== 'all') fields.set(id, [...(kept ?? []), ...names])
  }
  const keepWhole = (id: string, sentAllocation?: string) => {
    fields.set(id, 'all')
    const { trackingAllocation } = rawRecord(cache, id) ?? {}
    const allocation = (trackingAllocation as Reference | null | undefined)?.__ref ?? sentAllocation
    if (!allocation) return
    keep(allocation, trackingFields)
    timesheets.set(allocation, id)
  }
  const { graphOperationServices, operationServices } = queuedChanges()
  const changes = [
    ...taken.filter(({ at }) => at > askedAt).map(({ change }) => change),
    // What the worker gives up is not kept any longer.
    ...graphOperationServices
      .filter((change) => stateOf(change) !== 'discarding')
      .map((change) => change.getSnapshot().context),
  ]
  for (const change of changes) {
    if (change.cacheId.startsWith('Timesheet:')) keepWhole(change.cacheId, allocationSentWith(change))
    else keep(change.cacheId, ['status'])
  }
  for (const operation of operationServices) {
    const { action, entityId } = operation.getSnapshot().context
    if (!isFormAction(action)) continue
    for (const id of [makeLocalOnlyId(Number(entityId)), encodeGlobalId('FormResult', entityId)])
      if (id) fields.set(cacheId('FormResult', id), 'all')
  }
  return { fields, timesheets }
}

function allocationSentWith(change: QueuedGraphOperation): string | undefined {
  const id = allocationIdOf(change)
  return typeof id === 'string' ? cacheId('TrackingAllocation', id) : undefined
}
