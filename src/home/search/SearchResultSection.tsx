import type { ReactNode } from 'react'
import { Icon } from '#/components/classic/Icon'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { SearchKind } from './searchKinds'

interface SearchResultSectionProps extends Pick<SearchKind, 'linkText' | 'route'> {
  /** Of the kind; React keeps `key` to itself. */
  name: SearchKind['key']
  searchTerm: string
  /** The hits. */
  children: ReactNode
}

/** One kind of record that was found, and the way to all of them. */
export function SearchResultSection({
  name,
  linkText,
  route,
  searchTerm,
  children,
}: SearchResultSectionProps) {
  const openList = () => {
    LegacyAnalytics.track('Search', 'Results', `Search in ${name}`)
    RouteStore.push(route, { search: searchTerm })
  }
  return (
    <section className="search-section">
      <button type="button" className="search-section-title" onClick={openList}>
        <h2>{t(`globalSearch.title.${name}`)}</h2>
        <Icon name="rightArrow" size="small" />
        <span className="search-section-link">{t(linkText)}</span>
      </button>
      {children}
    </section>
  )
}
