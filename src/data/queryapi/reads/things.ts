/*
 * Reads activities, allowances, assets, asset documents, documents and tags from the query API.
 * Nearly all of it is declarative: a list read names its field, the filter types it declares, its
 * fragment and its store, and its `variables` function turns the caller's params into filters and
 * order. Only the activity lookup has steps of its own, since it joins two of these lists into
 * one.
 */
import type { EntityId } from '../stores/entityTypes'
import { OfflineStore } from '#/offline/OfflineStore'
import {
  ascending,
  given,
  pageOf,
  queryApiPageSize,
  searchIn,
  type SearchParams,
} from '../fetching/ListQueryParams'
import {
  activityFragment,
  allowanceFragment,
  assetDocumentFragment,
  assetFragment,
  documentFragment,
  projectActivityFragment,
  tagFragment,
  type Activity,
} from '../records'
import { listRead, recordRead } from './read'

interface ActivityParams {
  name?: string
  projectId?: EntityId | null
}

export const getActivityList = listRead({
  operation: 'getActivityList',
  field: 'Activities',
  declares: { options: 'Activity_Options', exact: 'Activity_Exact', fuzzy: 'Activity_Fuzzy' },
  selects: activityFragment,
  store: 'activities',
  variables: ({ name }: ActivityParams) => ({
    fuzzy: given({ name }),
    options: { order_by: ascending('sort_order', 'name') },
  }),
})

export const getProjectActivityList = listRead({
  operation: 'getProjectActivityList',
  field: 'ProjectActivities',
  declares: {
    options: 'ProjectActivity_Options',
    exact: 'ProjectActivity_Exact',
    fuzzy: 'ProjectActivity_Fuzzy',
  },
  selects: projectActivityFragment,
  store: 'projectActivities',
  // The name is matched as `activity_name` here, and each row holds its activity under `activity`,
  // so `findActivities` has to unwrap the rows before it can join them with the plain list.
  variables: ({ name, projectId }: ActivityParams) => ({
    exact: given({ project_id: projectId }),
    fuzzy: given({ activity_name: name }),
    options: { order_by: ascending('sort_order', 'name') },
  }),
})

/** The project's own activities first, then all others; null when they can't be had. */
export async function findActivities({ name, projectId }: ActivityParams): Promise<Activity[] | null> {
  const all = await getActivityList({ name })
  // A null list is passed on as null, while an empty one goes on, so the project's own can still
  // be found. Without a project, or offline, the second list isn't asked for.
  if (!all || !projectId || OfflineStore.isOffline) return all
  // A failed project read counts as no own activities: the caller then gets the full list in its
  // usual order, not null.
  const own = ((await getProjectActivityList({ name, projectId })) ?? []).map(({ activity }) => activity)
  const known = new Set(own.map(({ id }) => id))
  // With own ids 7 and 3 and a full list of 3, 5, 7, 9 the result is 7, 3, 5, 9. Both parts keep
  // their order, and an own activity isn't repeated.
  return [...own, ...all.filter(({ id }) => !known.has(id))]
}

export const fetchLegacyActivities = async (params: ActivityParams = {}): Promise<Activity[]> =>
  (await findActivities(params)) ?? []

interface AllowanceParams {
  orderBySortOrder?: boolean
  search?: string
  limit?: number
}

export const getAllowanceList = listRead({
  operation: 'getAllowanceList',
  field: 'Allowances',
  declares: { options: 'Allowance_Options', exact: 'Allowance_Exact', fuzzy: 'Allowance_Fuzzy' },
  selects: allowanceFragment,
  store: 'allowances',
  // A limit of 0 counts as none given and becomes the page size. Name is always the last sort key,
  // so it settles ties when `sort_order` leads.
  variables: ({ orderBySortOrder, search, limit }: AllowanceParams) => ({
    options: {
      limit: limit || queryApiPageSize,
      order_by: ascending(...(orderBySortOrder ? ['sort_order'] : []), 'name'),
    },
    fuzzy: given({ name: search }),
  }),
})

export const getAsset = recordRead({ alias: 'Assets', fragment: assetFragment, store: 'assets' })

const assetFields = ['name', 'description', 'registration_number']

export const getAssetList = listRead({
  operation: 'getAssetList',
  field: 'Assets',
  declares: { options: 'Asset_Options', fuzzy: 'Asset_Fuzzy' },
  selects: assetFragment,
  store: 'assets',
  variables: (params: SearchParams) => searchIn(assetFields, params, ascending('name')),
})

/** What runs out first stands first. */
export const getAssetDocumentList = listRead({
  operation: 'getAssetDocumentList',
  field: 'AssetDocuments',
  declares: { options: 'AssetDocument_Options', exact: 'AssetDocument_Exact', fuzzy: 'AssetDocument_Fuzzy' },
  selects: assetDocumentFragment,
  store: 'assetDocuments',
  variables: ({ assetId, name }: { assetId: EntityId; name?: string }) => ({
    exact: { asset_id: assetId, is_disabled: false },
    fuzzy: given({ name }),
    options: { order_by: ascending('expiry_date') },
  }),
})

export const getDocumentList = listRead({
  operation: 'getDocumentList',
  field: 'Documents',
  declares: { exact: 'Document_Exact', options: 'Document_Options', fuzzy: 'Document_Fuzzy' },
  selects: documentFragment,
  store: 'documents',
  // `type` takes one type or several. What remains in `params` goes to `pageOf`, whose result is
  // spread last and so wins over the options before it.
  variables: ({ query, type, ...params }: SearchParams & { type?: string | readonly string[] }) => ({
    fuzzy: given({ name: query }),
    options: { order_by: ascending('name'), extra: true, ...pageOf(params) },
    exact: given({ type }),
  }),
})

export const getTags = listRead({
  operation: 'getTags',
  field: 'Tags',
  declares: { exact: 'Tag_Exact', fuzzy: 'Tag_Fuzzy' },
  selects: tagFragment,
  store: 'tags',
  variables: ({ childType, name }: { childType?: string; name?: string }) => ({
    exact: given({ type: childType }),
    fuzzy: given({ name }),
  }),
})
