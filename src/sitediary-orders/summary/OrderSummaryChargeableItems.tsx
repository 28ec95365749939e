import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { IconButton } from '#/components/classic/IconButton'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { DiaryMaterial } from '../models/diaryRecords'
import { SiteDiarySectionHeader } from '../parts/SiteDiarySectionHeader'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { openId, type SummarySectionProps } from './SummarySection'

const track = (action: string) => trackSiteDiaryEvent('Chargeable Items', action)

/** What was used on the order. */
export const OrderSummaryChargeableItems = observer(function OrderSummaryChargeableItems(
  props: SummarySectionProps,
) {
  const { order, canEdit, onOrderChanged } = props
  const [isOpen, setOpen] = useState(true)
  const items = order.materialTransactions
  const add = () => {
    track('Open')
    RouteStore.pushModal('/siteDiary/:id/chargeableItem/add', { id: openId() })
  }
  const edit = ({ id }: DiaryMaterial) => {
    track('Edit')
    RouteStore.pushModal('/siteDiary/:id/chargeableItem/:chargeableItemId', {
      id: openId(),
      chargeableItemId: id,
    })
  }
  const remove = ({ id }: DiaryMaterial) => {
    track('Delete')
    order.removeMaterialTransaction(id)
    onOrderChanged()
  }
  return (
    <section data-testid="chargeable-items-section">
      <SiteDiarySectionHeader
        text="siteDiary.materialTransactions.accordionTitle"
        isExpanded={items.length > 0 ? isOpen : undefined}
        onExpand={() => setOpen(!isOpen)}
        button={canEdit ? { buttonText: t('AddItem'), onClick: add } : undefined}
      />
      {isOpen &&
        items.map((item) => (
          <div key={item.id} className="site-diary-item" data-testid="chargeable-item">
            <button type="button" disabled={!canEdit} onClick={() => edit(item)}>
              {rowsOf(item).map(([label, text]) => (
                <span key={label} className="site-diary-item-row">
                  <Typography color="hint" dataTestId="label" noPadding>
                    {t(label)}
                  </Typography>
                  <Typography dataTestId="content" noPadding>
                    {text}
                  </Typography>
                </span>
              ))}
            </button>
            {canEdit && (
              <IconButton name="close" color="error" label={t('Remove')} onClick={() => remove(item)} />
            )}
          </div>
        ))}
    </section>
  )
})

const rowsOf = ({ material, quantity, workItemCode, asset, supplier }: DiaryMaterial) =>
  [
    ['Item', material.name],
    ['Quantity', String(quantity)],
    ['Workitem', workItemCode?.name],
    ['Asset', asset?.name],
    ['Supplier', supplier?.name],
  ].filter((row): row is [string, string] => !!row[1])
