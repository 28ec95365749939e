import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { useQuery } from '@apollo/client/react'
import { toOutcome } from '#/data/dashboard/graphErrors'
import { useAtNextChance } from '#/data/reading/useAtNextChance'
import { Refused } from '#/offline/queue/outcome'
import { listPageSize, type PagedList } from '#/util/listPaging'

interface Connection<Node> {
  edges: readonly { node: Node }[]
  pageInfo: { hasNextPage: boolean; endCursor: string | null }
}

/**
 * The records of a list query, page by page. The pages of one search belong to its variables: an answer that comes
 * after the text has changed never shows under the new one.
 */
export function usePagedList<Data, Variables extends OperationVariables, Node>(
  query: TypedDocumentNode<Data, Variables>,
  filters: Omit<Variables, 'after'>,
  toConnection: (data: Data) => Connection<Node> | null,
): PagedList<Node> & { refetch: () => Promise<unknown> } {
  const variables: OperationVariables = { first: listPageSize, after: null, ...filters }
  const { data, error, loading, fetchMore, refetch } = useQuery(
    query as TypedDocumentNode<Data, OperationVariables>,
    {
      variables,
      fetchPolicy: 'cache-and-network',
    },
  )
  useAtNextChance(!!error && !(toOutcome(error) instanceof Refused), () =>
    refetch().then(
      (answer) => (answer.error ? null : answer),
      () => null,
    ),
  )
  const connection = data ? toConnection(data as Data) : null
  const pageInfo = connection?.pageInfo
  return {
    nodes: connection?.edges.map(({ node }) => node) ?? [],
    isLoading: loading && !connection,
    hasFailed: Boolean(error) && !connection,
    hasMore: Boolean(pageInfo?.hasNextPage),
    /** Its answer, the first page, takes the place of the whole list. */
    refetch: () => refetch(),
    loadMore: async () => {
      if (pageInfo?.hasNextPage) await fetchMore({ variables: { ...variables, after: pageInfo.endCursor } })
    },
  }
}
