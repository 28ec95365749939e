import { useEffect, useRef, useState } from 'react'
import type { PagedList } from '#/util/listPaging'
import { queryApiPageSize } from './ListQueryParams'

type List<Row> = Omit<PagedList<Row>, 'loadMore'> & { key: string }

const emptyList = { nodes: [], isLoading: true, hasFailed: false, hasMore: false }

/**
 * The rows of a query API list, page by page. `key` is what they were asked for, such as the search text: with another
 * one the list begins anew, and a late answer to the one before is dropped. `fetchPage` gives one row more than fits
 * the page when there is another, and null when the page can't be had.
 */
export function usePagedFetch<Row>(
  key: string,
  fetchPage: (page: number) => Promise<readonly Row[] | null>,
  pageSize = queryApiPageSize,
): PagedList<Row> {
  const [held, setHeld] = useState<List<Row>>({ ...emptyList, key })
  const list = held.key === key ? held : { ...emptyList, key }

  const newest = useRef(fetchPage)
  useEffect(() => {
    newest.current = fetchPage
  })

  const newestRead = useRef<object>(null)
  const read = async (before: readonly Row[]) => {
    const thisRead = (newestRead.current = {})
    const rows = await newest.current(Math.floor(before.length / pageSize))
    if (newestRead.current !== thisRead) return
    setHeld({
      key,
      nodes: rows ? [...before, ...rows.slice(0, pageSize)] : before,
      isLoading: false,
      hasFailed: !rows && before.length === 0,
      hasMore: rows ? rows.length > pageSize : before.length > 0,
    })
  }

  useEffect(() => {
    void read([])
  }, [key, pageSize]) // oxlint-disable-line react/exhaustive-deps

  const loadMore = () => {
    if (list.hasFailed) setHeld({ ...emptyList, key })
    return read(list.nodes)
  }
  return { ...list, loadMore }
}
