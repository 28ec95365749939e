import { type Changed, decideAsShown } from '#/data/asShown'
import { getOrder } from '#/data/queryapi/reads/orders'
import type { Order, OrderStatus } from '#/data/queryapi/records'
import { updateOrderStatus } from '#/data/queryapi/writes/orders'
import { inThisSession } from '#/state/session'

/** Gives an order another status; the page shows it first when somebody else has done so. */
export async function changeOrderStatus(
  { id, status: shown }: Order,
  status: OrderStatus,
): Promise<{ success: boolean } | Changed> {
  const here = inThisSession()
  const answer = await here(
    decideAsShown({
      name: 'orderStatus',
      shown: shown?.id,
      read: () => getOrder.anew(id),
      show: (newest) => newest?.status?.id,
      // Why it was refused has been told by then.
      send: () =>
        updateOrderStatus(id, status.name).then(
          () => ({ success: true }),
          () => ({ success: false }),
        ),
    }),
  )
  if (answer.success) return answer
  const newest = await here(getOrder(id, { isNewest: true, isQuiet: true }))
  // Its answer may be all that was lost.
  return 'isChanged' in answer ? answer : { success: newest?.status?.id === status.id }
}
