import { useEffect, useState, type ReactElement } from 'react'
import { AppStore } from '#/state/stores/AppStore'
import { searchKinds, type SearchKind } from './searchKinds'

interface Answers {
  term: string
  /** By the kinds' keys; null where nothing was found. */
  hits: Readonly<Record<string, ReactElement | null>>
}

interface SearchResults {
  /** Those that have hits. */
  sections: { kind: SearchKind; hits: ReactElement }[]
  isLoading: boolean
}

/** Searches all kinds of records at once; only the answers to the newest term count. */
export function useSearchResults(term: string): SearchResults {
  const [kinds] = useState(() =>
    searchKinds.filter(({ role }) => !role || AppStore.userAccessRoles.has(role)),
  )
  const [answers, setAnswers] = useState<Answers>({ term: '', hits: {} })

  useEffect(() => {
    if (!term) return
    let isNewest = true
    for (const { key, search } of kinds)
      void search(term).then((found) => {
        if (!isNewest) return
        setAnswers((known) => ({
          term,
          hits: { ...(known.term === term && known.hits), [key]: found },
        }))
      })
    return () => {
      isNewest = false
    }
  }, [term, kinds])

  const hits = answers.term === term ? answers.hits : {}
  return {
    isLoading: !!term && kinds.some(({ key }) => !(key in hits)),
    sections: kinds.flatMap((kind) => {
      const found = hits[kind.key]
      return found ? [{ kind, hits: found }] : []
    }),
  }
}
