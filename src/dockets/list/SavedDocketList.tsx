/*
 * Shows the drafts as cards and checks each against the templates that the server still lists. The
 * template lookup has three outcomes that the rest depends on: undefined while the answer is
 * awaited, null when nothing was asked, and otherwise the list. A card takes its template from
 * that list, or from the draft itself when there is none. Cards are built only once both the draft
 * store and the lookup are ready.
 */
import { observer } from 'mobx-react-lite'
import type { CardItem } from '#/components/classic/cards/CardItem'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getDigitalDocketTemplateList } from '#/data/queryapi/reads'
import type { DigitalDocketTemplate } from '#/data/queryapi/records'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { DocketProgressStore } from '#/offline/progressStores'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { makeFormattedDate } from '#/util/dates'
import { discardDocketDraft, type DocketDraft } from '../records/docketDrafts'
import { getDocketCardRows } from './docketCardRows'

/**
 * Undoes the joining in useTemplates: "12,5" becomes the ids "12" and "5".
 */
const readTemplates = (ids: EntityId) => getDigitalDocketTemplateList({ ids: String(ids).split(',') })
/**
 * Hooks must run in every render, so when there is nothing to ask the hook gets this reader
 * instead of being skipped.
 */
const readNone = async (): Promise<DigitalDocketTemplate[]> => []

/** Those that the server still has; null when it can't tell. */
function useTemplates(drafts: readonly SavedItem[]): readonly DigitalDocketTemplate[] | null | undefined {
  const { isOffline } = OfflineStore
  // One string stands for the whole set, whatever the order or repetition of the drafts: templates
  // 12, 5 and 12 give "12,5", since the sorting is by text. Another draft of the same template
  // therefore leaves it unchanged.
  const wanted = [...new Set(drafts.map(({ id }) => String(id)))].sort().join()
  const isAsking = !!wanted && !isOffline
  const templates = useRecord(isAsking ? readTemplates : readNone, wanted)
  // The empty list of readNone must not get out, for toCard would take it to mean that the server
  // has none of the templates and show each draft as unavailable.
  return isAsking ? templates : null
}

const askToDiscard = async (savedId: string) => {
  const isSure = await DialogStore.open({
    title: 'Delete',
    body: 'savedDockets.confirmDelete',
    hasCancel: true,
  })
  if (isSure) await discardDocketDraft(savedId)
}

function toCard(draft: SavedItem, templates: readonly DigitalDocketTemplate[] | null): CardItem {
  // Here id is the template's and savedId the draft's. Several drafts can share a template, so the
  // card's key and the discarding go by savedId.
  const { id, savedId, title, updatedTime } = draft
  const docket = draft.item as DocketDraft
  // A draft has its template with it.
  const template = templates ? templates.find((one) => one.id === id) : docket.docket_template
  const actions = [{ label: 'Delete', onClick: () => void askToDiscard(savedId) }]
  // With its template gone a draft can't be opened, so the card has no onClick, but it can still
  // be deleted.
  if (!template)
    return {
      key: savedId,
      title: title || t('savedDockets.noTitle'),
      subheader: t('savedDockets.docketUnavailable'),
      actions,
    }
  return {
    key: savedId,
    title,
    subheader: makeFormattedDate(updatedTime, 'timeZone').as('longStringDateTime'),
    rows: getDocketCardRows(docket, template),
    onClick: { location: '/docketTemplate/:id/saved/:savedId', params: { id, savedId } },
    actions,
  }
}

/** Dockets that were begun on this device, in the given order. */
export const SavedDocketList = observer(function SavedDocketList({
  savedDockets,
}: {
  savedDockets: readonly SavedItem[]
}) {
  const templates = useTemplates(savedDockets)
  // Null counts as ready here; only undefined means waiting. The same test keeps undefined away
  // from toCard, which doesn't accept it.
  const isLoading = !DocketProgressStore.isReady || templates === undefined
  return (
    <GroupedCardList
      isLoading={isLoading}
      loadingIcon="docket"
      cards={isLoading ? [] : savedDockets.map((draft) => toCard(draft, templates))}
    />
  )
})
