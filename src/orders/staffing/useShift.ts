import { useApolloClient } from '@apollo/client/react'
import { getShiftDetails } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { listPageSize, type PagedList } from '#/util/listPaging'
import { savedRow, type AllocationRow } from './AllocationRow'

/** A shift and who is on it, page by page. */
export function useShift(shiftId: string) {
  const client = useApolloClient()
  const variables = { shiftId, allocationsFirst: listPageSize }
  const { data, loading, refetch } = useCachedQuery(getShiftDetails, variables)
  const shift = data?.shifts?.[0]
  const pageInfo = shift?.allocations?.pageInfo
  const allocations: PagedList<AllocationRow> = {
    nodes: shift?.allocations?.edges.map(({ node }) => savedRow(node)) ?? [],
    isLoading: loading && !shift,
    hasFailed: !loading && !shift,
    hasMore: Boolean(pageInfo?.hasNextPage),
    async loadMore() {
      if (!pageInfo?.hasNextPage) return
      // The cache puts the page behind those that it has.
      const next = { ...variables, allocationsAfter: pageInfo.endCursor }
      await client.query({ query: getShiftDetails, variables: next, fetchPolicy: 'network-only' })
    },
  }
  return { shift, allocations, refetch }
}

export type ShiftToStaff = NonNullable<ReturnType<typeof useShift>['shift']>
