import type { ApolloLink } from '@apollo/client'
import { AppStore } from '#/state/stores/AppStore'
import { saysDone } from '#/data/clients/saysDone'
import { MessageService } from '#/util/MessageService'
import { queuedChanges } from '#/offline/queue/lookups'
import { NoAnswer, Refused, Withdrawn } from '#/offline/queue/outcome'
import type { QueuedGraphOperation } from '#/offline/queue/queuedChange'
import type { QueueKind } from '#/offline/queue/queueHost'
import { contextOf, stateOf } from '#/offline/queue/running'
import { keepOverOlderAnswers } from './cache/ownChanges'
import { getGraphErrorMessages, toOutcome } from './graphErrors'
import { type Request, serviceOf } from './mutationServices'
import { saveRecentRecords } from './recentRecords'
import { showChange } from './showChanges'
import { tellCallers } from './waitingCallers'

type Data = ApolloLink.Result['data']

/** The records whose earlier changes a change never overtakes. */
const recordsBefore = (change: QueuedGraphOperation) => [
  change.cacheId,
  serviceOf(change).precondition?.(change),
]

/** It comes after one that has got no answer, and rests until that is worth another try. */
export function isHeldUp(change: QueuedGraphOperation): boolean {
  const records = recordsBefore(change)
  return queuedChanges()
    .graphOperationServices.filter((other) => stateOf(other) !== 'syncing')
    .map(contextOf)
    .some(({ cacheId, unanswered }) => unanswered && records.includes(cacheId))
}

/** Nobody waits any longer for a change that has got no answer, nor for what comes after it. */
function tellUnanswered({ cacheId }: QueuedGraphOperation): void {
  for (const change of queuedChanges().graphOperationServices.map(contextOf))
    if (recordsBefore(change).includes(cacheId)) tellCallers(change.queueId, { data: {} })
}

/** Without an answer to what it has to know first a change waits, as if it had none itself. */
async function requestOf(change: QueuedGraphOperation, isRefused = false): Promise<Request> {
  try {
    return await serviceOf(change).request(change, isRefused)
  } catch (error) {
    tellUnanswered(change)
    throw error
  }
}

async function deliver(change: QueuedGraphOperation) {
  const ask = async (request: Request) => {
    const { mutation, variables, isAnew, isThere, refusal } = request
    if (refusal) return { request, data: undefined, error: new Refused([refusal]) }
    if (isThere) return { request, data: {} }
    const context = { isFromQueue: true, writeKey: isAnew ? undefined : change.queueId }
    return { request, ...(await AppStore.graphClient!.mutate({ mutation, variables, context })) }
  }
  const request = await requestOf(change)
  const answer = await ask(request)
  if (request.refusal || !answer.error || !(toOutcome(answer.error) instanceof Refused)) return answer
  const another = await requestOf(change, true)
  return another.mutation === request.mutation && !another.isAnotherTry ? answer : ask(another)
}

const noWord = (cause: unknown) => new NoAnswer(getGraphErrorMessages(cause)[0], { cause })

/** The mutations of the dashboard API, as the queue deals with them. */
export const graphOperations: QueueKind<QueuedGraphOperation> = {
  async send(change) {
    const service = serviceOf(change)
    const { request, data, error: told } = await deliver(change)
    const isDone = saysDone(data)
    // Said again, errors beside the record only tell that the server can't tell everything: they would come each time.
    const error = isDone && change.isRepeated ? undefined : told
    // Errors beside the record, or neither: the server has not said whether it has it.
    const isClear = request.isThere || isDone !== !!error
    if (error || !isClear) {
      const outcome = isClear ? toOutcome(error, service.fallBackErrorMessage?.()) : noWord(error)
      if (!(outcome instanceof Refused)) {
        tellUnanswered(change)
        throw outcome
      }
      const errors = outcome.messages.map((message) => ({ message }))
      throw tellCallers(change.queueId, { data: data as Data, errors }) ? new Withdrawn() : outcome
    }
    keepOverOlderAnswers(change)
    try {
      service.onSuccess?.(data, change, request)
    } catch (cause) {
      // The server has the change, whatever the device makes of it.
      console.error(`[gt]: Unable to note the success of ${change.queueId}:`, cause)
    }
    const { objection } = request
    if (!objection) showChange(change)
    // The queue forgets it next. After a crash nobody shall find it undone and do it a second time.
    await saveRecentRecords(change.cacheId)
    const isTold = tellCallers(change.queueId, {
      data: data as Data,
      ...(objection && { errors: [{ message: objection }] }),
    })
    if (objection && !isTold) MessageService.addMessage({ variant: 'warning', text: objection })
  },
  describeFailure: async (_change, error) => ({ errorMessages: getGraphErrorMessages(error) }),
  canBeReviewed: () => true,
  review: (change) => serviceOf(change).makeErrorProperties(change.cacheId).onManualRetry?.(),
  discard: async (change) => serviceOf(change).undo(change),
  record: (change) => change.cacheId,
  precondition: (change) => serviceOf(change).precondition?.(change),
  join(earlier, later) {
    const operation = serviceOf(later).squashGraphOperationMachines(later.operation, earlier.operation)
    return { ...(operation.operationName === earlier.operation.operationName ? earlier : later), operation }
  },
}
