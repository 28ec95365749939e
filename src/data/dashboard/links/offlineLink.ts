import { ApolloLink } from '@apollo/client'
import { from } from 'rxjs'
import { nextMillisId } from '#/app/util/ids'
import { OfflineStore } from '#/offline/OfflineStore'
import { plainCopy } from '#/offline/plainCopy'
import { findGraphOperationService, queuedChanges } from '#/offline/queue/lookups'
import type { FragmentSnapshot, GraphOperation } from '#/offline/queue/queuedChange'
import { queueHost } from '#/offline/queue/queueHost'
import { saveRecentRecords } from '../recentRecords'
import { getMutationService } from '../mutationServices'
import { waitForAnswer } from '../waitingCallers'

/** Without a connection there is nothing to wait for; the screens still show that something happens. */
const OFFLINE_ANSWER_MS = 500
/** On a weak signal the worker goes on after this, and the change is sent when it can be. */
const PATIENCE_MS = 10_000

/**
 * Takes a mutation that works without a connection to the queue, which sends it. The caller gets the server's answer,
 * or an empty one when there is none: the change is safe then. What comes from the queue goes on to the server.
 *
 * `keepWhenRefused` in the context: nobody will see to a refusal, so the change stays in the list of failed ones.
 */
export const offlineLink = new ApolloLink((operation, forward) =>
  operation.getContext().queueId || !OfflineStore.offlineService
    ? forward(operation)
    : from(queueOfflineOperation(operation)),
)

async function queueOfflineOperation({ operationName, variables, getContext }: ApolloLink.Operation) {
  const context = getContext()
  const { fragmentSnapshot, whileNew, keepWhenRefused } = context
  const operation = plainCopy({ operationName, variables, whileNew }) as GraphOperation
  const cacheId = getMutationService(operationName)!.getCacheId(operation, context)
  const queueId = `Graph:${operationName}:${nextMillisId()}`
  // The record lies on the device before the change of it does.
  await saveRecentRecords(cacheId)
  const isAlone = !findGraphOperationService(cacheId)
  OfflineStore.offlineService!.send({
    type: 'ADD_GRAPH_OPERATION_SERVICE',
    data: {
      queueId,
      owner: queueHost.owner(),
      operation,
      cacheId,
      fragmentSnapshot: plainCopy(fragmentSnapshot) as FragmentSnapshot | undefined,
    },
  })
  const canBeSent = !OfflineStore.isOffline && queueHost.sessionReady()
  // An edit may have joined an earlier change.
  const carrier = queuedChanges().graphOperationServices.findLast(
    (change) => change.getSnapshot().context.cacheId === cacheId,
  )
  return waitForAnswer(
    carrier?.getSnapshot().context.queueId ?? queueId,
    canBeSent ? PATIENCE_MS : OFFLINE_ANSWER_MS,
    isAlone && !keepWhenRefused,
  )
}
