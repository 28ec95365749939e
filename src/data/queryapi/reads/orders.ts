/*
 * Declares the reads for orders and what surrounds them: statuses, tasks, work items, journals,
 * materials with their transactions, and suppliers. For the lists, `variables` maps the caller's
 * parameters to conditions, and `listRead` files the page under those same parameters unless a
 * `key` is given, as for the journal. Searches go from one fuzzy name up to the order search,
 * which tries one text on many fields.
 */
import type { EntityId } from '../stores/entityTypes'
import {
  ascending,
  codeLabelSearchParams,
  given,
  type ListOptions,
  type ListQueryParams,
} from '../fetching/ListQueryParams'
import {
  journalFragment,
  materialFragment,
  materialTransactionFragment,
  orderFragment,
  orderStatusFragment,
  orderTaskFragment,
  projectLocationFragment,
  projectWorkItemFragment,
  supplierFragment,
} from '../records'
import { listRead, recordRead } from './read'
import type { DateBounds } from './withModifiedTime'

export interface OrderListParams {
  statusId?: EntityId
  projectId?: EntityId
  searchText?: string
  dateRange?: DateBounds
  /**
   * Takes effect together with `searchText` only, since the options are built along with the
   * search.
   */
  limit?: number
}

/** A search that reads as a number also finds the order of that id. */
export const getOrderList = listRead({
  operation: 'getOrderList',
  field: 'Orders',
  declares: { options: 'Order_Options', fuzzy: 'Order_Fuzzy', exact: 'Order_Exact', range: 'Order_Range' },
  selects: orderFragment,
  store: 'orders',
  // One text goes to all the fuzzy fields, and `where_format: 'or'` lets a hit in one of them do.
  // For '4101' the `id` becomes the number 4101; 'crane' gives NaN, which names no order. The
  // first day bounds `start_date` and the second `end_date`, so the range describes orders that
  // lie within it, not those that merely touch it. A status given as '2' is sent as the number 2.
  variables: ({ statusId, projectId, searchText, dateRange, limit }: OrderListParams): ListQueryParams => ({
    exact: given({ status_id: statusId && Number.parseInt(String(statusId), 10), project_id: projectId }),
    range: dateRange && {
      start_date: { from: dateRange[0] ?? undefined },
      end_date: { to: dateRange[1] ?? undefined },
    },
    ...(searchText && {
      fuzzy: given({
        client_name: searchText,
        project_name: searchText,
        description: searchText,
        supplier_name: searchText,
        location: searchText,
        job_number: searchText,
        purchase_order_number: searchText,
        id: Number(searchText),
      }),
      options: { where_format: 'or', ...given({ limit }) },
    }),
  }),
})

export const getOrder = recordRead({
  alias: 'Orders',
  fragment: orderFragment,
  store: 'orders',
})

/** The project with no more than its place. */
export const getProjectLocation = recordRead({
  alias: 'Projects',
  fragment: projectLocationFragment,
  store: 'projects',
})

export const getOrderStatuses = listRead({
  operation: 'getOrderStatuses',
  field: 'OrderStatuses',
  declares: { options: 'OrderStatus_Options', exact: 'OrderStatus_Exact', fuzzy: 'OrderStatus_Fuzzy' },
  selects: orderStatusFragment,
  store: 'orderStatuses',
  // No condition, order or limit: the statuses are asked for as a whole.
  variables: () => ({}),
})

export const getOrderTaskList = listRead({
  operation: 'getOrderTaskList',
  field: 'OrderTasks',
  declares: { options: 'OrderTask_Options', exact: 'OrderTask_Exact', fuzzy: 'OrderTask_Fuzzy' },
  selects: orderTaskFragment,
  store: 'orderTasks',
  // The order's condition is called `orderId` in this query, unlike the snake-case names around
  // it.
  variables: ({ order_id, name }: { order_id?: EntityId; name?: string }) => ({
    exact: given({ orderId: order_id }),
    fuzzy: given({ task_name: name }),
  }),
})

interface ProjectWorkItemParams {
  projectId: EntityId
  search?: string
  loadExtraOptionsArgs?: ListOptions
}

export const getProjectWorkItems = listRead({
  operation: 'getProjectWorkItems',
  field: 'ProjectWorkItems',
  declares: {
    exact: 'ProjectWorkItem_Exact',
    options: 'ProjectWorkItem_Options',
    fuzzy: 'ProjectWorkItem_Fuzzy',
  },
  selects: projectWorkItemFragment,
  store: 'projectWorkItems',
  // The search part comes from `codeLabelSearchParams`. `exact` then replaces any it brought,
  // while the options are merged with the caller's last, so a `limit: 5` from the caller wins over
  // one from the search.
  variables({ projectId, search, loadExtraOptionsArgs }: ProjectWorkItemParams) {
    const params = codeLabelSearchParams({ search })
    return {
      ...params,
      exact: { is_active: true, project_id: projectId },
      options: { ...params.options, ...loadExtraOptionsArgs },
    }
  },
  // Callers get the work item's id in place of the row's own, so they must not take `id` for that
  // of the link between project and item. A row without a `work_item` would throw here.
  transform: (rows) => rows.map((row) => ({ ...row, id: row.work_item.id })),
})

interface JournalListParams {
  module: string
  identifier?: EntityId
  limit?: number
  range?: { from?: string; to?: string }
}

/**
 * Serves as both `variables` and `key`, so a change here also moves the place where pages are
 * kept. `range` is left out altogether when there is none, and otherwise bounds `date_added`.
 */
const journalVariables = ({ module, identifier, limit, range }: JournalListParams): ListQueryParams => ({
  exact: { module, ...given({ identifier }) },
  options: { limit },
  ...(range && { range: { date_added: range } }),
})

/** The page lies under the variables that were sent. */
export const getJournalList = listRead({
  operation: 'getJournalList',
  field: 'JournalEntries',
  alias: 'Journals',
  declares: { exact: 'JournalEntry_Exact', range: 'JournalEntry_Range', options: 'JournalEntry_Options' },
  selects: journalFragment,
  hasRawVariables: true,
  store: 'orderJournals',
  variables: journalVariables,
  key: journalVariables,
})

export const getMaterialList = listRead({
  operation: 'getMaterialList',
  field: 'Materials',
  declares: { options: 'Material_Options', exact: 'Material_Exact', fuzzy: 'Material_Fuzzy' },
  selects: materialFragment,
  store: 'materials',
  // Without a page or limit, sorted by name. `getSupplierList` works the same way.
  variables: ({ name }: { name?: string }) => ({
    fuzzy: given({ name }),
    options: { order_by: ascending('name') },
  }),
})

export const getSupplierList = listRead({
  operation: 'getSupplierList',
  field: 'Suppliers',
  declares: { options: 'Supplier_Options', fuzzy: 'Supplier_Fuzzy' },
  selects: supplierFragment,
  store: 'suppliers',
  variables: ({ name }: { name?: string }) => ({
    fuzzy: given({ name }),
    options: { order_by: ascending('name') },
  }),
})

export const getMaterialTransaction = recordRead({
  alias: 'MaterialTransactions',
  fragment: materialTransactionFragment,
  store: 'materialTransactions',
})

/** By whatever fields the caller names. */
export const getMaterialTransactionList = listRead({
  operation: 'getMaterialTransactionList',
  field: 'MaterialTransactions',
  declares: { options: 'MaterialTransaction_Options', exact: 'MaterialTransaction_Exact' },
  selects: materialTransactionFragment,
  store: 'materialTransactions',
  // The filter passes through unchanged, so its keys must be the query's own field names, such as
  // `order_task_id`. An empty one becomes undefined, so that no empty condition is sent.
  variables: (filter: Record<string, unknown>) => ({
    exact: Object.keys(filter).length > 0 ? filter : undefined,
  }),
})
