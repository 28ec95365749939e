import type { DocumentNode, OperationVariables, TypedDocumentNode } from '@apollo/client'
import { AppStore } from '#/state/stores/AppStore'
import { NoAnswer } from '#/offline/queue/outcome'
import { OfflineStore } from '#/offline/OfflineStore'
import { t } from '#/foundation/texts/translator'
import type { Once, Repeatable } from '../clients/ApiClient'
import { NOT_SENT } from '../clients/ApiResult'
import { withSecondTry } from '../clients/patience'
import { saysDone } from '../clients/saysDone'
import { takesWriteKeys } from '../endpoints/endpoints'
import { documentOperationName } from './documentOperation'
import { getGraphErrorMessages, toOutcome } from './graphErrors'
import type * as documents from './documents'
import { getMutationService, type QueuedMutationContext, type QueuedMutations } from './mutationServices'

/** The queue names it and sends it, also later: for the mutations of `QueuedMutations`, and for these alone. */
export const queued = { isQueued: true, idempotencyKey: undefined } as const
type QueuedDocument = (typeof documents)[keyof QueuedMutations]
type QueuedAnswer = QueuedDocument extends TypedDocumentNode<infer Data, never> ? Data : never

interface MutationOptions<Data, Variables> {
  variables: Variables
  /** What keeps it from being carried out twice: `sendOnce`, the queue, or that it comes to the same. */
  sending: [Data] extends [QueuedAnswer] ? typeof queued : Once | Repeatable
  context?: QueuedMutationContext
}

export interface SaveResult {
  /** The server took it; or, for a change that may be made offline, it is safe on the device. */
  success: boolean
  /** The server's first message, or why there was no answer. */
  error?: string
  /** The server has not said what became of it: it may have it. */
  isUnanswered?: boolean
  /** `NOT_SENT`, when there was no connection. */
  status?: number
  /** Refused, but still among the unsent changes of its record: the device goes on showing it. */
  isKept?: boolean
}

export interface MutationResult<Data> extends SaveResult {
  /** Absent while a change waits on the device. */
  data?: Data
}

/**
 * The one way to send a mutation. It never throws: no answer, an error or a missing field all give `success` false. What
 * a change that may be made offline does to the device's records is written by its `MutationService`, not by the caller.
 */
export async function runMutation<Data, Variables extends OperationVariables>(
  mutation: TypedDocumentNode<Data, Variables>,
  options: MutationOptions<Data, Variables>,
): Promise<MutationResult<Data>> {
  const { sending } = options
  if (!takesWriteKeys || !('isRepeatable' in sending) || sending.looksFirst) return send(mutation, options)
  // Under the same name the server carries it out once, and gives the answer that was lost.
  const named = { ...options, context: { ...options.context, writeKey: crypto.randomUUID() } }
  return withSecondTry(
    () => send(mutation, named),
    ({ isUnanswered }) => !!isUnanswered,
  )
}

async function send<Data, Variables extends OperationVariables>(
  mutation: TypedDocumentNode<Data, Variables>,
  { variables, sending, context }: MutationOptions<Data, Variables>,
): Promise<MutationResult<Data>> {
  const client = AppStore.graphClient
  if (!client) return { success: false, error: 'The dashboard client does not exist yet' }
  const isQueued = !!getMutationService(documentOperationName(mutation))
  if (!isQueued && OfflineStore.connection === 'offline')
    return { success: false, status: NOT_SENT, error: t('offline.menuHint') }
  try {
    const { data, error, extensions } = await client.mutate({
      mutation: mutation as DocumentNode,
      variables,
      context: { writeKey: sending.idempotencyKey, ...context },
      // The queue has written the server's answer, or there is none yet.
      ...(isQueued && { fetchPolicy: 'no-cache' }),
    })
    if (error)
      return {
        success: false,
        data: (data as Data) ?? undefined,
        error: getGraphErrorMessages(error)[0],
        isUnanswered: toOutcome(error) instanceof NoAnswer || (!isQueued && saysDone(data)),
        isKept: !!extensions?.isKept,
      }
    const hasAnswer = Object.values(data ?? {}).some((field) => field != null && typeof field === 'object')
    if (hasAnswer) return { success: true, data: data as Data }
    return isQueued ? { success: true } : { success: false, error: t('Error') }
  } catch (error) {
    const isUnanswered = toOutcome(error) instanceof NoAnswer
    return { success: false, error: getGraphErrorMessages(error)[0] ?? String(error), isUnanswered }
  }
}
