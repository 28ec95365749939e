/*
 * Holds the table of record kinds that the global search covers, each with its labels, its list
 * route, the role it needs and a search. A search fetches a few records for a term and turns them
 * straight into an element, so its callers deal with elements and never with the records' types.
 * The hook useSearchResults runs these searches side by side and leaves out kinds whose role the
 * user lacks; the suggestions read the same table for their names and icons.
 */
import type { ReactElement } from 'react'
import type { IconName } from '#/components/classic/iconPictures'
import { getOrderList } from '#/data/queryapi/reads/orders'
import { getContactList, getTeamList } from '#/data/queryapi/reads/people'
import { getAssetList, getDocumentList } from '#/data/queryapi/reads/things'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AccessRole } from '#/state/settings/platformSettings'
import { AssetResults } from './AssetResults'
import { ContactResults } from './ContactResults'
import { DocumentResults } from './DocumentResults'
import { SearchOrderCard } from './SearchOrderCard'
import { SearchPersonTiles } from './SearchPersonTiles'

interface About {
  /**
   * More than an identifier: it completes the translation key 'globalSearch.title.…', names the
   * section in analytics and files the hits in useSearchResults. It must therefore be unique in
   * the table, and a new one needs its title text.
   */
  key: 'documents' | 'workers' | 'assets' | 'orders' | 'contacts'
  icon: IconName
  /** A translation key. */
  linkText: string
  /** The whole list, which takes the term along. */
  route:
    | '/myitems/documents/:search?'
    | '/myitems/workers/:search?'
    | '/myitems/assets/:search?'
    | '/myitems/orders/list/:search?'
    | '/myitems/contacts/:search?'
  /** Only for users who hold it. */
  role?: AccessRole
}

export interface SearchKind extends About {
  /** The first hits, or nothing. */
  search: (term: string) => Promise<ReactElement | null>
}

/** Keeps the type of its records to itself, so that all kinds fit one table. */
const kind = <Row,>(
  about: About,
  find: (term: string) => Promise<readonly Row[] | null>,
  show: (rows: readonly Row[], term: string) => ReactElement,
): SearchKind => ({
  ...about,
  // Null stands for a finished search without hits, whether the read gave null or an empty list.
  // The hook needs that answer too, since it counts a kind as loading until its key has arrived.
  async search(term) {
    const rows = await find(term)
    return rows?.length ? show(rows, term) : null
  },
})

/**
 * Goes with each read, so a section gets short hits only; the section's title leads to the whole
 * list.
 */
const limit = 10
/** What can't be had counts as nothing found. */
const quietly = { isQuiet: true }

/**
 * Sections and suggestions follow this order, whichever search answers first.
 */
export const searchKinds: readonly SearchKind[] = [
  kind(
    {
      key: 'documents',
      icon: 'document',
      linkText: 'globalSearch.searchInDocuments',
      route: '/myitems/documents/:search?',
    },
    (query) => getDocumentList({ query, type: 'attachment', limit }, quietly),
    (documents) => <DocumentResults documents={documents} />,
  ),
  kind(
    {
      key: 'workers',
      icon: 'crew',
      linkText: 'globalSearch.searchInWorkers',
      route: '/myitems/workers/:search?',
    },
    (query) => getTeamList({ query, limit }, quietly),
    (workers, search) => (
      <SearchPersonTiles
        people={workers}
        onClick={(id) => {
          LegacyAnalytics.track('GlobalSearch', 'WorkerResult', 'Select')
          // The term travels along with the person's id, here under the name that the route's
          // optional last part has.
          RouteStore.push('/myitems/worker/:id/:tab/:search?', { id, tab: 'details', search })
        }}
      />
    ),
  ),
  kind(
    {
      key: 'assets',
      icon: 'asset',
      linkText: 'globalSearch.searchInAssests',
      route: '/myitems/assets/:search?',
    },
    (query) => getAssetList({ query, limit }, quietly),
    (assets, term) => <AssetResults assets={assets} term={term} />,
  ),
  kind(
    {
      key: 'orders',
      icon: 'order',
      linkText: 'globalSearch.searchInOrders',
      route: '/myitems/orders/list/:search?',
      role: AccessRole.orderSearch,
    },
    (searchText) => getOrderList({ searchText, limit }, quietly),
    (orders) => (
      <>
        {orders.map((order) => (
          <SearchOrderCard key={order.id} order={order} />
        ))}
      </>
    ),
  ),
  kind(
    {
      key: 'contacts',
      icon: 'contact',
      linkText: 'globalSearch.searchInContacts',
      route: '/myitems/contacts/:search?',
      role: AccessRole.contactSearch,
    },
    (query) => getContactList({ query, limit }, quietly),
    (contacts) => <ContactResults contacts={contacts} />,
  ),
]
