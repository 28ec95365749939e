import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { AppStore } from '#/state/stores/AppStore'
import { toOutcome } from './graphErrors'

/** What the server says now, which the screens that follow the cache then show. Fails with `Refused` or `NoAnswer`. */
export async function readAnew<Data, Variables extends OperationVariables>(
  query: TypedDocumentNode<Data, Variables>,
  variables: Variables,
): Promise<Data> {
  try {
    const { data, error } = await AppStore.graphClient!.query({
      query,
      variables,
      fetchPolicy: 'network-only',
    })
    if (!data) throw error
    return data as Data
  } catch (error) {
    throw toOutcome(error)
  }
}
