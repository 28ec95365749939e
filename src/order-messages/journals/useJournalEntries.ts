import { DateTime } from 'luxon'
import { useEffect, useState } from 'react'
import { getJournalList } from '#/data/queryapi/reads'
import type { JournalEntry } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'

const pageSize = 25

interface Shown {
  entries: readonly JournalEntry[]
  hasMore: boolean
}

/** The page after an entry, or the first one. */
const findPage = (module: string, identifier: string, last?: JournalEntry) =>
  getJournalList({
    module,
    identifier,
    // One more tells whether there are others.
    limit: pageSize + 1,
    range: last && {
      to: DateTime.fromSeconds(Math.ceil(Number(last.dateAdded)))
        .toUTC()
        .toFormat("yyyy-MM-dd'T'HH:mm:ss"),
    },
  })

/** The messages of one record, newest first, page by page. */
export function useJournalEntries(module: string, identifier: string) {
  const [{ entries, hasMore }, setShown] = useState<Shown>({ entries: [], hasMore: false })
  const [isLoading, setLoading] = useState(true)

  /** What is there stays when no more can be had. */
  const append = (found: readonly JournalEntry[] | null) => {
    setLoading(false)
    if (!found) return
    setShown((before) => {
      // A page begins at the second of the last entry, which may come again.
      const known = new Set(before.entries.map(({ id }) => id))
      const page = found.slice(0, pageSize).filter(({ id }) => !known.has(id))
      return { entries: [...before.entries, ...page], hasMore: found.length > pageSize }
    })
  }
  useEffect(() => {
    let isCurrent = true
    void findPage(module, identifier).then((found) => isCurrent && append(found))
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
      void findPage(module, identifier, entries.at(-1)).then(append)
    },
    add(entry: JournalEntry) {
      setShown((before) => ({ ...before, entries: [entry, ...before.entries] }))
      PagedStore.orderJournals.flushCache()
    },
  }
}
