import { Refusal } from '../http'
import type { TenantUser } from '../people'
import { orderOfShift, supervises } from './orders'
import type { OrderMessage } from './types'
import type { Work } from './Work'

const LONGEST = 1000

/** Messages are for those who work on an order and those who supervise it. */
export function messagesOf(work: Work, user: TenantUser, orderId: number): OrderMessage[] {
  needPart(work, user, orderId)
  return work.messages.where((message) => message.orderId === orderId).sort((a, b) => a.addedAt - b.addedAt)
}

export function addMessage(
  work: Work,
  user: TenantUser,
  input: Pick<OrderMessage, 'orderId' | 'comment' | 'attachment' | 'displayInMobile'>,
): OrderMessage {
  needPart(work, user, input.orderId)
  if (!input.comment.trim() && !input.attachment) throw new Refusal(400, 'The message is empty')
  if (input.comment.length > LONGEST) throw new Refusal(400, 'The message is too long')
  return work.messages.add({ ...input, userId: user.userId, addedAt: Date.now() / 1000 })
}

function needPart(work: Work, user: TenantUser, orderId: number) {
  const order = work.orders.need(orderId)
  const worksThere = work.allocations.find(
    ({ userId, shiftId }) =>
      userId === user.userId && orderOfShift(work, work.shifts.need(shiftId)).id === orderId,
  )
  if (!worksThere && !supervises(work, user, order)) throw new Refusal(403, `Order ${orderId} is not yours`)
}
