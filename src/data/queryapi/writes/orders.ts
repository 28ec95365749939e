import { mutationClient } from '../../clients/GraphQLBatchClient'
import { graphqlString } from '../fragment'
import { PagedStore } from '../stores/PagedStore'
import type { Reference } from './payloads'
import { underOneName } from './underOneName'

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

export async function addOrder(order: OrderCreate) {
  const answer = await underOneName(order, (options) =>
    mutationClient.mutation<{ Orders: { create: { id: number } } }>(
      { query: create, variables: { order } },
      true,
      options,
    ),
  )
  if (answer.success) PagedStore.orders.flushCache()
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
