/*
 * Creates an order from references and plain dates. `addOrder` checks the module, client, project,
 * dates, hire type and tags in turn before it adds anything, so a refusal leaves no half-made
 * order. The hire type is kept beside the order, in the store for older data, under the new
 * order's id.
 */
import { Refusal } from '../../http'
import { dayOf } from '../../world/times'
import type { Order } from '../../world'
import type { Asked } from '../asked'
import { HIRE_TYPES, ORDER_TAGS } from '../views/orders'
import { idOf, type Reference } from './timesheets'

export interface OrderInput {
  hire_type?: Reference
  tags?: Reference[]
  client?: Reference
  project?: Reference | null
  location?: string | null
  location2?: string | null
  start_date?: string
  end_date?: string
  description?: string | null
  contacts?: Reference[]
  job_number?: string | null
  purchase_order_number?: string | null
  comments?: string | null
}

export function addOrder(asked: Asked, input: OrderInput): Order {
  const { work, user } = asked
  if (!user.modules.includes('appordercreate')) throw new Refusal(403, 'You may not create orders')
  const client = work.clients.need(idOf(input.client))
  const project = input.project ? work.projects.need(idOf(input.project)) : undefined
  if (project && project.clientId !== client.id)
    throw new Refusal(400, 'The project belongs to another client')
  const { start_date: start, end_date: end } = input
  // The dates are compared as text, which works when both are written in the same year-first form.
  // Equal dates pass and give an order of one whole day.
  if (!start || !end || end < start) throw new Refusal(400, 'An order needs a start and a later end')

  // Without a hire type, the one with id 1 is taken. An id sent as text is found too, since `idOf`
  // makes it a number.
  const hireType = HIRE_TYPES.find(({ id }) => id === (input.hire_type ? idOf(input.hire_type) : 1))
  if (!hireType) throw new Refusal(400, 'There is no such hire type')
  const tags = (input.tags ?? []).map((wanted) => ORDER_TAGS.find(({ id }) => id === idOf(wanted)))
  if (tags.includes(undefined)) throw new Refusal(400, 'There is no such tag')

  // There is no separate list of contacts: they are gathered from the existing orders, so one
  // contact may appear many times. The filter below keeps the first of each id. With known ids 4,
  // 7, 4 and 4 chosen, one contact results; a chosen id found on no order is left out.
  const known = work.orders.all().flatMap(({ contacts }) => contacts)
  const chosen = (input.contacts ?? []).map((contact) => idOf(contact))
  // An empty text counts as no place, just like null.
  const place = (location: string | null | undefined) => (location ? { location, coordinates: null } : null)
  const order = work.orders.add({
    name: input.description ?? '',
    status: 'NEW',
    startAt: asked.time(`${dayOf(start)}T00:00:00`),
    endAt: asked.time(`${dayOf(end)}T23:59:59`),
    clientId: client.id,
    projectId: project?.id ?? null,
    externalJobNumber: input.job_number || null,
    poNumber: input.purchase_order_number || null,
    comments: input.comments || null,
    locationOne: place(input.location),
    locationTwo: place(input.location2),
    contacts: known.filter(
      ({ id }, i) => chosen.includes(id) && known.findIndex((one) => one.id === id) === i,
    ),
    attachments: [],
    activities: [],
    output: null,
    diaryQuestions: null,
  })
  // Has to follow the `add`, which gives the order its id.
  asked.older.hireTypes.set(order.id, hireType.id)
  return order
}
