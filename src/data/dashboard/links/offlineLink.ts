import { ApolloLink } from '@apollo/client'
import { from } from 'rxjs'
import { nextMillisId } from '#/util/ids'
import { OfflineStore } from '#/offline/OfflineStore'
import { plainCopy } from '#/offline/plainCopy'
import { graphOperationsOf } from '#/offline/queue/lookups'
import type { GraphOperation, QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { queueHost } from '#/offline/queue/queueHost'
import { type ChangeRef, contextOf, stateOf } from '#/offline/queue/running'
import { rawRecord } from '../cache/rawRecord'
import { dashboardCache } from '../dashboardCache'
import { isHeldUp } from '../graphOperations'
import { saveRecentRecords } from '../recentRecords'
import { getMutationService, type QueuedMutationContext } from '../mutationServices'
import { showChange } from '../showChanges'
import { waitForAnswer } from '../waitingCallers'

/** Without a connection there is nothing to wait for; the screens still show that something happens. */
const OFFLINE_ANSWER_MS = 500
/** On a weak signal the worker goes on after this, and the change is sent when it can be. */
const PATIENCE_MS = 10_000

/**
 * Takes a mutation that works without a connection to the queue, which sends it. The caller gets the server's answer,
 * or an empty one when there is none: the change is safe then. What comes from the queue goes on to the server.
 */
export const offlineLink = new ApolloLink((operation, forward) =>
  operation.getContext().isFromQueue || !OfflineStore.offlineService
    ? forward(operation)
    : from(queueOfflineOperation(operation)),
)

async function queueOfflineOperation({ operationName, variables, getContext }: ApolloLink.Operation) {
  const owner = queueHost.owner()
  const context = getContext() as QueuedMutationContext
  const { whileNew, base, told, keepWhenRefused, inputToCome } = context
  const { type, getCacheId, variablesToKeep } = getMutationService(operationName)!
  const cacheId = getCacheId({ operationName: operationName!, variables }, context)
  const operation: GraphOperation = plainCopy({
    operationName: operationName!,
    variables: variablesToKeep?.(variables, cacheId) ?? variables,
    whileNew,
    base,
    told,
  })
  const queueId = `Graph:${operationName}:${nextMillisId()}`
  // A create without its record could not be shown after a crash. What the worker sees changed is queued at once:
  // until then an answer of the server would take it back.
  if (type === 'create') {
    if (!rawRecord(dashboardCache(), cacheId)) throw new Error(`${cacheId} is not in the cache yet`)
    await saveRecentRecords(cacheId)
  }
  // What the server may have already is not altered any more, so this one won't become part of it.
  const isAlone = graphOperationsOf(cacheId).every((change) => contextOf(change).sent)
  OfflineStore.offlineService!.send({
    type: 'ADD_GRAPH_OPERATION_SERVICE',
    data: {
      queueId,
      owner,
      operation,
      cacheId,
      retryAt: inputToCome && Date.now() + PATIENCE_MS,
    },
  })
  // An edit may have joined an earlier change.
  const carrier = graphOperationsOf(cacheId).at(-1)!
  const canBeSent = !OfflineStore.isOffline && queueHost.sessionReady() && !isHeldUp(contextOf(carrier))
  const answered = waitForAnswer(
    contextOf(carrier).queueId,
    canBeSent ? PATIENCE_MS : OFFLINE_ANSWER_MS,
    isAlone && !keepWhenRefused,
  )
  const completed = inputToCome?.then((input) => complete(carrier, input))
  await saveRecentRecords(cacheId)
  const answer = await answered
  // Refused, it never was.
  if (answer.errors && !answer.extensions?.isKept) return answer
  showChange(contextOf(carrier))
  void completed?.then(showChange)
  return answer
}

/** The change has waited for this. If a returning connection took it along before, the record's next one tells it. */
function complete(
  change: ChangeRef<QueuedGraphOperation>,
  input: object | null | undefined,
): QueuedGraphOperation {
  const { context } = change.getSnapshot()
  const { operation, sent } = context
  const variables = { ...operation.variables, input: { ...Object(operation.variables.input), ...input } }
  const data = { operation: { ...operation, variables } }
  if (stateOf(change) === 'pending' && !sent) {
    change.send({ type: 'UPDATE_OPERATION_CONTEXT', data })
    change.send({ type: 'RETRY' })
  }
  return { ...context, ...data }
}
