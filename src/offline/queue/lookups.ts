import { isLocalOnlyId, localOnlyIdNumber } from '#/util/localIds'
import { OfflineStore } from '../OfflineStore'
import { recordName, type RecordName, recordNameOf } from './operationKinds'
import type { OfflineAction, QueuedGraphOperation, QueuedOperation } from './queuedChange'
import { queueVersion } from './queueVersion'
import { type ChangeRef, contextOf, type QueueContext, stateOf } from './running'

const empty: QueueContext = { operationServices: [], graphOperationServices: [] }

/** The queues as they are now. A rule of the dashboard cache that asks is asked again when they change. */
export function queuedChanges(): QueueContext {
  queueVersion()
  return OfflineStore.offlineService?.getSnapshot().context ?? empty
}

/** The unsent mutations of a record of the dashboard cache, the earliest first. */
export const graphOperationsOf = (cacheId: string): ChangeRef<QueuedGraphOperation>[] =>
  queuedChanges().graphOperationServices.filter((change) => contextOf(change).cacheId === cacheId)

export const findGraphOperationService = (cacheId: string): ChangeRef<QueuedGraphOperation> | undefined =>
  graphOperationsOf(cacheId)[0]

const ifFailed = (change: ChangeRef<QueuedGraphOperation> | undefined) =>
  change && stateOf(change) === 'failed' ? contextOf(change) : null

export const getFailedGraphOperation = (cacheId: string): QueuedGraphOperation | null =>
  ifFailed(findGraphOperationService(cacheId))

const base64 = /^(?:[A-Za-z0-9+/]{4})*(?:[A-Za-z0-9+/]{2}(?:==)?|[A-Za-z0-9+/]{3}=?)?$/

/** The number inside an id of whatever kind: made on the device, a global id or the number itself. */
export function decodeEntityId(id: string): number {
  if (isLocalOnlyId(id)) return localOnlyIdNumber(id)
  if (!Number.isNaN(Number(id))) return Number(id)
  return Number((base64.test(id) ? atob(id) : id).split(':')[1])
}

const isOf = (record: RecordName) => (change: ChangeRef<QueuedOperation>) =>
  recordNameOf(contextOf(change)) === record

/** The unsent changes of a record of the query API, the earliest first. */
export const operationsOf = (record: RecordName): ChangeRef<QueuedOperation>[] =>
  queuedChanges().operationServices.filter(isOf(record))

export const findFormOperationService = (
  { operationServices }: Pick<QueueContext, 'operationServices'>,
  id: number | string,
): ChangeRef<QueuedOperation> | undefined => operationServices.find(isOf(recordName('form', id)))

/** A docket that waits or was refused, by the id of its draft. */
export const getQueuedDocket = (savedId: string | number): QueuedOperation | undefined =>
  operationsOf(recordName('docket', savedId))[0]?.getSnapshot().context

const getQueuedFormOperation = (id: string): QueuedOperation | null =>
  findFormOperationService(queuedChanges(), decodeEntityId(id))?.getSnapshot().context ?? null

export const getQueuedFormOperationByCacheId = (cacheId: string): QueuedOperation | null =>
  getQueuedFormOperation(cacheId.split(':')[1] ?? '')

/** The form result inside what a failed form operation remembers. */
export const getFailedPayloadItem = (action: OfflineAction, payload: unknown): unknown =>
  action === 'inProgressFormUpdate' ? Object(payload).item : payload
