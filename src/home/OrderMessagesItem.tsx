import { chatbubbleOutline } from 'ionicons/icons'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { useOrderMessagesModal } from '#/order-messages/conversation/useOrderMessagesModal'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { DayRow } from './DayRow'

interface OrderMessagesItemProps {
  orderDbId: number | null | undefined
  orderName?: string | null
}

export const OrderMessagesItem = ({ orderDbId, orderName }: OrderMessagesItemProps) =>
  orderDbId ? <Item orderDbId={orderDbId} orderName={orderName} /> : null

function Item(order: { orderDbId: number; orderName?: string | null }) {
  const { offline } = useOffline()
  const { open, modal } = useOrderMessagesModal(order)
  const view = () => {
    open()
    LegacyAnalytics.track('My Day', 'Order Messages', 'Viewed')
  }
  return (
    <>
      <DayRow
        data-testid="order-messages"
        icon={chatbubbleOutline}
        iconColor={offline ? 'secondary' : 'primary'}
        title={t(offline ? 'myDay.sendMessage.offline' : 'myDay.sendMessage')}
        onClick={offline ? undefined : view}
      />
      {modal}
    </>
  )
}
