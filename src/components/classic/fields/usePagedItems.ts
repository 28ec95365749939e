import { useRef, useState } from 'react'

type Fetch<Item> = (search: string) => Promise<readonly Item[]>

/** The choices that a server gives for a search text, page by page. Only the answer to the newest request counts. */
export function usePagedItems<Item>(onFetch: Fetch<Item> | undefined, onFetchMore: Fetch<Item> | undefined) {
  const [items, setItems] = useState<readonly Item[]>([])
  const [isLoading, setIsLoading] = useState(false)
  const [search, setSearch] = useState('')
  const newest = useRef(0)

  const ask = async (request: Promise<readonly Item[]>, take: (answer: readonly Item[]) => void) => {
    const own = (newest.current += 1)
    setIsLoading(true)
    try {
      const answer = await request
      if (own === newest.current) take(answer)
    } catch (error) {
      // What could be chosen before still can.
      console.warn('[gt]: The choices of a field could not be loaded:', error)
    } finally {
      if (own === newest.current) setIsLoading(false)
    }
  }

  return {
    items,
    isLoading,
    search,
    fetch: async (text = search) => {
      setSearch(text)
      if (onFetch) await ask(onFetch(text), setItems)
    },
    fetchMore: async () => {
      if (onFetchMore) await ask(onFetchMore(search), (more) => setItems((known) => [...known, ...more]))
    },
  }
}
