import type { EntityId } from '../stores/entityTypes'
import { personalClient } from '../../clients/GraphQLBatchClient'
import { allRowsLimit, type ListOptions } from '../fetching/ListQueryParams'
import { graphqlString, type Fragment } from '../fragment'
import {
  orderTaskWorkItemFragment,
  submittedSiteDiary,
  supervisorAllocationFragment,
  type SubmittedSiteDiary,
  type SupervisorAllocation,
} from '../records'
import { rowsOf } from '../rowsOf'
import { listRead } from './read'

/** Nothing of it is kept: the diary that is open holds it. */
async function ask<Row>(
  root: string,
  [declared, passed]: readonly [declared: string, passed: string],
  selects: Fragment<Row>,
  variables: Record<string, unknown>,
  operation: string,
): Promise<Row[] | null> {
  const query = graphqlString`query ${operation}(${declared}) { ${root}(${passed}) { ...${selects.name} } } ${selects}`
  const answer = await personalClient.query<Record<string, unknown>>({ query, variables })
  return answer.success ? rowsOf<Row>(answer.body[root], selects) : null
}

/** Who is allocated to an order on a day, "YYYY-MM-DD"; none when it can't be had. */
export const getOrderAllocations = async (params: {
  orderId: EntityId
  date: string
}): Promise<SupervisorAllocation[]> =>
  (await ask(
    'SupervisorAllocations',
    ['$exact: SupervisorAllocation_Exact, $options: Allocation_Options', 'exact: $exact, options: $options'],
    supervisorAllocationFragment,
    { exact: { date: params.date, order_id: params.orderId }, options: { limit: allRowsLimit } },
    'getOrderAllocations',
  )) ?? []

export const getSiteDiaryData = async (id: number): Promise<SubmittedSiteDiary | null> =>
  (await ask('SiteDiaries', ['$id: Int!', 'id: $id'], submittedSiteDiary, { id }, 'getSiteDiaryData'))?.[0] ??
  null

interface ShiftWorkItems {
  orderTaskShift: EntityId | null
  search: string
  loadExtraOptionsArgs: ListOptions
}

/** The codes that may be booked against one shift of an order. */
export const getShiftWorkItems = listRead({
  operation: 'getOrderTaskWorkItems',
  field: 'OrderTaskWorkItems',
  declares: {
    exact: 'OrderTaskWorkItem_Exact',
    options: 'OrderTaskWorkItem_Options',
    fuzzy: 'OrderTaskWorkItem_Fuzzy',
  },
  selects: orderTaskWorkItemFragment,
  store: 'orderTaskWorkItems',
  variables: ({ orderTaskShift, search, loadExtraOptionsArgs }: ShiftWorkItems) => ({
    fuzzy: { code: search, label: search },
    exact: { order_task_shift: orderTaskShift },
    options: { order_by: null, matches_any: [['code', 'label']], ...loadExtraOptionsArgs },
  }),
  transform: (rows) => rows.map((row) => ({ ...row, id: row.work_item.id })),
})
