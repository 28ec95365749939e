import { Refusal } from '../http'
import type { TenantUser } from '../people'
import { dayOf } from './times'
import type { Allocation, Order, Role, Shift } from './types'
import type { Work } from './Work'

export const orderOfShift = (work: Work, shift: Shift): Order =>
  work.orders.need(work.orderRoles.need(shift.orderRoleId).orderId)

export const roleOfShift = (work: Work, shift: Shift): Role =>
  work.roles.need(work.orderRoles.need(shift.orderRoleId).roleId)

export const shiftsOf = (work: Work, orderId: number): Shift[] =>
  work.shifts
    .where(({ orderRoleId }) => work.orderRoles.get(orderRoleId)?.orderId === orderId)
    .sort((a, b) => a.startAt.localeCompare(b.startAt) || a.id - b.id)

export const allocationsOf = (work: Work, shiftId: number): Allocation[] =>
  work.allocations.where((allocation) => allocation.shiftId === shiftId)

/** Who is on an order on one day, the assets too; whoever declined is not. */
export const allocationsOn = (work: Work, orderId: number, date: string): Allocation[] => {
  const shifts = new Set(
    shiftsOf(work, orderId)
      .filter(({ startAt }) => dayOf(startAt) === date)
      .map(({ id }) => id),
  )
  return work.allocations.where(({ shiftId, status }) => shifts.has(shiftId) && status !== 'declined')
}

/** As a supervisor of the order's project, or in a supervisor's role on one of its shifts. */
export function supervises(work: Work, user: TenantUser, order: Order): boolean {
  if (work.projects.get(order.projectId)?.supervisorIds.includes(user.userId)) return true
  return work.allocations
    .where(({ userId }) => userId === user.userId)
    .some(({ shiftId, status }) => {
      const shift = work.shifts.need(shiftId)
      return (
        status !== 'declined' &&
        work.orderRoles.need(shift.orderRoleId).orderId === order.id &&
        roleOfShift(work, shift).isSupervisor
      )
    })
}

export function needSupervision(work: Work, user: TenantUser, orderId: number): Order {
  const order = work.orders.need(orderId)
  if (!supervises(work, user, order)) throw new Refusal(403, `You do not supervise order ${orderId}`)
  return order
}

/** The orders with work on a day that the user supervises. */
export const supervisedOrders = (work: Work, user: TenantUser, date: string): Order[] => {
  const busy = new Set(
    work.shifts
      .where(({ startAt }) => dayOf(startAt) === date)
      .map(({ orderRoleId }) => work.orderRoles.need(orderRoleId).orderId),
  )
  return work.orders.where((order) => busy.has(order.id) && supervises(work, user, order))
}
