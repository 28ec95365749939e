/*
 * Lists the documents of an asset as cards, each with its name, its expiry and the actions to send
 * or view it. RecordTab reads the rows and shows a failure; toCard turns each row into a card and
 * asks expiryOf for the expiry text.
 */
import type { CardItem } from '#/components/classic/cards/CardItem'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { queryApiPageSize } from '#/data/queryapi/fetching/ListQueryParams'
import { getAssetDocumentList } from '#/data/queryapi/reads/things'
import type { AssetDocument } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { openDocument } from '#/state/media'
import { RouteStore } from '#/state/navigation/RouteStore'
import { makeFormattedDate } from '#/util/formattedDate'
import { documentActions } from '../documents/documentActions'
import { RecordTab } from '../RecordTab'

interface AssetDocumentsTabProps {
  assetId: string
  search: string
  isLoading: boolean
}

/**
 * The search text is part of the params, so a new one begins the list anew. Typing and fetching
 * both show as loading.
 */
export const AssetDocumentsTab = ({ assetId, search, isLoading: isTyping }: AssetDocumentsTabProps) => (
  <RecordTab params={{ assetId, name: search }} read={getAssetDocumentList}>
    {(documents, isLoading) => (
      <GroupedCardList
        cards={documents.map((document) => toCard(assetId, document))}
        isLoading={isLoading || isTyping}
        loadingIcon="asset"
        limit={queryApiPageSize}
      />
    )}
  </RecordTab>
)

/**
 * The file attached to this record goes before the one of the document itself. The expiry is
 * spread into its row because it may bring a second text along with the first.
 */
const toCard = (assetId: string, record: AssetDocument): CardItem => ({
  key: String(record.id),
  rowDividers: false,
  statusColor: record.status ? statusPaletteColor(record.status) : undefined,
  rows: [
    { text: record.document?.name, icon: 'document' },
    { label: 'Expiry', icon: 'expiry', ...expiryOf(record) },
  ],
  actions: documentActions(record.file_attachment || record.document?.attachment, {
    send: () =>
      RouteStore.pushModal('/myitems/asset/:id/document/:documentId/email', {
        id: assetId,
        documentId: record.id,
      }),
    view: (address) => void openDocument(address),
  }),
})

/** It runs out on a day, at a reading of the asset's meter, or at whichever comes first. */
function expiryOf({ document, expiry_date, expiry_number, asset }: AssetDocument) {
  // Falsy when the record has no date, which the cases below rely on.
  const day = expiry_date && makeFormattedDate(expiry_date).as('stringDate')
  // The asset's reading over the limit: 120 and 500 give '120/500', and a missing reading gives
  // '/500'. A reading of 0 is kept, as only null and undefined are left out.
  const reading = `${asset?.number_reading ?? ''}/${expiry_number ?? ''}`
  const type = document?.type?.type
  // Both limits are shown only if there is a date; without one this type falls through to the
  // reading alone.
  if (type === 'date_number_expiry' && day) return { text: day, secondaryText: reading }
  if (type === 'date_number_expiry' || type === 'number_expiry') return { text: reading }
  return { text: day || t('NoExpiry') }
}
