import { useEffect, useRef, useState } from 'react'
import { keepState, keptState } from '#/state/navigation/keptStates'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { PagedList } from '#/util/listPaging'
import { queryApiPageSize } from './ListQueryParams'
import { useAfterOtherTab, useAtNextChance } from '#/data/reading/useAtNextChance'

interface List<Row> extends Omit<PagedList<Row>, 'loadMore'> {
  key: string
  /** Under which it waits for the user to come back to its page. */
  name: string
  /** It could not be read anew: what stands there is of before. */
  isMissing: boolean
}

const emptyList = { nodes: [], isLoading: true, hasFailed: false, hasMore: false, isMissing: false }
const nameOf = (key: string) => `list ${RouteStore.currentPath} ${key}`

/**
 * The rows of a query API list, page by page. `key` is what they were asked for, such as the search text: with another
 * one the list begins anew, and a late answer to the one before is dropped. `fetchPage` gives one row more than fits
 * the page when there is another, and null when the page can't be had. Whoever comes back to the page finds as many
 * rows as they left there.
 */
export function usePagedFetch<Row>(
  key: string,
  fetchPage: (page: number) => Promise<readonly Row[] | null>,
  pageSize = queryApiPageSize,
): PagedList<Row> {
  const [held, setHeld] = useState<List<Row>>(() => ({
    ...emptyList,
    key,
    name: nameOf(key),
    ...keptState(nameOf(key)),
  }))
  const list = held.key === key ? held : { ...emptyList, key }

  const newest = useRef({ fetchPage, held })
  useEffect(() => {
    newest.current = { fetchPage, held }
  })
  useEffect(() => () => keepState(newest.current.held.name, newest.current.held), [])

  const newestRead = useRef<object>(null)
  const read = async (before: readonly Row[], wanted: number): Promise<readonly Row[] | null> => {
    const thisRead = (newestRead.current = {})
    let nodes = before
    let rows: readonly Row[] | null
    do {
      rows = await newest.current.fetchPage(Math.floor(nodes.length / pageSize))
      if (newestRead.current !== thisRead) return before
      if (!rows && wanted > 0) {
        setHeld((stands) => ({ ...stands, isMissing: true }))
        return null
      }
      nodes = [...nodes, ...(rows ?? []).slice(0, pageSize)]
    } while (rows && rows.length > pageSize && nodes.length < wanted)
    setHeld({
      key,
      name: nameOf(key),
      nodes,
      isLoading: false,
      hasFailed: !rows && nodes.length === 0,
      hasMore: rows ? rows.length > pageSize : nodes.length > 0,
      isMissing: !rows && nodes.length === 0,
    })
    return rows
  }

  useEffect(() => {
    void read([], list.nodes.length)
  }, [key, pageSize]) // oxlint-disable-line react/exhaustive-deps
  const readAgain = () => read([], list.nodes.length)
  useAtNextChance(list.isMissing, readAgain)
  useAfterOtherTab(readAgain)

  const loadMore = async () => {
    if (list.hasFailed) setHeld({ ...emptyList, key, name: nameOf(key) })
    await read(list.nodes, 0)
  }
  return { ...list, loadMore }
}
