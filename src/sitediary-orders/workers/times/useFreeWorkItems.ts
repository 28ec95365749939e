import { useRef, useState } from 'react'
import { usePagedItems } from '#/components/classic/fields/usePagedItems'
import type { OrderTaskStore } from '../../models/OrderTaskStore'
import { getOrderTaskWorkItems, type WorkItemChoice } from '../../models/orderTaskWorkItems'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import type { TimeBlockWorkItem } from '../../models/TimeBlock'

const pageSize = 25

/** The codes that may still be booked beside those that are. */
export function useFreeWorkItems(
  { orderTask }: OrderTaskStore,
  taken: readonly TimeBlockWorkItem[],
  /** Told whether there are any, once all were asked for. */
  onLookedUp: (hasAny: boolean) => void,
) {
  const [hasMore, setHasMore] = useState(false)
  /** The next page of the newest search. */
  const place = useRef({ page: 0 })

  const find = async (search: string, from: { page: number }): Promise<WorkItemChoice[]> => {
    const { project } = SiteDiaryStore.siteDiarySummary
    const options = { limit: pageSize, page: from.page, extra: true }
    const rows = project
      ? await getOrderTaskWorkItems(project.id, orderTask.order_task_shift, options, search)
      : []
    from.page += 1
    const free = rows.slice(0, pageSize).filter(({ value }) => taken.every(({ code }) => code.id !== value))
    const isLong = rows.length > pageSize
    // A page of codes that are all taken shows nothing to scroll.
    if (isLong && free.length === 0) return find(search, from)
    if (place.current !== from) return free
    setHasMore(isLong)
    if (!search && from.page === 1) onLookedUp(free.length > 0)
    return free
  }
  const items = usePagedItems(
    (search) => find(search, (place.current = { page: 0 })),
    (search) => find(search, place.current),
  )
  return { ...items, hasMore }
}
