import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { askToDeleteItem } from '#/chargeable-items/deleteChargeableItem'
import type { CardItem } from '#/components/classic/cards/CardItem'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { OptionsSheet } from '#/components/classic/OptionsSheet'
import type { MaterialTransaction } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import './detail.css'

type Item = MaterialTransaction & { canEditAndDelete: boolean }

export interface ChargeableItemCardListProps {
  materialTransactionsCardData: readonly Item[]
  onAddItem: () => void
  onEditItem: (id: number) => void
  showTask?: boolean
  isLoading?: boolean
  limit?: number
}

/** Chargeable items to look through, add to, change and delete. */
export const ChargeableItemCardList = observer(function ChargeableItemCardList({
  materialTransactionsCardData: items,
  onAddItem,
  onEditItem,
  showTask = true,
  isLoading,
  limit,
}: ChargeableItemCardListProps) {
  /** The item whose options are open. */
  const [chosen, setChosen] = useState<Item>()
  return (
    <>
      <div className="add-chargeable-item">
        <GlobalButton
          buttonText={`+ ${t('ordertask.addchargeableitem')}`}
          fullWidth
          isDisabled={OfflineStore.isOffline}
          onClick={onAddItem}
        />
      </div>
      <GroupedCardList
        cards={items.map((item) => toCard(item, showTask, () => setChosen(item)))}
        isLoading={isLoading}
        limit={limit}
      />
      <OptionsSheet
        isOpen={!!chosen}
        onClose={() => setChosen(undefined)}
        options={[
          { text: t('Edit'), onClick: () => chosen && onEditItem(chosen.id) },
          { text: t('Delete'), color: 'error', onClick: () => void (chosen && askToDeleteItem(chosen)) },
        ]}
      />
    </>
  )
})

function toCard(item: Item, showTask: boolean, onMoreOptionsClick: () => void): CardItem {
  const { id, material, quantity, rate, order_task, asset, created_by, modified_by } = item
  const showsRate = AppStore.settingIsTrue(PlatformSettingKey.showChargeableItemRate)
  return {
    key: String(id),
    rows: [
      {
        label: 'Item',
        text: material.name,
        icon: 'document',
        onMoreOptionsClick: item.canEditAndDelete ? onMoreOptionsClick : undefined,
      },
      showsRate
        ? { label: 'QuantityAndRate', text: `${quantity} @ ${rate ?? 0}` }
        : { label: 'Quantity', text: String(quantity) },
      showTask && {
        label: 'Task',
        text: order_task?.task.name,
        secondaryText: order_task?.description,
        icon: 'task',
      },
      { label: 'Asset', text: asset?.name, icon: 'asset' },
      { label: 'CreatedBy', text: created_by?.full_name, icon: 'user' },
      modified_by &&
        modified_by.id !== created_by?.id && { label: 'EditedBy', text: modified_by.full_name, icon: 'user' },
    ],
  }
}
