/*
 * Records materials used on an order, together with the paper dockets that belong to them.
 * Creating, updating and deleting first check that the order is among those around the user;
 * update and delete reach it through the stored transaction. Create and update share `changesOf`,
 * which turns the sent fields into stored ones and stores new dockets on the way. Run it after the
 * checks, since it already writes.
 */
import { Refusal } from '../../http'
import type { MaterialTransaction } from '../../world'
import { ordersAround } from '../visible'
import type { Asked } from '../asked'
import { keptPicture } from './pictures'
import { idOf, type Reference } from './timesheets'

/**
 * Most absent fields are left alone, so an update may send just what changed. `order` and
 * `order_task` are read on creation only.
 */
export interface MaterialInput {
  id?: number
  material?: Reference
  order?: Reference
  order_task?: Reference | null
  quantity?: number
  rate?: number
  activity?: Reference | null
  asset?: Reference | null
  supplier?: Reference | null
  dockets?: { image?: unknown; number?: string; docket_date?: string }[]
  comments?: string
  additional_answers?: unknown
  additional_questions?: unknown
}

export function createMaterialTransaction(asked: Asked, input: MaterialInput): MaterialTransaction {
  const { work, user } = asked
  const order = work.orders.need(idOf(input.order))
  // Comes before the first write, so a foreign order leaves nothing behind.
  needPart(asked, order.id)
  const material = work.materials.need(idOf(input.material))
  const now = asked.now()
  // The defaults come first and the sent fields are spread over them. A material with rate 12
  // gives 12 when no rate is sent, but a sent rate of 0 gives 0.
  return work.materialTransactions.add({
    orderId: order.id,
    orderRoleId: idOf(input.order_task),
    siteDiaryId: null,
    materialId: material.id,
    quantity: 0,
    rate: material.rate,
    assetId: null,
    supplierId: null,
    activityId: null,
    comments: '',
    capturedDocketIds: [],
    createdAt: now,
    createdBy: user.userId,
    modifiedAt: now,
    modifiedBy: null,
    ...changesOf(asked, input),
  })
}

export function updateMaterialTransaction(asked: Asked, input: MaterialInput): MaterialTransaction {
  const { work, user } = asked
  const { id } = needItem(asked, Number(input.id))
  // The time and user stand after the spread so that they hold whatever was sent. No order is
  // among the changes, so a transaction stays with the order that `needItem` checked.
  const changes = { ...changesOf(asked, input), modifiedAt: asked.now(), modifiedBy: user.userId }
  return work.materialTransactions.change(id, changes)
}

/**
 * The check runs while the argument is worked out, so a refusal comes before the removal.
 */
export const deleteMaterialTransaction = (asked: Asked, id: number): MaterialTransaction =>
  asked.work.materialTransactions.remove(needItem(asked, id).id)

/**
 * Finds the transaction and checks its stored order, not an order named by the input, which a
 * caller could choose freely.
 */
function needItem(asked: Asked, id: number): MaterialTransaction {
  const item = asked.work.materialTransactions.need(id)
  needPart(asked, item.orderId)
  return item
}

function needPart(asked: Asked, orderId: number) {
  if (!ordersAround(asked).has(orderId)) throw new Refusal(403, `Order ${orderId} is not yours`)
}

/** An absent field stays as it is, null empties it. */
function changesOf(asked: Asked, input: MaterialInput): Partial<MaterialTransaction> {
  const changes: Partial<MaterialTransaction> = {}
  // Null is skipped here, unlike for the asset or supplier, because a transaction must have a
  // material.
  if (input.material) changes.materialId = asked.work.materials.need(idOf(input.material)).id
  // Compared with undefined so that 0 counts as sent.
  if (input.quantity !== undefined) changes.quantity = Number(input.quantity)
  if (input.rate !== undefined) changes.rate = Number(input.rate)
  if (input.asset !== undefined) changes.assetId = idOf(input.asset)
  if (input.supplier !== undefined) changes.supplierId = idOf(input.supplier)
  if (input.activity !== undefined) changes.activityId = idOf(input.activity)
  if (input.comments !== undefined) changes.comments = input.comments
  // The sent list replaces the former one, and each entry becomes a new docket, even if the same
  // was sent before. An empty list clears the ids; null or an absent list keeps them.
  if (input.dockets)
    changes.capturedDocketIds = input.dockets.map((docket) => createCapturedDocket(asked, docket))
  if (input.additional_answers !== undefined) changes.answers = input.additional_answers
  if (input.additional_questions !== undefined) changes.questions = input.additional_questions
  return changes
}

/**
 * Stores the docket and its picture and gives the new id, which is what a transaction keeps. It
 * checks no order, as it isn't told of one.
 */
export const createCapturedDocket = (
  asked: Asked,
  docket: { image?: unknown; number?: string; docket_date?: string; comments?: string },
): number =>
  asked.work.capturedDockets.add({
    number: docket.number ?? '',
    date: docket.docket_date ?? null,
    comments: docket.comments ?? null,
    picture: keptPicture(asked, 'dockets', docket.image),
  }).id
