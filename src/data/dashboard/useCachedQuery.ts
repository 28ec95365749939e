import type { DocumentNode, OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useApolloClient, useQuery } from '@apollo/client/react'
import { useCallback, useEffect, useState } from 'react'
import { useOffline } from '#/foundation/hooks'

export interface CachedQuery<Data> {
  /** What the device knows; follows every change of the cache. */
  data: Data | undefined
  /** The server is being asked for the first time. */
  loading: boolean
  /** Asks again; what is shown stays meanwhile. Without a connection nothing is asked. */
  refetch: () => Promise<unknown>
}

/**
 * The device's own answer at once, and the server's as soon as it comes. A question that fails takes nothing away: a
 * query that watches cache and server in one forgets what it showed when the server is silent.
 */
export function useCachedQuery<Data, Variables extends OperationVariables>(
  query: TypedDocumentNode<Data, Variables>,
  variables: Variables,
): CachedQuery<Data> {
  const { offline } = useOffline()
  const client = useApolloClient()
  const { data } = useQuery(query as TypedDocumentNode<Data, OperationVariables>, {
    variables,
    fetchPolicy: 'cache-only',
  })

  const name = JSON.stringify(variables)
  const question = offline ? null : name
  const [answered, setAnswered] = useState<string | null>(null)
  const ask = useCallback(async () => {
    if (offline) return
    const asked = JSON.parse(name) as OperationVariables
    await client.query({ query: query as DocumentNode, variables: asked, fetchPolicy: 'network-only' })
  }, [client, query, name, offline])

  useEffect(() => {
    if (!question) return
    let isCurrent = true
    ask()
      .catch((error: unknown) => console.error('[gt]: Unable to bring a question up to date:', error))
      .finally(() => isCurrent && setAnswered(question))
    return () => {
      isCurrent = false
    }
  }, [ask, question])

  const loading = !!question && answered !== question
  // What is watched learns of an answer a moment after the question has ended.
  const known = data ?? (loading ? null : client.readQuery({ query: query as DocumentNode, variables }))
  return { data: (known ?? undefined) as Data | undefined, loading, refetch: ask }
}
