/*
 * Defines the reads around an allocation: that of a supervised worker, the assets used with it and
 * the documents of a project. Both asset reads come from one factory, whose transform unpacks the
 * assets from the allocation, keeps those of one day and gives each an id.
 */
import { isoDatePart } from '#/util/dates'
import { descending } from '../fetching/ListQueryParams'
import type { RowOf } from '../fragment'
import {
  allocationAssetsFragment,
  allocationFragment,
  projectDocumentFragment,
  type AllocationAsset,
} from '../records'
import type { EntityId } from '../stores/entityTypes'
import { transformAllocation } from './allocations'
import { listRead, recordRead } from './read'

/** An allocation of somebody whom the user supervises. */
export const getTeamAllocation = recordRead({
  alias: 'TeamAllocations',
  fragment: allocationFragment,
  store: 'allocations',
  transform: transformAllocation,
})

interface AssetParams {
  allocation_id: EntityId
  /** The assets of other days don't count. */
  date: string
}

/**
 * The two reads differ only in the field and in the names built from `type`: "TeamAllocation"
 * makes getTeamAllocationAssetList and TeamAllocation_Exact.
 */
const assetList = (field: 'Allocations' | 'TeamAllocations', type: string) =>
  listRead({
    operation: `get${type}AssetList`,
    field,
    declares: { exact: `${type}_Exact` },
    selects: allocationAssetsFragment,
    store: 'allocationAssets',
    hasNoOfflineList: true,
    // The date is not sent: `transform` applies it to what comes back.
    variables: ({ allocation_id }: AssetParams) => ({ exact: { id: allocation_id } }),
    transform(rows, { date }) {
      // Asked by id, so only the first row counts; without one the list is empty.
      const [allocation] = rows as unknown as RowOf<typeof allocationAssetsFragment>[]
      return (allocation?.all_assets ?? [])
        .filter((used) => isoDatePart(used.allocation.date) === isoDatePart(date))
        .map((used): AllocationAsset => {
          const { asset, allocation: its } = used
          // Allocation 7, user 3 and asset 12 give "7.3.12", and without a user "7..12". So the
          // same asset used in two allocations makes two records.
          return { ...used, id: [its.id, its.user?.id, asset.id].join('.') }
        })
    },
  })

export const getAllocationAssetList = assetList('Allocations', 'Allocation')
export const getTeamAllocationAssetList = assetList('TeamAllocations', 'TeamAllocation')

export const getProjectDocuments = listRead({
  operation: 'getProjectDocuments',
  field: 'ProjectDocuments',
  declares: { options: 'ProjectDocument_Options', exact: 'ProjectDocument_Exact' },
  selects: projectDocumentFragment,
  store: 'projectDocuments',
  hasNoOfflineList: true,
  variables: ({ projectId }: { projectId: EntityId }) => ({
    exact: { project_id: projectId, type: ['bim360'] },
    options: { order_by: descending('id') },
  }),
})
