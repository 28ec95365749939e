import { observer } from 'mobx-react-lite'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { DiaryMaterial } from '../models/diaryRecords'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { openId, SummaryRecord, SummarySection, type OfSummary } from './SummarySection'

const track = (action: string) => trackSiteDiaryEvent('Chargeable Items', action)

/** What was used on the order. */
export const OrderSummaryChargeableItems = observer(function OrderSummaryChargeableItems(props: OfSummary) {
  const { order, canEdit, onOrderChanged } = props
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
    <SummarySection
      title="siteDiary.materialTransactions.accordionTitle"
      button={canEdit && { buttonText: t('AddItem'), onClick: add }}
      testId="chargeable-items-section"
    >
      {items.map((item) => (
        <div key={item.id} data-testid="chargeable-item">
          <SummaryRecord canEdit={canEdit} onEdit={() => edit(item)} onRemove={() => remove(item)}>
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
          </SummaryRecord>
        </div>
      ))}
    </SummarySection>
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
