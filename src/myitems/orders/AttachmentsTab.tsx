import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import type { Order } from '#/data/queryapi/records'
import { openDocument } from '#/state/media'

export const AttachmentsTab = ({ attachments }: Pick<Order, 'attachments'>) => (
  <GroupedCardList
    loadingIcon="user"
    cards={attachments.map(({ id, name, size, attachment_url: address }) => ({
      key: String(id),
      rows: [{ label: 'Name', text: name || `#${id}`, icon: 'attachment' }],
      topRightText: size === null ? undefined : `${size} KB`,
      actions: address
        ? [{ label: 'View', icon: 'download', onClick: () => void openDocument(address) }]
        : [],
    }))}
  />
)
