import { useState, type ReactNode } from 'react'
import { MissingSheet } from '#/components/kit/MissingSheet'
import { Sheet } from '#/components/kit/Sheet'
import { onceLoaded } from '#/components/onceLoaded'
import { useOrderMessages } from './useOrderMessages'

const OrderMessages = onceLoaded(async () => (await import('./OrderMessages')).OrderMessages, MissingSheet)

interface OrderMessagesModalProps {
  orderDbId: number
  orderName?: string | null
}

/** `modal` belongs into the asking component. */
export function useOrderMessagesModal(order: OrderMessagesModalProps): {
  open: () => void
  modal: ReactNode
} {
  const [isOpen, setOpen] = useState(false)
  const writing = useOrderMessages(order.orderDbId)
  const close = () => setOpen(false)
  return {
    open: () => setOpen(true),
    modal: (
      <Sheet isOpen={isOpen} onClose={close}>
        <OrderMessages {...order} writing={writing} onClose={close} />
      </Sheet>
    ),
  }
}
