import { DateTime } from 'luxon'
import { useEffect, useState } from 'react'
import { getJournalList } from '#/data/queryapi/reads'
import type { JournalEntry } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'

const pageSize = 25

interface Found {
  entries: readonly JournalEntry[]
  hasMore: boolean
}

/** What is shown with the page that follows. */
async function findMore(module: string, identifier: string, shown: readonly JournalEntry[]): Promise<Found> {
  const last = shown.at(-1)
  const found =
    (await getJournalList({
      module,
      identifier,
      // One more tells whether there are others.
      limit: pageSize + 1,
      range: last && {
        to: DateTime.fromSeconds(Math.ceil(Number(last.dateAdded)))
          .toUTC()
          .toFormat("yyyy-MM-dd'T'HH:mm:ss"),
      },
    })) ?? []
  // The page begins at the second of the last entry, which may come again.
  const known = new Set(shown.map(({ id }) => id))
  const page = found.slice(0, pageSize).filter(({ id }) => !known.has(id))
  return { entries: [...shown, ...page], hasMore: found.length > pageSize }
}

/** The messages of one record, newest first, page by page. */
export function useJournalEntries(module: string, identifier: string) {
  const [{ entries, hasMore }, setFound] = useState<Found>({ entries: [], hasMore: false })
  const [isLoading, setLoading] = useState(true)

  const show = (found: Found) => {
    setFound(found)
    setLoading(false)
  }
  useEffect(() => {
    let isCurrent = true
    void findMore(module, identifier, []).then((found) => isCurrent && show(found))
    return () => {
      isCurrent = false
    }
  }, [module, identifier])

  return {
    entries,
    hasMore,
    isLoading,
    loadMore() {
      setLoading(true)
      void findMore(module, identifier, entries).then(show)
    },
    add(entry: JournalEntry) {
      setFound((before) => ({ ...before, entries: [entry, ...before.entries] }))
      PagedStore.orderJournals.flushCache()
    },
  }
}
