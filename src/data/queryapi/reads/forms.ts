/*
 * Declares the reads for forms and for the results filled in on them. Results are reached by three
 * ways, the general one, by asset and by team member, which share one fragment and the
 * `formResults` store. Filters by day run through `createdWithin`, which turns the bounds into
 * moments with an offset and stretches a bare last day to its end.
 */
import { DateTime } from 'luxon'
import type { EntityId } from '../stores/entityTypes'
import { makeFormattedDate } from '#/util/dates'
import {
  ascending,
  descending,
  given,
  queryApiPageSize,
  type ListQueryParams,
} from '../fetching/ListQueryParams'
import { formFragment, formResultFragment } from '../records'
import { listRead, recordRead } from './read'
import { withModifiedTime, type DateBounds } from './withModifiedTime'

export const getForm = recordRead({
  alias: 'Forms',
  fragment: formFragment,
  store: 'forms',
  isSteady: true,
})

/**
 * The three reads made here differ in their alias alone, so a result has the same fields whichever
 * way it was reached. Unlike the lists below, they have no `withModifiedTime`.
 */
const formResultRead = (alias: string) =>
  recordRead({ alias, fragment: formResultFragment, store: 'formResults' })

export const getFormResult = formResultRead('FormResults')
/** Those of an asset's forms, and of a team member's. */
export const getAssetFormResult = formResultRead('AssetFormResults')
export const getTeamFormResult = formResultRead('TeamFormResults')

export const getFormList = listRead({
  operation: 'getFormList',
  field: 'Forms',
  declares: { options: 'Form_Options', fuzzy: 'Form_Fuzzy' },
  selects: formFragment,
  store: 'forms',
  // `sort_order` decides first, and the title settles ties. A call without parameters asks for
  // page 0.
  variables: ({ title, page }: { title?: string; page?: number }) => ({
    fuzzy: given({ title }),
    options: {
      order_by: ascending('sort_order', 'title'),
      extra: true,
      page: page || 0,
      limit: queryApiPageSize,
    },
  }),
})

/** The forms of the drafts on the device. */
export const getSavedFormList = listRead({
  operation: 'getSavedFormList',
  field: 'Forms',
  declares: { exact: 'Form_Exact' },
  selects: formFragment,
  store: 'forms',
  // The ids bypass `given`, so even an empty array stays in the variables as a condition. No order
  // or limit is set.
  variables: ({ ids }: { ids: readonly EntityId[] }) => ({ exact: { id: ids } }),
})

export interface FormResultListParams {
  order_id?: EntityId
  created_by_id?: EntityId
  /**
   * Sent as `order_resource_date_id`.
   */
  allocation_id?: EntityId
  form_id?: EntityId
  order_task_date?: { order_task_id: string; order_task_date: string }
  inProgress?: boolean
  form_title?: string
  dateRange?: DateBounds
  page?: number
  limit?: number
  extra?: boolean
}

/** The moment with its offset, as the server expects it. */
const moment = (date: string | null | undefined) =>
  date ? makeFormattedDate(date, 'timeZone').as('apiPost') : undefined

/** A day counts to its end. */
const end = (date: string | null | undefined) =>
  date?.includes('T') === false ? moment(DateTime.fromISO(date).endOf('day').toISO()) : moment(date)

/**
 * A null bound leaves its side open. As the last day, a bare 3 May has no `T`, so `end` moves it
 * to 23:59:59.999 before it is formatted; a bound with a time in it is kept as it is.
 */
const createdWithin = (days: DateBounds | undefined) =>
  days && { created_time: { from: moment(days[0]), to: end(days[1]) } }

export const getFormResultList = listRead({
  operation: 'getFormResultList',
  field: 'FormResults',
  declares: {
    options: 'FormResult_Options',
    exact: 'FormResult_Exact',
    fuzzy: 'FormResult_Fuzzy',
    range: 'FormResult_Range',
  },
  selects: formResultFragment,
  store: 'formResults',
  // `in_progress` stands beside `given`, not inside it: false is a condition of its own here,
  // different from undefined. `||` makes a limit of 0 count as none, which gives the usual page
  // size.
  variables: (params: FormResultListParams): ListQueryParams => ({
    exact: {
      ...given({
        order_id: params.order_id,
        created_by_id: params.created_by_id,
        order_resource_date_id: params.allocation_id,
        form_id: params.form_id,
        order_task_date: params.order_task_date,
      }),
      in_progress: params.inProgress,
    },
    fuzzy: given({ form_title: params.form_title }),
    range: createdWithin(params.dateRange),
    options: {
      order_by: descending('created_time'),
      page: params.page || 0,
      limit: params.limit || queryApiPageSize,
      extra: params.extra,
    },
  }),
  transform: (rows) => rows.map(withModifiedTime),
})

export interface RecordFormResultParams {
  formId?: EntityId | null
  dateRange?: DateBounds
}

/** The device holds the user's own results, not those of an asset or of somebody else. */
const recordFormResults = <Params extends RecordFormResultParams>(
  kind: 'Asset' | 'Team',
  whose: (params: Params) => Record<string, EntityId>,
) =>
  listRead({
    operation: `get${kind}FormResultsList`,
    field: `${kind}FormResults`,
    declares: {
      options: 'FormResult_Options',
      exact: `${kind}FormResult_Exact`,
      range: `${kind}FormResult_Range`,
    },
    selects: formResultFragment,
    store: 'formResults',
    hasNoOfflineList: true,
    // `whose` adds the condition that names the asset or the person, whatever else is filtered.
    // Without a page or limit, the order by id puts the highest first.
    variables: (params: Params) => ({
      exact: { ...whose(params), ...given({ form_id: params.formId }) },
      range: createdWithin(params.dateRange),
      options: { order_by: descending('id') },
    }),
    transform: (rows) => rows.map(withModifiedTime),
  })

/**
 * The type of the callback's parameter settles `Params`, so a call without `assetId` doesn't
 * compile.
 */
export const getAssetFormResultsList = recordFormResults(
  'Asset',
  ({ assetId }: RecordFormResultParams & { assetId: EntityId }) => ({ asset_id: assetId }),
)

/**
 * A team member's results are matched by who created them.
 */
export const getTeamFormResultsList = recordFormResults(
  'Team',
  ({ userId }: RecordFormResultParams & { userId: EntityId }) => ({ created_by_id: userId }),
)
