import { observer } from 'mobx-react-lite'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { OfflineStore } from '#/offline/OfflineStore'
import { openDocument } from '#/state/media'

type Attachment = LegacyAllocation['order']['attachments'][number]

/** The files that came with an order. */
export const AllocationAttachmentsTab = observer(function AllocationAttachmentsTab({
  attachments,
}: {
  attachments: readonly Attachment[]
}) {
  const cards = attachments.map(({ id, name, size, attachment_url: address }) => ({
    key: String(id),
    rows: [{ label: 'Name', text: name || `#${id}`, icon: 'attachment' as const }],
    topRightText: size === null ? undefined : `${size} KB`,
    actions: address
      ? [
          {
            label: 'View',
            icon: 'download' as const,
            isDisabled: OfflineStore.isOffline,
            onClick: () => openDocument(address),
          },
        ]
      : [],
  }))
  return <GroupedCardList cards={cards} loadingIcon="user" />
})
