import { isoDatePart } from '#/util/dates'
import { sessionVar } from '#/util/sessionVar'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { descending, queryApiPageSize } from '../fetching/ListQueryParams'
import { graphqlString } from '../fragment'
import { PagedStore } from '../stores/PagedStore'
import type { Reference } from './payloads'
import { underOneName } from './underOneName'
import { ask, idOf, sameText, unlessArrived } from './unlessArrived'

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
  client: { id: number } | null
  project: { id: number } | null
}

/** Ids: whoever makes a second order like the first means another one. */
const known = sessionVar(() => new Set<number>())

/** The order that an earlier try has left, when only its answer was lost. */
async function findOrder(sent: OrderCreate): Promise<Created | undefined> {
  const rows = await ask<Arrived>(
    'Orders',
    'Order',
    'id start_date end_date description job_number comments client { id } project { id }',
    { options: { order_by: descending('id'), limit: queryApiPageSize } },
  )
  const found = rows.find(
    (row) =>
      !known().has(row.id) &&
      idOf(row.client) === idOf(sent.client) &&
      idOf(row.project) === idOf(sent.project) &&
      isoDatePart(row.start_date ?? '') === sent.start_date &&
      isoDatePart(row.end_date ?? '') === sent.end_date &&
      sameText(row.description, sent.description) &&
      sameText(row.job_number, sent.job_number) &&
      sameText(row.comments, sent.comments),
  )
  return found && { Orders: { create: { id: found.id } } }
}

export async function addOrder(order: OrderCreate): Promise<QueryResult<Created>> {
  const answer = await underOneName<QueryResult<Created>>(order, (options) =>
    unlessArrived(
      options,
      () => findOrder(order),
      () => mutationClient.mutation<Created>({ query: create, variables: { order } }, true, options),
      true,
    ),
  )
  if (answer.success) {
    known().add(answer.body.Orders.create.id)
    PagedStore.orders.flushCache()
  }
  return answer
}

const changeStatus = graphqlString`mutation updateOrderStatus($id: Int!, $status: OrderStatusTypes!) {
  Orders { updateOrderStatus(id: $id, status: $status) { id } }
}`

/** Fails with the server's error. The status goes by its name. */
export async function updateOrderStatus(id: number, status: string): Promise<void> {
  const answer = await mutationClient.mutation<{ Orders: { updateOrderStatus: { id: number } } | null }>({
    query: changeStatus,
    variables: { id, status: status.replace(' ', '_') },
  })
  if (!answer.success) throw answer.error
  if (!answer.body.Orders?.updateOrderStatus) throw new Error('The order has not changed')
}
