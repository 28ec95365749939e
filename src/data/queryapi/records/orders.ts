/*
 * Selects orders and what hangs on them: tasks, statuses, work items, journal entries, materials
 * and suppliers. Two plain shapes, order and orderTask, are spread into two order selections that
 * differ only in whether allocation counts are asked for, and the Order type accepts the rows of
 * both. The other row types follow their selections through RowOf. Supplier fields are written
 * once and nested whole in a material transaction.
 */
import { flag, fragment, json, number, orNull, text, type RowOf } from '../fragment'
import { maybeNumber, maybeText, named, orderAttachment, orderContact, person, place } from './parts'

/**
 * Common to both order selections. Each entry of dates pairs a day with its own quantity, so a
 * task has no single quantity that holds for its whole length.
 */
const orderTask = {
  id: number,
  start_time: maybeText,
  end_time: maybeText,
  description: maybeText,
  shift_index: maybeNumber,
  task: named,
  dates: [{ date: text, quantity: number }],
  order_task_shift: maybeNumber,
}

/**
 * The const assertion makes the lists readonly in the types only; at run time they are still
 * arrays, which is how rowsOf knows a list from a record. The owner comes without an id, so it can
 * be shown but not matched against a user. The work item flag is read as project.hasWorkItemCodes.
 */
const order = {
  id: number,
  status: orNull(named),
  hire_type: orNull({ label: text, id: number }),
  client: orNull(named),
  project: orNull({
    ...named,
    project_structure: orNull(named),
    'hasWorkItemCodes: has_work_item_codes': flag,
    address_geolocation: orNull(place),
  }),
  supplier: orNull(named),
  location: maybeText,
  location2: maybeText,
  geolocation: orNull(place),
  geolocation2: orNull(place),
  start_date: maybeText,
  end_date: maybeText,
  owner: orNull({ full_name: text }),
  description: maybeText,
  job_number: maybeText,
  comments: maybeText,
  contacts: [orderContact],
  attachments: [orderAttachment],
} as const

/**
 * For callers that can do without the counts. Its tasks have no dates_allocated at all, not an
 * empty list.
 */
export const orderFragmentWithoutAllocationCount = fragment('orderFragmentWithoutAllocationCount', 'Order', {
  ...order,
  order_tasks: [orderTask],
})

/**
 * Adds the counts as a list of its own beside dates. Nothing here puts the two in the same order
 * or gives them the same length, so pair them by date and not by position: a day with quantity 3
 * may have its allocated_count at another index, or none.
 */
export const orderFragment = fragment('orderFragment', 'Order', {
  ...order,
  order_tasks: [{ ...orderTask, dates_allocated: [{ date: text, allocated_count: number }] }],
})

/**
 * The fullest row, from which Order is built, so that a field added to the shared shape appears
 * there too.
 */
type CountedOrder = RowOf<typeof orderFragment>
/**
 * Takes the one differing field out of the task's type, to be made optional below.
 */
type OrderTaskCounts = Pick<CountedOrder['order_tasks'][number], 'dates_allocated'>

/** How many are allocated is known only when the query asked for it. */
export interface Order extends Omit<CountedOrder, 'order_tasks'> {
  /**
   * A task is the uncounted row plus a dates_allocated that may be absent, which lets rows of
   * either selection pass as an Order. Undefined means that the counts were not asked for; an
   * empty list means that they were asked for and none came. Treating the first as zero would show
   * every place as free.
   */
  order_tasks: (RowOf<typeof orderFragmentWithoutAllocationCount>['order_tasks'][number] &
    Partial<OrderTaskCounts>)[]
}

/**
 * The coordinates lie inside the address and both may be null, so check address before
 * geolocation.
 */
export const projectLocationFragment = fragment('projectLocationFragment', 'Project', {
  id: number,
  address: orNull({
    full_address: maybeText,
    geolocation: orNull(place),
    suburb: maybeText,
    state: maybeText,
    postcode: maybeText,
  }),
})
export interface ProjectLocation extends RowOf<typeof projectLocationFragment> {}

export const orderStatusFragment = fragment('orderStatusFragment', 'OrderStatus', named)
export interface OrderStatus extends RowOf<typeof orderStatusFragment> {}

/**
 * Starts from the task and points up to its order by id, where the plain orderTask shape is nested
 * inside an order and needs no such link. The assets are those of the task.
 */
export const orderTaskFragment = fragment('orderTaskFragment', 'OrderTask', {
  id: number,
  order: { id: number },
  task: { ...named, is_asset_required: flag, assets: [named] },
  description: maybeText,
})
export interface OrderTask extends RowOf<typeof orderTaskFragment> {}

/**
 * Here is_active belongs to the link between project and work item, not to the work item inside
 * it.
 */
export const projectWorkItemFragment = fragment('projectWorkItemFragment', 'ProjectWorkItem', {
  work_item: { id: number, label: text, code: maybeText },
  is_active: flag,
})
export interface ProjectWorkItem extends RowOf<typeof projectWorkItemFragment> {
  id: number
}

export const orderTaskWorkItemFragment = fragment('orderTaskWorkItemFragment', 'OrderTaskWorkItem', {
  work_item: { id: number, label: text, code: maybeText },
})
export interface OrderTaskWorkItem extends RowOf<typeof orderTaskWorkItemFragment> {
  id: number
}

/**
 * The date and the identifier may be text or numbers, and as json leaves they are not converted:
 * an identifier of '12' stays '12'. Bring both sides to one type before comparing it with a
 * numeric id.
 */
export const journalFragment = fragment('journalFragment', 'JournalEntry', {
  id: number,
  'dateAdded: date_added': json<string | number>(),
  'actionedBy: actioned_by': maybeText,
  comment: maybeText,
  identifier: json<string | number>(),
  'moduleName: module_name': text,
  attachment: maybeText,
})
export interface JournalEntry extends RowOf<typeof journalFragment> {}

/**
 * A rate sent as '12.50' becomes 12.5 in rowsOf, while null stays null and so can be told from a
 * rate of 0.
 */
export const materialFragment = fragment('materialFragment', 'Material', { ...named, rate: maybeNumber })
export interface Material extends RowOf<typeof materialFragment> {}

/**
 * Also nested in materialTransactionFragment, so a field added here makes those answers larger
 * too. It must be declared before that one, which reads it as the module loads.
 */
export const supplierFragment = fragment('supplierFragment', 'Supplier', {
  ...named,
  abn: maybeText,
  email: maybeText,
  office_phone: maybeText,
  mobile: maybeText,
  comments: maybeText,
  external_id: maybeText,
  is_active: flag,
  modified_time: maybeText,
})
export interface Supplier extends RowOf<typeof supplierFragment> {}

/** A chargeable item recorded against an order task. */
export const materialTransactionFragment = fragment('materialTransactionFragment', 'MaterialTransaction', {
  id: number,
  quantity: number,
  rate: maybeNumber,
  is_reconcile: flag,
  comments: maybeText,
  created_time: maybeText,
  modified_time: maybeText,
  additional_answers: json<object[] | null>(),
  additional_questions: json<{ fields?: object[] } | null>(),
  order: orNull({
    id: number,
    is_active: flag,
    location: maybeText,
    location2: maybeText,
    created_time: maybeText,
    modified_time: maybeText,
    comments: maybeText,
    job_number: maybeText,
    purchase_order_number: maybeText,
    description: maybeText,
    start_date: maybeText,
    end_date: maybeText,
  }),
  asset: orNull({
    ...named,
    description: maybeText,
    registration_number: maybeText,
    is_active: flag,
    modified_time: maybeText,
    external_id: maybeText,
  }),
  supplier: orNull(supplierFragment),
  dockets: [{ id: number, number: maybeText, image: maybeText, comments: maybeText, docket_date: maybeText }],
  material: { ...named, rate: maybeNumber },
  order_task: orNull({ task: named, description: maybeText }),
  created_by: orNull(person),
  modified_by: orNull(person),
  activity: orNull(named),
})
/**
 * Both additional_questions and its fields may be absent, so check the two in turn. A docket's
 * number is text: 4101 from the server becomes '4101', and leading zeros in a text are kept.
 */
export interface MaterialTransaction extends RowOf<typeof materialTransactionFragment> {}
