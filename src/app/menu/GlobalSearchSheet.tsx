import type { ReactNode } from 'react'
import type { GlobalSearch } from './useGlobalSearch'
import './GlobalSearch.css'

/** What is found, in a sheet that rises over the content that it stands in. */
export function GlobalSearchSheet({ search, children }: { search: GlobalSearch; children?: ReactNode }) {
  const { isOpen, isOpenAtStart } = search
  return (
    <div
      slot="fixed"
      className={`global-search-sheet ${isOpen ? 'open' : ''} ${isOpenAtStart ? 'at-once' : ''}`}
      inert={!isOpen}
    >
      {isOpen && children}
    </div>
  )
}
