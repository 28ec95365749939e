import { decideAsShown } from '#/data/writing/asShown'
import { getOrder } from '#/data/queryapi/reads/orders'
import type { Order, OrderStatus } from '#/data/queryapi/records'
import { updateOrderStatus } from '#/data/queryapi/writes/orders'
import { inThisSession } from '#/state/session'

/** Gives an order another status; the page shows it first when somebody else has done so. */
export async function changeOrderStatus({ id, status: shown }: Order, status: OrderStatus) {
  const here = inThisSession()
  const answer = await here(
    decideAsShown({
      name: 'orderStatus',
      shown: shown?.id,
      read: () => getOrder.anew(id),
      show: (newest) => newest?.status?.id,
      isDone: (newest) => newest?.status?.id === status.id,
      // Why it was refused has been told by then. Else its answer may be all that was lost.
      send: () =>
        updateOrderStatus(id, status.name).then(
          () => ({ success: true }),
          () => ({ success: false, isUnanswered: true }),
        ),
    }),
  )
  if ('isChanged' in answer) await here(getOrder(id, { isNewest: true }))
  return answer
}
