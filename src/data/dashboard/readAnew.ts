import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { AppStore } from '#/state/stores/AppStore'
import { toOutcome } from './graphErrors'

/**
 * What the server says now, which the screens that follow the cache then show. Fails with `Refused` or `NoAnswer`: take
 * `tryReading` where somebody waits for a result.
 */
export async function readAnew<Data, Variables extends OperationVariables>(
  query: TypedDocumentNode<Data, Variables>,
  variables: Variables,
): Promise<Data> {
  try {
    const { data, error } = await AppStore.graphClient!.query({
      query,
      variables,
      fetchPolicy: 'network-only',
      // An equal question that is under way may have been answered before the last change.
      context: { queryDeduplication: false },
    })
    if (!data) throw error
    return data as Data
  } catch (error) {
    throw toOutcome(error)
  }
}
