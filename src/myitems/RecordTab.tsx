import type { ReactElement } from 'react'
import { FailedList } from '#/components/classic/lists/FailedList'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'

interface RecordTabProps<Params extends object, Row> {
  /** With others the list begins anew. */
  params: Params
  read: (params: Params) => Promise<readonly Row[] | null>
  children: (rows: readonly Row[], isLoading: boolean) => ReactElement
}

/** What the query API lists of a record: its documents, its allocations. */
export function RecordTab<Params extends object, Row>({
  params,
  read,
  children,
}: RecordTabProps<Params, Row>) {
  const list = usePagedFetch(JSON.stringify(params), () => read(params), Infinity)
  if (list.hasFailed) return <FailedList onRetry={() => void list.loadMore()} />
  return children(list.nodes, list.isLoading)
}
