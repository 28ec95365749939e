import { IonSearchbar } from '@ionic/react'
import type { ReactNode } from 'react'
import { t } from '#/foundation/texts/translator'
import type { GlobalSearch } from './useGlobalSearch'
import './GlobalSearchBar.css'

interface GlobalSearchBarProps {
  search: GlobalSearch
  /** What is found, in a sheet that rises from below. */
  children?: ReactNode
}

/** Lies over the toolbar of its page, out of view until the search opens. */
export function GlobalSearchBar({ search, children }: GlobalSearchBarProps) {
  const { isOpen, isOpenAtStart, term } = search
  const state = `${isOpen ? 'open' : ''} ${isOpenAtStart ? 'at-once' : ''}`
  return (
    <>
      <div className={`global-search-bar ${state}`} role="search" inert={!isOpen}>
        <IonSearchbar
          value={term}
          showCancelButton="always"
          placeholder={t('globalSearch.input.placeholder')}
          debounce={500}
          onIonInput={({ detail }) => detail.value !== term && search.change(detail.value ?? '')}
          onIonClear={search.clear}
          onIonCancel={search.cancel}
        />
      </div>
      <div className={`global-search-sheet ${state}`} inert={!isOpen}>
        {isOpen && children}
      </div>
    </>
  )
}
