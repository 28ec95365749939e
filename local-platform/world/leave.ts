/*
 * Lets users request, cancel and list their own leave. Each function compares the request's user
 * with the caller, and refusals come before any write. Requests are never removed here; cancelling
 * only changes the status, which frees the days for a new request.
 */
import { Refusal } from '../http'
import type { TenantUser } from '../people'
import { dayOf } from './times'
import type { LeaveRequest } from './types'
import type { Work } from './Work'

/**
 * The statuses that block their days for other requests and that can still be cancelled.
 */
const OPEN: LeaveRequest['status'][] = ['PENDING', 'APPROVED']

export function ownLeave(work: Work, user: TenantUser, id: number): LeaveRequest {
  const request = work.leaveRequests.need(id)
  if (request.userId !== user.userId) throw new Refusal(403, 'This leave request is not yours')
  return request
}

export function requestLeave(
  work: Work,
  user: TenantUser,
  input: Pick<LeaveRequest, 'userId' | 'typeId' | 'startAt' | 'endAt' | 'description' | 'attachment'>,
): LeaveRequest {
  if (input.userId !== user.userId) throw new Refusal(403, 'You can ask for leave only for yourself')
  work.leaveTypes.need(input.typeId)
  // Compared as whole days, so a request may start and end on the same day.
  const [start, end] = [dayOf(input.startAt), dayOf(input.endAt)]
  if (end < start) throw new Refusal(400, 'The leave ends before it begins')
  // Both ends are inclusive: leave on days 3 to 5 clashes with 5 to 8 but not with 6 to 8.
  const clash = work.leaveRequests.find(
    (other) =>
      other.userId === user.userId &&
      OPEN.includes(other.status) &&
      dayOf(other.startAt) <= end &&
      start <= dayOf(other.endAt),
  )
  if (clash) throw new Refusal(409, 'You have already asked for leave on these days')
  return work.leaveRequests.add({
    ...input,
    status: 'PENDING',
    createdAt: work.stamp(),
    createdBy: user.userId,
    response: null,
  })
}

export function cancelLeave(work: Work, user: TenantUser, id: number): LeaveRequest {
  if (!OPEN.includes(ownLeave(work, user, id).status))
    throw new Refusal(409, 'This leave request can no longer be cancelled')
  return work.leaveRequests.change(id, { status: 'CANCELLED' })
}

/** The latest first. Leave is upcoming until its end has passed. */
export function leaveOf(work: Work, user: TenantUser, time?: 'UPCOMING' | 'PREVIOUS' | null): LeaveRequest[] {
  const now = work.now().toMillis()
  return work.leaveRequests
    .where(({ userId, endAt }) => {
      // Without `time` this is ignored and both kinds are returned.
      const isUpcoming = Date.parse(endAt) >= now
      return userId === user.userId && (!time || isUpcoming === (time === 'UPCOMING'))
    })
    .sort((a, b) => Date.parse(b.startAt) - Date.parse(a.startAt) || b.id - a.id)
}
