import { IonSearchbar } from '@ionic/react'
import { useEffect, useRef } from 'react'
import { t } from '#/foundation/texts/translator'
import type { GlobalSearch } from './useGlobalSearch'
import './GlobalSearch.css'

/** Lies over the toolbar that it stands in, out of view until the search opens. */
export function GlobalSearchBar({ search }: { search: GlobalSearch }) {
  const { isOpen, isOpenAtStart, term } = search
  const field = useRef<HTMLIonSearchbarElement>(null)
  const isWaitedFor = isOpen && !isOpenAtStart
  useEffect(() => {
    if (isWaitedFor) void field.current?.setFocus?.()
  }, [isWaitedFor])

  return (
    <div
      className={`global-search-bar ${isOpen ? 'open' : ''} ${isOpenAtStart ? 'at-once' : ''}`}
      role="search"
      inert={!isOpen}
    >
      <IonSearchbar
        ref={field}
        value={term}
        showCancelButton="always"
        cancelButtonText={t('Cancel')}
        placeholder={t('globalSearch.input.placeholder')}
        debounce={500}
        onIonInput={({ detail }) => detail.value !== term && search.change(detail.value ?? '')}
        onIonClear={search.clear}
        onIonCancel={search.cancel}
      />
    </div>
  )
}
