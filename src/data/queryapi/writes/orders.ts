/*
 * Creates orders and changes their status. A create goes through sendOnce; as an order doesn't
 * show its maker or time, a lost one is recognised by an id above the highest one noted beforehand
 * and by fields equal to those sent. A status change is repeatable, goes out directly and throws
 * on failure instead of returning the answer.
 */
import { isoDatePart } from '#/util/dates'
import { repeatable } from '../../clients/ApiClient'
import { success } from '../../clients/ApiResult'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { descending, queryApiPageSize } from '../fetching/ListQueryParams'
import { graphqlString } from '../fragment'
import { PagedStore } from '../stores/PagedStore'
import type { Reference } from './payloads'
import { isOpen, sendOnce, type Write } from '#/data/writing/sendOnce'
import { ask, idOf, idsOf, isAnothers, withIds } from './findArrived'

/** Dates are days. */
export interface OrderCreate {
  hire_type?: Reference
  client: Reference
  project?: Reference
  location?: string
  location2?: string
  start_date: string
  end_date: string
  description?: string
  contacts?: Reference[]
  job_number?: string
  purchase_order_number?: string
  comments?: string
  tags?: Reference[]
}

/**
 * orderTasks may be left out, and the send below does so: it passes the order alone.
 */
const create = graphqlString`mutation addOrder($order: OrderCreate!, $orderTasks: [OrderOrderTaskCreate]) {
  Orders { create(order: $order, orderTasks: $orderTasks) { id } }
}`

type Created = { Orders: { create: { id: number } } }

interface Arrived {
  id: number
  start_date: string | null
  end_date: string | null
  description: string | null
  job_number: string | null
  comments: string | null
  location: string | null
  location2: string | null
  hire_type: { id: number } | null
  client: { id: number } | null
  project: { id: number } | null
  contacts: { id: number }[] | null
}

/**
 * Highest id first, so a limit of 1 gives the latest order.
 */
const newestOrders = (selects: string, limit: number) =>
  ask<Arrived>('Orders', selects, { options: { order_by: descending('id'), limit } })

/**
 * Null, undefined and '' all count as no text: '' matches undefined, while 'a' does not.
 */
const sameText = (one: string | null, other: string | undefined) => (one || null) === (other || null)

/** Orders don't tell who made them, or when. */
const order: Write<OrderCreate, QueryResult<Created>> = {
  name: 'order',
  isAnonymous: () => true,
  // With no orders yet the mark is 0, so that any later id lies above it.
  before: async () => (await newestOrders('id', 1))[0]?.id ?? 0,
  async find(sent, first) {
    // Reads a single page of the newest orders; one that lies further back is not found.
    const rows = await newestOrders(
      `id start_date end_date description job_number comments location location2
       ${withIds(['hire_type', 'client', 'project', 'contacts'])}`,
      queryApiPageSize,
    )
    // Of several matches the last in the list wins, which is the oldest: with a mark of 40 and
    // equal orders 43 and 42, it is 42. Hire type and location are compared only if they were
    // sent; without them any value on the server will do. The other fields compared here must
    // agree even when empty. Tags and the purchase order number are not looked at.
    const found = rows.findLast(
      (row) =>
        row.id > Number(first.before) &&
        !isAnothers(row, first) &&
        idOf(row.client) === idOf(sent.client) &&
        idOf(row.project) === idOf(sent.project) &&
        (!sent.hire_type || idOf(row.hire_type) === idOf(sent.hire_type)) &&
        idsOf(row.contacts).join() === idsOf(sent.contacts).join() &&
        isoDatePart(row.start_date ?? '') === sent.start_date &&
        isoDatePart(row.end_date ?? '') === sent.end_date &&
        (!sent.location || row.location === sent.location) &&
        sameText(row.location2, sent.location2) &&
        sameText(row.description, sent.description) &&
        sameText(row.job_number, sent.job_number) &&
        sameText(row.comments, sent.comments),
    )
    return found && success({ Orders: { create: { id: found.id } } })
  },
  recordOf: ({ body }) => body?.Orders.create.id,
  send: (sent, options) =>
    mutationClient.mutation<Created>({ query: create, variables: { order: sent } }, true, options),
}

export async function addOrder(sent: OrderCreate, draft: string): Promise<QueryResult<Created>> {
  const answer = await sendOnce(order, sent, { draft })
  // After a failure the cached lists stay, as no new order is known.
  if (answer.success) PagedStore.orders.flushCache()
  return answer
}

const changeStatus = graphqlString`mutation updateOrderStatus($id: Int!, $status: OrderStatusTypes!) {
  Orders { updateOrderStatus(id: $id, status: $status) { id } }
}`

/** Fails with the server's error, of which its user is told if it is a refusal. The status goes by its name. */
export async function updateOrderStatus(id: number, status: string): Promise<void> {
  // GraphQL enum names can't hold a space, so a status such as 'On hold' goes out as 'On_hold'.
  // Upper and lower case stay as given.
  const answer = await mutationClient.mutation<{ Orders: { updateOrderStatus: { id: number } } | null }>(
    { query: changeStatus, variables: { id, status: status.replace(' ', '_') } },
    true,
    { ...repeatable, isReported: (answer) => !isOpen(answer) },
  )
  if (!answer.success) throw answer.error
  // An answer can succeed and still hold no changed order; that counts as a failure too, so
  // returning normally means that the server named the order.
  if (!answer.body.Orders?.updateOrderStatus) throw new Error('The order has not changed')
}
