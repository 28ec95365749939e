import { orderOfShift } from '../world/orders'
import type { Allocation, Order, Timesheet } from '../world'
import type { Asked } from './asked'

/** What a worker may see beyond the own records. */

export const orderOf = ({ work }: Asked, { shiftId }: Allocation): Order =>
  orderOfShift(work, work.shifts.need(shiftId))

export const ownAllocations = ({ work, user }: Asked): Allocation[] =>
  work.allocations.where(({ userId }) => userId === user.userId)

export const supervisedOrders = (asked: Asked): Order[] =>
  asked.work.orders.where((order) => asked.supervises(order))

/** Workers' allocations to the orders that the user supervises, the own ones too. */
export function teamAllocations(asked: Asked): Allocation[] {
  const orders = new Set(supervisedOrders(asked))
  return asked.work.allocations.where(
    (allocation) => allocation.userId !== null && orders.has(orderOf(asked, allocation)),
  )
}

export function teamTimesheets(asked: Asked): Timesheet[] {
  const orders = new Set(supervisedOrders(asked).map(({ id }) => id))
  return asked.work.timesheets.where(({ orderId, userId }) =>
    orderId ? orders.has(orderId) : asked.user.isProjectSupervisor || userId === asked.user.userId,
  )
}

/** The orders on which the user works or which the user supervises. */
export function ordersAround(asked: Asked): Set<number> {
  const own = ownAllocations(asked).map((allocation) => orderOf(asked, allocation))
  return new Set([...own, ...supervisedOrders(asked)].map(({ id }) => id))
}
