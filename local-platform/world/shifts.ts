import { DateTime } from 'luxon'
import { Refusal } from '../http'
import type { TenantUser } from '../people'
import { allocationsOf, shiftsOf } from './orders'
import { dayOf, instant, stamp } from './times'
import type { Allocation, Order, Shift, ShiftRequest } from './types'
import type { Work } from './Work'

const LOCKED: Order['status'][] = ['CONFIRMED', 'INVOICED']

function needPlanner(user: TenantUser) {
  if (!user.isProjectSupervisor && !user.isRoleSupervisor && !user.modules.includes('appordercreate'))
    throw new Refusal(403, 'You may not plan shifts')
}

export const staffOf = (work: Work, shiftId: number): Allocation[] =>
  allocationsOf(work, shiftId).filter(({ status }) => status !== 'declined')

export interface Resource {
  userId: number | null
  assetId: number | null
}

export function allocateResources(
  work: Work,
  by: TenantUser,
  shiftId: number,
  resources: Resource[],
): Allocation[] {
  needPlanner(by)
  work.shifts.need(shiftId)
  // All of them or none
  const there = new Set(staffOf(work, shiftId).map(({ userId }) => userId))
  for (const { userId, assetId } of resources) {
    if (userId === null && assetId === null) throw new Refusal(400, 'Name a worker or an asset')
    if (assetId !== null) work.assets.need(assetId)
    if (userId === null) continue
    work.needUser(userId)
    if (there.has(userId)) throw new Refusal(409, `${work.nameOf(userId)} is already allocated to this shift`)
    there.add(userId)
  }
  return resources.map((resource) =>
    work.allocations.add({ shiftId, ...resource, status: 'pending', checkIn: null, checkOut: null }),
  )
}

export function deleteAllocations(work: Work, by: TenantUser, ids: number[]) {
  needPlanner(by)
  for (const id of ids) {
    const { checkIn, userId } = work.allocations.need(id)
    if (checkIn || work.timesheets.find(({ allocationId }) => allocationId === id))
      throw new Refusal(409, `${work.nameOf(userId!)} has already worked on this shift`)
  }
  for (const id of ids) work.allocations.remove(id)
}

/** The day's work goes on tomorrow with the same people, and everything after it moves out by a day. */
export function pushShifts(work: Work, by: TenantUser, orderId: number, date: string) {
  needPlanner(by)
  const order = work.orders.need(orderId)
  if (LOCKED.includes(order.status))
    throw new Refusal(409, `Order ${orderId} is ${order.status.toLowerCase()}`)
  const shifts = shiftsOf(work, orderId)
  const pushed = shifts.filter(({ startAt }) => dayOf(startAt) === date)
  if (!pushed.length) throw new Refusal(409, `Order ${orderId} has no shifts on ${date}`)
  for (const shift of shifts)
    if (dayOf(shift.startAt) > date) work.shifts.change(shift.id, oneDayLater(shift))
  for (const { id, ...shift } of pushed) {
    const copy = work.shifts.add({ ...shift, ...oneDayLater(shift) })
    for (const { userId, assetId } of staffOf(work, id))
      work.allocations.add({
        shiftId: copy.id,
        userId,
        assetId,
        status: 'pending',
        checkIn: null,
        checkOut: null,
      })
  }
  work.orders.change(orderId, { endAt: later(order.endAt) })
}

const later = (text: string) => stamp(DateTime.fromISO(text, { setZone: true }).plus({ days: 1 }))
const oneDayLater = ({ startAt, endAt }: Pick<Shift, 'startAt' | 'endAt'>) => ({
  startAt: later(startAt),
  endAt: later(endAt),
})

/** The shifts to come on which someone is still wanted, for a worker who has no place there yet. */
export const requestableShifts = (work: Work, user: TenantUser, orderId: number): Shift[] =>
  shiftsOf(work, orderId).filter(
    (shift) => instant(shift.startAt) > Date.now() && !refusalOfRequest(work, user, shift),
  )

export const hasRequested = (work: Work, user: TenantUser, shiftId: number): boolean =>
  Boolean(work.shiftRequests.find((request) => request.shiftId === shiftId && request.userId === user.userId))

export function requestShift(work: Work, user: TenantUser, shiftId: number): ShiftRequest {
  const shift = work.shifts.need(shiftId)
  if (instant(shift.startAt) <= Date.now()) throw new Refusal(409, 'This shift has already begun')
  if (hasRequested(work, user, shiftId)) throw new Refusal(409, 'You have already requested this shift')
  const refusal = refusalOfRequest(work, user, shift)
  if (refusal) throw new Refusal(409, refusal)
  return work.shiftRequests.add({ shiftId, userId: user.userId })
}

function refusalOfRequest(work: Work, user: TenantUser, shift: Shift): string | undefined {
  const staff = staffOf(work, shift.id).filter(({ userId }) => userId !== null)
  if (staff.some(({ userId }) => userId === user.userId)) return 'You are already allocated to this shift'
  if (staff.length >= shift.workersRequired) return 'This shift is fully staffed'
  return undefined
}

/** Orders that run on a day */
export const ordersOn = (work: Work, date: string): Order[] =>
  work.orders.where(
    ({ startAt, endAt, status }) =>
      dayOf(startAt) <= date && date <= dayOf(endAt) && !['DECLINED', 'QUOTE'].includes(status),
  )
