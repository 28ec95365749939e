import type { ApolloLink } from '@apollo/client'
import { AppStore } from '#/state/stores/AppStore'
import { allocationIdOf } from '#/offline/queue/lookups'
import { NoAnswer, Refused, Withdrawn } from '#/offline/queue/outcome'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import type { QueueKind } from '#/offline/queue/queueHost'
import { takesWriteKeys } from '../endpoints/endpoints'
import { noteTaken } from './cache/ownChanges'
import { cacheId } from './cacheId'
import { getGraphErrorMessages, toOutcome } from './graphErrors'
import { serviceOf } from './mutationServices'
import { saveRecentRecords } from './recentRecords'
import { showChange } from './showChanges'
import { tellCallers } from './waitingCallers'

type Data = ApolloLink.Result['data']

async function takenBefore(change: QueuedGraphOperation): Promise<unknown> {
  if (takesWriteKeys || !change.isRepeated) return undefined
  try {
    return await serviceOf(change).findTaken?.(change)
  } catch (cause) {
    tellCallers(change.queueId, { data: {} })
    throw new NoAnswer('Unable to ask whether the change has arrived', { cause })
  }
}

/** The mutations of the dashboard API, as the queue deals with them. */
export const graphOperations: QueueKind<QueuedGraphOperation> = {
  async send(change) {
    const service = serviceOf(change)
    const taken = await takenBefore(change)
    const { data, error } = taken
      ? { data: taken, error: undefined }
      : await AppStore.graphClient!.mutate({
          mutation: service.mutation,
          variables: service.variables?.(change) ?? change.operation.variables,
          context: { queueId: change.queueId },
        })
    if (error) {
      const outcome = toOutcome(error, service.fallBackErrorMessage?.())
      if (!(outcome instanceof Refused)) {
        tellCallers(change.queueId, { data: {} })
        throw outcome
      }
      const errors = outcome.messages.map((message) => ({ message }))
      throw tellCallers(change.queueId, { data: data as Data, errors }) ? new Withdrawn() : outcome
    }
    noteTaken(change)
    try {
      service.onSuccess?.(data, change)
    } catch (cause) {
      // The server has the change, whatever the device makes of it.
      console.error(`[gt]: Unable to note the success of ${change.queueId}:`, cause)
    }
    showChange(change)
    // The queue forgets it next. After a crash nobody shall find it undone and do it a second time.
    await saveRecentRecords(change.cacheId)
    tellCallers(change.queueId, { data: data as Data })
  },
  describeFailure: async (_change, error) => ({ errorMessages: getGraphErrorMessages(error) }),
  canBeReviewed: () => true,
  review: (change) => serviceOf(change).makeErrorProperties(change.cacheId).onManualRetry?.(),
  discard: async (change) => serviceOf(change).undo(change),
  record: (change) => change.cacheId,
  /** A shift is confirmed before it is worked. */
  precondition(change) {
    const allocation = allocationIdOf(change)
    return typeof allocation === 'string' ? cacheId('TrackingAllocation', allocation) : undefined
  },
  join(earlier, later) {
    const operation = serviceOf(later).squashGraphOperationMachines(later.operation, earlier.operation)
    if (operation.operationName !== earlier.operation.operationName) return { ...later, operation }
    return { ...earlier, operation, fragmentSnapshot: earlier.fragmentSnapshot ?? later.fragmentSnapshot }
  },
}
