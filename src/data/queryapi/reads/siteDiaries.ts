import type { FetchOptions } from '../../clients/ApiClient'
import type { EntityId } from '../stores/entityTypes'
import { askRows } from '../askRows'
import { allRowsLimit, type ListOptions } from '../fetching/ListQueryParams'
import { fragment, number, text, type Fragment, type RowOf } from '../fragment'
import {
  orderFragment,
  orderFragmentWithoutAllocationCount,
  orderTaskWorkItemFragment,
  siteDiaryList,
  siteDiaryWeather,
  submittedSiteDiary,
  supervisorAllocationFragment,
  type Order,
  type SubmittedSiteDiary,
  type SupervisorAllocation,
} from '../records'
import { maybeText } from '../records/parts'
import { taken } from '../offline/outcome'
import { listRead } from './read'

const askForAllocations = (order_id: EntityId, date: string, options?: FetchOptions) =>
  askRows(
    {
      operation: 'getOrderAllocations',
      field: 'SupervisorAllocations',
      declares: { exact: 'SupervisorAllocation_Exact', options: 'Allocation_Options' },
      selects: supervisorAllocationFragment,
    },
    { exact: { date, order_id }, options: { limit: allRowsLimit } },
    options,
  )

/** Who is allocated to an order on a day, "YYYY-MM-DD"; null when it can't be had. */
export const getOrderAllocations = async (params: {
  orderId: EntityId
  date: string
}): Promise<SupervisorAllocation[] | null> => (await askForAllocations(params.orderId, params.date)).body

/** The same for whoever compares before they write; fails when it can't be told. */
export const getOrderAllocationsAnew = async (
  orderId: EntityId,
  date: string,
): Promise<SupervisorAllocation[]> => taken(await askForAllocations(orderId, date, { isQuiet: true }))

/** Also those that were changed since somebody has signed them, or that nobody has signed yet. */
const inProgress = { include_in_progress: true }

const askForOne = <Row>(operation: string, selects: Fragment<Row>, id: number, options?: FetchOptions) =>
  askRows(
    { operation, field: 'SiteDiaries', declares: { id: 'Int!', exact: 'SiteDiary_Exact' }, selects },
    { id, exact: inProgress },
    options,
  )

/** Undefined when there is none any more, null when it can't be told: its page says so. */
export async function getSiteDiaryData(id: number): Promise<SubmittedSiteDiary | null | undefined> {
  const { body: diaries } = await askForOne('getSiteDiaryData', submittedSiteDiary, id, { isQuiet: true })
  return diaries && diaries[0]
}

/** The same as the server has it now; fails when it can't be told. */
export const readSiteDiaryAnew = async (id: number): Promise<SubmittedSiteDiary | undefined> =>
  taken(await askForOne('getSiteDiaryData', submittedSiteDiary, id, { isQuiet: true }))[0]

export const getSiteDiaryWeather = async (
  id: number,
): Promise<RowOf<typeof siteDiaryWeather>['weatherData']> =>
  (await askForOne('getSiteDiaryWeather', siteDiaryWeather, id)).body?.[0]?.weatherData ?? []

const diaryOfDay = fragment('siteDiaryOfDay', 'SiteDiary', {
  id: number,
  order: { id: number },
  submitted_at: maybeText,
})

/** The diary of an order and day that somebody has signed or begun, if anybody has. Fails when it can't be told. */
export async function findSiteDiary(
  orderId: number,
  date: string,
): Promise<RowOf<typeof diaryOfDay> | undefined> {
  const question = {
    operation: 'findSiteDiary',
    field: 'SiteDiaries',
    declares: { range: 'SiteDiary_Range', exact: 'SiteDiary_Exact', options: 'SiteDiary_Options' },
    selects: diaryOfDay,
  }
  const range = { site_diary_date: { from: date, to: date } }
  const variables = { range, exact: inProgress, options: { limit: allRowsLimit } }
  const diaries = taken(await askRows(question, variables, { isQuiet: true }))
  return diaries.find(({ order }) => order.id === orderId)
}

const diaryDate = fragment('siteDiaryDate', 'SiteDiary', {
  id: number,
  site_diary_date: text,
  client_signature: maybeText,
})

/** The day of every diary that there is; none when they can't be had. */
export async function getSiteDiaryDateList(includeInProgress: boolean): Promise<RowOf<typeof diaryDate>[]> {
  const question = {
    operation: 'getSiteDiaryDateList',
    field: 'SiteDiaries',
    declares: { exact: 'SiteDiary_Exact', options: 'SiteDiary_Options' },
    selects: diaryDate,
  }
  const exact = { include_in_progress: includeInProgress }
  return (await askRows(question, { exact, options: { limit: allRowsLimit } })).body ?? []
}

/** Those of one day, "YYYY-MM-DD". */
export const getSiteDiaryList = listRead({
  operation: 'getSiteDiaryList',
  field: 'SiteDiaries',
  declares: { exact: 'SiteDiary_Exact', range: 'SiteDiary_Range', options: 'SiteDiary_Options' },
  selects: siteDiaryList,
  store: 'siteDiaries',
  variables: ({ date, includeInProgress }: { date: string; includeInProgress: boolean }) => ({
    range: { site_diary_date: { from: date, to: date } },
    exact: includeInProgress ? { include_in_progress: true } : undefined,
    options: { limit: allRowsLimit },
  }),
})

interface SupervisorOrderParams {
  /** "YYYY-MM-DD" */
  allocationsOnDate: string
  search?: string
}

const supervisedOrders = (operation: string, selects: Fragment<unknown>) =>
  listRead({
    operation,
    field: 'SupervisorOrders',
    declares: { exact: 'SupervisorOrder_Exact', fuzzy: 'SupervisorOrder_Fuzzy', options: 'Order_Options' },
    selects,
    store: 'orders',
    hasNoOfflineList: true,
    key: (params: SupervisorOrderParams) => ({ ...params, operation }),
    variables: ({ allocationsOnDate, search }: SupervisorOrderParams) => ({
      exact: {
        has_allocations_on_date: allocationsOnDate,
        status: ['confirmed', 'in_progress', 'completed'],
      },
      options: {
        limit: allRowsLimit,
        ...(search && { matches_any: [['project_name', 'client_name', 'description', 'id']] }),
      },
      ...(search && {
        fuzzy: {
          project_name: search,
          client_name: search,
          description: search,
          id: /^\d+$/.test(search) ? Number(search) : null,
        },
      }),
    }),
  })
const counted = supervisedOrders('getSupervisorOrderList', orderFragment)
const uncounted = supervisedOrders(
  'getSupervisorOrderListWithoutAllocationCount',
  orderFragmentWithoutAllocationCount,
)

/** The orders that the user supervises and on which somebody works that day. Counting the people takes the server long. */
export const getSupervisorOrderList = (
  params: SupervisorOrderParams,
  hasCounts: boolean,
): Promise<Order[] | null> => (hasCounts ? counted : uncounted)(params)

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
