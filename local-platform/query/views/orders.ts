/*
 * Builds the response fields of orders, their contacts and their roles, and holds the fixed lists
 * of statuses, hire types and tags. `showOrder` and `showOrderRole` lead to each other through
 * `asked.show`, so both put the other behind a function. Counts per day are worked out from the
 * order's shifts when the field is called, not stored on the role.
 */
import { allocationsOf, shiftsOf } from '../../world/orders'
import { dayOf, wallClock } from '../../world/times'
import type { Order, OrderRole, OrderStatus, Shift } from '../../world'
import type { Asked } from '../asked'
import type { Fields } from '../execute'
import { userOf } from './people'
import { showCoordinates } from './things'

const ORDER_STATUSES: OrderStatus[] = [
  'PENDING',
  'CONFIRMED',
  'DECLINED',
  'INVOICED',
  'NEW',
  'IN_PROGRESS',
  'COMPLETED',
  'QUOTE',
]
/**
 * Ids come from the position in the list above, so a status inserted before others shifts their
 * ids: IN_PROGRESS at index 5 gets id 6 and the name 'in progress'. `replace` with a text swaps
 * only the first underscore.
 */
export const orderStatuses = ORDER_STATUSES.map((status, i) => ({
  id: i + 1,
  name: status.toLowerCase().replace('_', ' '),
  status,
}))

/**
 * An order without an entry in `older.hireTypes` is shown with id 1, so that id has to stay in
 * this list.
 */
export const HIRE_TYPES = [
  { id: 1, label: 'Wet hire' },
  { id: 2, label: 'Dry hire' },
]

export const ORDER_TAGS = ['Urgent', 'Night work', 'Shutdown'].map((name, i) => ({ id: i + 1, name }))

export const orderStatus = (status: OrderStatus) => orderStatuses[ORDER_STATUSES.indexOf(status)]

export function showOrder(asked: Asked, order: Order): Fields {
  const { work } = asked
  // The project may be missing. Where it is found, its address and coordinates stand in for an
  // order without a first location.
  const project = work.projects.get(order.projectId)
  return {
    id: order.id,
    is_active: order.status !== 'DECLINED',
    status: orderStatus(order.status),
    hire_type: HIRE_TYPES.find(({ id }) => id === (asked.older.hireTypes.get(order.id) ?? 1)),
    client: () => asked.show.client(work.clients.need(order.clientId)),
    project: () => project && asked.show.project(project),
    supplier: null,
    location: order.locationOne?.location ?? project?.address ?? null,
    location2: order.locationTwo?.location ?? null,
    geolocation: showCoordinates(order.locationOne?.coordinates ?? project?.coordinates),
    geolocation2: showCoordinates(order.locationTwo?.coordinates),
    start_date: dayOf(order.startAt),
    end_date: dayOf(order.endAt),
    // Only the project's first supervisor counts as the owner; without a project or supervisor
    // there is none.
    owner: () => userOf(asked, project?.supervisorIds[0]),
    description: order.name,
    job_number: order.externalJobNumber,
    purchase_order_number: order.poNumber,
    comments: order.comments,
    created_time: order.startAt,
    modified_time: order.startAt,
    contacts: () => order.contacts.map((contact) => showContact(asked, contact, order)),
    attachments: () =>
      order.attachments.map(({ id, name, size, file, addedAt }) => ({
        id,
        name,
        size,
        attachment_url: asked.file(file),
        created_time: addedAt,
      })),
    order_tasks: () =>
      work.orderRoles.where(({ orderId }) => orderId === order.id).map((role) => asked.show.orderRole(role)),
    digital_dockets: () =>
      work.digitalDockets
        .where(({ orderId }) => orderId === order.id)
        .map((docket) => asked.show.digitalDocket(docket)),
  }
}

export const showContact = ({ work }: Asked, contact: Order['contacts'][number], order: Order): Fields => ({
  id: contact.id,
  first_name: contact.firstName,
  last_name: contact.lastName,
  company: work.clients.need(order.clientId).name,
  job_title: 'Site contact',
  email: contact.email,
  office_phone: contact.officePhone,
  mobile: contact.mobilePhone,
  address: null,
  address_1: null,
  address_2: null,
  suburb: null,
  state: null,
})

/** A role that an order needs: its order task. */
export function showOrderRole(asked: Asked, role: OrderRole): Fields {
  const { work } = asked
  /** Each day once, however many shifts it has. */
  const eachDay = (countOf: (shift: Shift) => number) => {
    // Adds up per start day, so two shifts of this role on one day that need 3 and 2 workers give
    // a single entry of 5. Shifts of the order's other roles are skipped, and a shift past
    // midnight counts on the day it starts.
    const days = new Map<string, number>()
    for (const shift of shiftsOf(work, role.orderId)) {
      const day = dayOf(shift.startAt)
      if (shift.orderRoleId === role.id) days.set(day, (days.get(day) ?? 0) + countOf(shift))
    }
    return [...days]
  }
  return {
    id: role.id,
    orderId: role.orderId,
    order: () => asked.show.order(work.orders.need(role.orderId)),
    task: () => asked.show.task(work.roles.need(role.roleId)),
    description: role.description,
    start_time: role.startTime,
    end_time: role.endTime,
    shift_index: 0,
    order_task_shift: role.id,
    forms: () => role.formIds.map((id) => asked.show.form(work.forms.need(id), role)),
    dates: () =>
      eachDay(({ workersRequired }) => workersRequired).map(([date, quantity]) => ({ date, quantity })),
    // Declined allocations don't count, yet a day whose shifts have none left still appears, with
    // 0.
    dates_allocated: () =>
      eachDay(({ id }) => allocationsOf(work, id).filter(({ status }) => status !== 'declined').length).map(
        ([date, allocated_count]) => ({ date, allocated_count }),
      ),
  }
}

export const localTime = (text: string | null) => text && wallClock(text)
