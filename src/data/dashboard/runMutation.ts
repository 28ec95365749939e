import type { DocumentNode, OperationVariables, TypedDocumentNode } from '@apollo/client'
import { AppStore } from '#/state/stores/AppStore'
import { NoAnswer } from '#/offline/queue/outcome'
import { t } from '#/foundation/texts/translator'
import { documentOperationName } from './documentOperation'
import { getGraphErrorMessages, toOutcome } from './graphErrors'
import { getMutationService } from './mutationServices'

export interface MutationOptions<Variables> {
  variables: Variables
  context?: {
    /** Names the write to the server, which carries out one name once. A queued change has a name of its own. */
    writeKey?: string
    [more: string]: unknown
  }
}

export interface SaveResult {
  /** The server took it; or, for a change that may be made offline, it is safe on the device. */
  success: boolean
  /** The server's first message, or why there was no answer. */
  error?: string
  /** The server has not said what became of it: it may have it. */
  isUnanswered?: boolean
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
  { variables, context }: MutationOptions<Variables>,
): Promise<MutationResult<Data>> {
  const client = AppStore.graphClient
  if (!client) return { success: false, error: 'The dashboard client does not exist yet' }
  const isQueued = !!getMutationService(documentOperationName(mutation))
  try {
    const { data, error, extensions } = await client.mutate({
      mutation: mutation as DocumentNode,
      variables,
      context,
      // The queue has written the server's answer, or there is none yet.
      ...(isQueued && { fetchPolicy: 'no-cache' }),
    })
    if (error)
      return {
        success: false,
        data: (data as Data) ?? undefined,
        error: getGraphErrorMessages(error)[0],
        isUnanswered: toOutcome(error) instanceof NoAnswer,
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
