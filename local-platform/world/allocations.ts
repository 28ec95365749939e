/*
 * Lets people answer their allocations and check in and out of them. Each action finds the record,
 * checks who is asking and what state it is in, and writes once at the end, so a refusal leaves it
 * unchanged. Confirming and declining share one path, which is open to supervisors too; checking
 * in and out is for the worker alone.
 */
import { DateTime } from 'luxon'
import { Refusal } from '../http'
import type { TenantUser } from '../people'
import { orderOfShift, supervises } from './orders'
import { instant, wallClock } from './times'
import type { Allocation, Check } from './types'
import type { Work } from './Work'

/** Before a shift's start and after its end */
const CHECK_IN_HOURS = 3

/**
 * An unknown id gives 404 and someone else's allocation 403. One without a worker, such as a
 * machine's, belongs to nobody here.
 */
export function ownAllocation(work: Work, user: TenantUser, id: number): Allocation {
  const allocation = work.allocations.need(id)
  if (allocation.userId !== user.userId) throw new Refusal(403, 'This allocation is not yours')
  return allocation
}

export const confirmAllocation = (work: Work, user: TenantUser, id: number): Allocation =>
  answer(work, user, id, 'confirmed')

export const declineAllocation = (work: Work, user: TenantUser, id: number): Allocation =>
  answer(work, user, id, 'declined')

function answer(work: Work, user: TenantUser, id: number, status: 'confirmed' | 'declined'): Allocation {
  const order = orderOfShift(work, work.shifts.need(work.allocations.need(id).shiftId))
  // Supervisors answer for their crew.
  const allocation = supervises(work, user, order) ? work.allocations.need(id) : ownAllocation(work, user, id)
  if (allocation.status === 'invoiced') throw new Refusal(409, 'This allocation has been invoiced')
  // This holds for supervisors as well. Confirming is still possible after check-in, and a
  // declined allocation can be confirmed again.
  if (status === 'declined' && allocation.checkIn)
    throw new Refusal(409, 'You have checked in to this allocation')
  return work.allocations.change(id, { status })
}

export function checkIn(work: Work, user: TenantUser, id: number, check: Check): Allocation {
  const allocation = ownAllocation(work, user, id)
  if (allocation.status === 'declined') throw new Refusal(409, 'You have declined this allocation')
  if (allocation.checkIn) throw new Refusal(409, 'You have already checked in to this allocation')
  // A device compares the clock on its wall with the shift's, whatever the zones of the two.
  const shift = work.shifts.need(allocation.shiftId)
  const at = clock(check.at)
  // A shift from 7:00 to 15:30 is open for check-in from 4:00 to 18:30, both ends included.
  const opens = clock(shift.startAt).minus({ hours: CHECK_IN_HOURS })
  const closes = clock(shift.endAt).plus({ hours: CHECK_IN_HOURS })
  if (at < opens || at > closes) throw new Refusal(409, 'Check-in is not open for this shift')
  return work.allocations.change(id, { checkIn: check })
}

export function checkOut(work: Work, user: TenantUser, id: number, check: Check): Allocation {
  const { checkIn: started } = ownAllocation(work, user, id)
  if (!started) throw new Refusal(409, 'You have not checked in to this allocation')
  // Compared through `instant` and not by the wall clock as at check-in. Equal times pass, and a
  // later check-out replaces an earlier one.
  if (instant(check.at) < instant(started.at))
    throw new Refusal(400, 'The check-out lies before the check-in')
  return work.allocations.change(id, { checkOut: check })
}

/**
 * Reading the bare clock time as UTC keeps daylight saving out of the hours added and taken away.
 */
const clock = (text: string) => DateTime.fromISO(wallClock(text), { zone: 'utc' })
