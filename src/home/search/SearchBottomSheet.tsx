import { useEffect, useLayoutEffect, useRef } from 'react'
import { EmptyListMessage } from '#/components/kit/EmptyListMessage'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SearchLoadingSkeleton } from './SearchLoadingSkeleton'
import { SearchResultSection } from './SearchResultSection'
import { SearchSuggestions } from './SearchSuggestions'
import { useSearchResults } from './useSearchResults'
import './SearchBottomSheet.css'

interface SearchBottomSheetProps {
  /** Nothing is searched for without one. */
  searchTerm: string
  /** Told whether there is anything to see. */
  setResultsStateInParent: (hasResults: boolean) => void
}

/** The first hits of every kind of record that the user may see. */
export function SearchBottomSheet({ searchTerm, setResultsStateInParent }: SearchBottomSheetProps) {
  const { sections, isLoading } = useSearchResults(searchTerm)
  const hasResults = sections.length > 0
  useEffect(() => setResultsStateInParent(hasResults), [hasResults, setResultsStateInParent])

  const sheet = useRef<HTMLDivElement>(null)
  const hasContent = hasResults && !isLoading
  useLayoutEffect(() => {
    if (!hasContent) return
    const key = `search ${searchTerm}`
    RouteStore.restoreScroll(key, sheet)
    return () => RouteStore.saveScroll(key, sheet)
  }, [hasContent, searchTerm])

  return (
    <div ref={sheet} className="search-bottom-sheet" data-testid="global-search-bottom-sheet">
      {!searchTerm && <SearchSuggestions />}
      {searchTerm && isLoading && <SearchLoadingSkeleton />}
      {searchTerm && !isLoading && !hasResults && <EmptyListMessage message={t('globalSearch.noResults')} />}
      {hasContent &&
        sections.map(({ kind, hits }) => (
          <SearchResultSection
            key={kind.key}
            name={kind.key}
            linkText={kind.linkText}
            route={kind.route}
            searchTerm={searchTerm}
          >
            {hits}
          </SearchResultSection>
        ))}
    </div>
  )
}
