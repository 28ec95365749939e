import { AllocationCardList } from '#/components/classic/cards/AllocationCardList'
import { queryApiPageSize } from '#/data/queryapi/fetching/ListQueryParams'
import { getAssetAllocationList } from '#/data/queryapi/reads/allocations'
import { RecordTab } from '../RecordTab'

/** Who works with the asset, and where. */
export const AssetAllocationsTab = ({ assetId }: { assetId: string }) => (
  <RecordTab params={{ assetId }} read={getAssetAllocationList}>
    {(allocations, isLoading) => (
      <AllocationCardList
        allocations={allocations}
        isLoading={isLoading}
        icon="allocation"
        limit={queryApiPageSize}
        show={{ userRow: true, orderRows: true }}
      />
    )}
  </RecordTab>
)
