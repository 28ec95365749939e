import { onceLoaded } from '#/components/onceLoaded'
import type { GlobalSearch } from './useGlobalSearch'
import './GlobalSearch.css'

const SearchBottomSheet = onceLoaded(async () => (await import('./SearchBottomSheet')).SearchBottomSheet)

/** What is found, in a sheet that rises over the content that it stands in. */
export function GlobalSearchSheet({ search }: { search: GlobalSearch }) {
  const { isOpen, isOpenAtStart, term, setHasResults } = search
  return (
    <div
      slot="fixed"
      className={`global-search-sheet ${isOpen ? 'open' : ''} ${isOpenAtStart ? 'at-once' : ''}`}
      inert={!isOpen}
    >
      {isOpen && <SearchBottomSheet searchTerm={term} setResultsStateInParent={setHasResults} />}
    </div>
  )
}
