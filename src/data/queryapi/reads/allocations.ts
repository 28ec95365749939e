/*
 * Defines the reads of allocations, singly and as lists by asset, worker, crew day, order and
 * week, with two slim lists of dates and one of form results. For a list, `variables` turns the
 * parameters into filters and `transform` reshapes the rows. Where the whole allocationFragment is
 * selected, transformAllocation puts the forms at the record. Lists that select less but share the
 * store of allocations are marked `isPartial`.
 */
import { DateTime } from 'luxon'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { isMe } from '#/state/isMe'
import type { EntityId } from '../stores/entityTypes'
import { allRowsLimit, ascending, descending, given, type ListQueryParams } from '../fetching/ListQueryParams'
import { fragment, type RowOf } from '../fragment'
import {
  allocationFragment,
  allocationMyTeamFragment,
  assetAllocationFragment,
  formResultFragment,
  type FormResult,
  type LegacyAllocation,
} from '../records'
import { listRead, recordRead } from './read'

/** The allocation screens read the forms at the record itself. */
export const transformAllocation = (allocation: LegacyAllocation): LegacyAllocation => ({
  ...allocation,
  forms: allocation.order_task?.forms ?? [],
})

/**
 * Shared by the next two reads, so that they differ in `isSteady` alone.
 */
const allocationRecord = {
  alias: 'Allocations',
  fragment: allocationFragment,
  store: 'allocations',
  transform: transformAllocation,
} as const
export const getAllocation = recordRead(allocationRecord)
/** For whom, where and with what: whoever asks for no more need not wait for a silent server. */
export const getAllocationSubjects = recordRead({ ...allocationRecord, isSteady: true })

/**
 * Selects another fragment and has a store of its own, apart from the records of getAllocation.
 * The forms are not lifted to the record here.
 */
export const getAllocationMyTeam = recordRead({
  alias: 'Allocations',
  fragment: allocationMyTeamFragment,
  store: 'allocationsMyTeam',
})

export const getAssetAllocationList = listRead({
  operation: 'getAssetAllocationList',
  field: 'AssetAllocations',
  declares: { options: 'Allocation_Options', exact: 'AssetAllocation_Exact' },
  selects: assetAllocationFragment,
  isPartial: true,
  store: 'allocations',
  hasNoOfflineList: true,
  variables: ({ assetId }: { assetId: EntityId }) => ({
    exact: { order_status: 'confirmed', asset_id: assetId },
    options: { order_by: descending('date') },
  }),
})

/** The device keeps the user's own allocations, not the crew's. */
const teamAllocationList = <Params extends object>(variables: (params: Params) => ListQueryParams) =>
  listRead({
    operation: 'getTeamAllocationList',
    field: 'TeamAllocations',
    declares: {
      options: 'Allocation_Options',
      exact: 'TeamAllocation_Exact',
      range: 'TeamAllocation_Range',
    },
    selects: allocationFragment,
    store: 'allocations',
    hasNoOfflineList: true,
    variables,
    transform: (rows) => rows.map(transformAllocation),
  })

/** The work of one worker from today on, or that of the days before with the latest first. */
export const getWorkerAllocationList = teamAllocationList(
  ({ userId, showPast }: { userId: EntityId; showPast: boolean }) => {
    // Taken when the variables are built, so the border moves with the day. On 10 March the past
    // ends with 9 March and the other list starts with 10 March. The end of the work decides: a
    // night shift that began yesterday and ends today is still current.
    const today = DateTime.now()
    return {
      exact: { user_id: userId, order_status: 'confirmed' },
      range: {
        end_datetime: showPast ? { to: today.minus({ days: 1 }).toISODate() } : { from: today.toISODate() },
      },
      options: { order_by: showPast ? descending('date') : ascending('date') },
    }
  },
)

/**
 * Only the date is required. The ids narrow the day further, and each may be null or left out.
 */
export interface CrewDayParams {
  date: string
  clientId?: EntityId | null
  projectId?: EntityId | null
  taskId?: EntityId | null
  userId?: EntityId | null
}

/** The work of the whole crew on one day. */
export const getCrewAllocationList = teamAllocationList((params: CrewDayParams) => ({
  exact: {
    order_status: 'confirmed',
    day: params.date,
    ...given({
      client_id: params.clientId,
      project_id: params.projectId,
      task_id: params.taskId,
      user_id: params.userId,
    }),
  },
}))

export const getOrderAllocationList = listRead({
  operation: 'getOrderAllocationList',
  field: 'OrderAllocations',
  declares: {
    options: 'Allocation_Options',
    exact: 'OrderAllocation_Exact',
    range: 'OrderAllocation_Range',
  },
  selects: allocationFragment,
  store: 'allocations',
  hasNoOfflineList: true,
  // Both ends of the range are the same date, and it is the start that counts: a shift begun the
  // evening before is not in the list. Unlike the lists of a worker, a crew or a week, this one
  // does not ask for confirmed orders only.
  variables: ({ orderId, date }: { orderId: EntityId; date: string }) => ({
    exact: { order_id: orderId },
    range: { start_datetime: { from: date, to: date } },
    options: { limit: allRowsLimit, order_by: ascending('date') },
  }),
  transform: (rows) => rows.map(transformAllocation),
})

/**
 * A longer week needs more calls: 230 allocations fill pages 0, 1 and 2.
 */
const pageOfWeek = 100

interface WeekParams {
  /** Both days count: "YYYY-MM-DD". */
  from: string
  to: string
  /**
   * Counted from 0, which is also the default.
   */
  page?: number
}

/** A week's work on confirmed orders, in the order of its days. */
export const getAllocationList = listRead({
  operation: 'getAllocationList',
  field: 'Allocations',
  declares: { options: 'Allocation_Options', exact: 'Allocation_Exact', range: 'Allocation_Range' },
  selects: allocationFragment,
  store: 'allocations',
  // A shift belongs to the week in which it starts, even if it ends after `to`.
  variables: ({ from, to, page = 0 }: WeekParams) => ({
    exact: { order_status: 'confirmed' },
    range: { start_datetime: { from, to } },
    options: { limit: pageOfWeek, order_by: ascending('date'), page },
  }),
  transform: (rows) => rows.map(transformAllocation),
})

/** The status of every allocation from last year to the next. */
export const getAllocations = listRead({
  operation: 'getAllocations',
  field: 'Allocations',
  declares: { options: 'Allocation_Options!', range: 'Allocation_Range!' },
  selects: 'id status: allocation_status { name } date',
  isPartial: true,
  isQuiet: true,
  store: 'allocations',
  variables: () => {
    // In 2026 the range runs from 2025-01-01 to 2027-12-31.
    const thisYear = DateTime.now().startOf('year')
    const from = thisYear.minus({ years: 1 }).toISODate()
    const to = thisYear.endOf('year').plus({ years: 1 }).toISODate()
    return { range: { end_datetime: { from, to } }, options: { limit: allRowsLimit } }
  },
  // Holds no dates, so the key stays the same when the range moves on with the year.
  key: () => ({ indicators: true }),
})

/** Every day on which the user has work from today on. */
export const getFutureAllocationList = listRead({
  operation: 'getFutureAllocationList',
  field: 'Allocations',
  declares: { range: 'Allocation_Range', options: 'Allocation_Options' },
  selects: 'id date',
  isPartial: true,
  store: 'allocations',
  // There is no upper end, and work that began yesterday but ends today is included.
  variables: () => ({
    range: { end_datetime: { from: DateTime.now().toISODate() } },
    options: { limit: allRowsLimit },
  }),
  // Constant although `from` changes daily, and different from the key of getAllocations, which
  // has the same store.
  key: () => ({ future_allocation_dates: true }),
})

/**
 * The user's own results are at the allocation and those of the others at each member of
 * `my_team`; formResultsIn joins the two.
 */
const allocationFormResultsFragment = fragment('allocationFormResultsFragment', 'Allocation', {
  my_form_results: [formResultFragment],
  my_team: [{ my_form_results: [formResultFragment] }],
})
type FormResultsOfAllocation = RowOf<typeof allocationFormResultsFragment>

interface AllocationFormResults {
  allocationId: EntityId
  /**
   * Left out, it gives drafts and submitted results alike; true gives the drafts only, false the
   * submitted ones only.
   */
  inProgress?: boolean
}

/** The server answers with the allocation, the device with its stored form results. */
function formResultsIn(
  rows: (FormResultsOfAllocation | FormResult)[],
  { allocationId }: AllocationFormResults,
): FormResult[] {
  const [allocation] = rows
  // `my_team` in the first row tells the server's answer from stored form results, so it must stay
  // in the fragment. An empty list goes on to the filter below and stays empty.
  if (allocation && 'my_team' in allocation)
    return [allocation, ...allocation.my_team].flatMap((worker) => worker.my_form_results)
  // The device may hold results of other allocations too. Ids are compared as texts, so 12 and
  // "12" match.
  return (rows as FormResult[]).filter(
    ({ order_resource_date_id }) => String(order_resource_date_id) === String(allocationId),
  )
}

/** What the user may see of the forms that were filled in for an allocation by its crew. */
export const getAllocationFormResultList = listRead({
  operation: 'getAllocationFormResultList',
  field: 'Allocations',
  declares: { exact: 'Allocation_Exact' },
  selects: allocationFormResultsFragment,
  store: 'formResults',
  // `inProgress` is not sent: `transform` picks by it.
  variables: ({ allocationId }: AllocationFormResults) => ({ exact: { id: allocationId } }),
  transform(rows, params) {
    const all = formResultsIn(rows, params)
    const isShared = FeatureFlags.formsEnableCollaboration.isEnabled()
    // The user's own results are visible in any case, those of others only while collaboration is
    // on and the form can be shared.
    const visible = all.filter(({ created_by, form }) => isMe(created_by) || (isShared && form.is_shareable))
    // Compared with undefined, because false is a choice of its own.
    if (params.inProgress === undefined) return visible
    if (params.inProgress) return visible.filter((result) => result.in_progress)
    // Without collaboration the submitted results of the whole crew are listed, while drafts stay
    // limited to the user's own. Take three submitted results, one by the user and two by others,
    // of which one is shareable: with collaboration two are listed, without it all three.
    return (isShared ? visible : all).filter((result) => !result.in_progress)
  },
})
