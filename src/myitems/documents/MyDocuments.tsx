import type { FullCard } from '#/components/classic/cards/CardItem'
import { SearchableListPage } from '#/components/classic/lists/SearchableListPage'
import { getDocumentList } from '#/data/queryapi/reads/things'
import type { Document } from '#/data/queryapi/records'
import { complianceTypeLabel } from '#/foundation/texts/statusLabels'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { openDocument } from '#/state/media'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useListAnalytics } from '../useListAnalytics'
import { documentActions } from './documentActions'

/** The documents that the office has for the user, to read and to send on. */
export function MyDocuments({ match }: RouteProps<'/myitems/documents/:search?'>) {
  const trackSearch = useListAnalytics('Documents')
  return (
    <SearchableListPage
      title="myitems.menu.mydocuments"
      store="documents"
      icon="document"
      searchRoute="/myitems/documents/:search?"
      match={match}
      action={getDocumentList}
      onSearchFinish={trackSearch}
      layoutGenerator={toCard}
    />
  )
}

const toCard = ({ id, name, type, attachment }: Document): FullCard => ({
  rowDividers: false,
  rows: [
    { text: name, icon: 'document' },
    { text: type && complianceTypeLabel({ type: type.type, label: type.label ?? '' }) },
  ],
  actions: documentActions(attachment, {
    send: () => RouteStore.pushModal('/myitems/documents/:id/email', { id }),
    view(address) {
      LegacyAnalytics.track('Documents', 'List', 'Viewed')
      void openDocument(address)
    },
  }),
})
