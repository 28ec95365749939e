import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { onReturn } from '#/device/lifecycle'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { refreshOpenDiary } from '../loading/newest'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { OrderSummaryChargeableItems } from './OrderSummaryChargeableItems'
import { OrderSummaryNotes } from './OrderSummaryNotes'
import { OrderSummaryQuantities } from './OrderSummaryQuantities'
import { OrderSummaryQuestions } from './OrderSummaryQuestions'
import { OrderTaskSection } from './OrderTaskSection'
import './summary.css'

interface SiteDiaryOrderSummaryProps {
  canEdit: boolean
  /** Something was taken out. */
  onOrderChanged?: () => void
}

/** All that a diary holds: each task with its workers, then what was used, written and answered. */
export const SiteDiaryOrderSummary = observer(function SiteDiaryOrderSummary(
  props: SiteDiaryOrderSummaryProps,
) {
  const { canEdit, onOrderChanged = () => {} } = props
  useEffect(() => onReturn(() => void refreshOpenDiary()), [])
  const order = SiteDiaryStore.selectedOrderStore
  if (!order) return null
  const section = { order, canEdit, onOrderChanged }
  return (
    <>
      {order.orderTasks.map((orderTaskStore) => (
        <OrderTaskSection key={orderTaskStore.orderTask.id} {...{ orderTaskStore, canEdit }} />
      ))}
      {FeatureFlags.appEnableQuantities.isEnabled() && <OrderSummaryQuantities canEdit={canEdit} />}
      {(canEdit || order.materialTransactions.length > 0) && <OrderSummaryChargeableItems {...section} />}
      {(canEdit || order.notes.length > 0) && <OrderSummaryNotes {...section} />}
      {!!SiteDiaryStore.additionalQuestions?.fields?.length && <OrderSummaryQuestions {...section} />}
    </>
  )
})
