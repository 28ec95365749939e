import { AllocationCardList } from '#/components/classic/cards/AllocationCardList'
import { TabBar } from '#/components/classic/TabBar'
import { queryApiPageSize } from '#/data/queryapi/fetching/ListQueryParams'
import { getWorkerAllocationList } from '#/data/queryapi/reads/allocations'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { RecordTab } from '../RecordTab'

interface CrewAllocationsTabProps {
  userId: string
  /** The days before today, the latest first. */
  showPast: boolean
  onSortChange: (showPast: boolean) => void
}

export const CrewAllocationsTab = ({ userId, showPast, onSortChange }: CrewAllocationsTabProps) => (
  <>
    <TabBar
      tabs={[
        { value: 'showFuture', label: t('ShowFuture') },
        { value: 'showPast', label: t('ShowPast') },
      ]}
      selected={showPast ? 'showPast' : 'showFuture'}
      fullWidth
      onChange={(value) => onSortChange(value === 'showPast')}
    />
    <RecordTab params={{ userId, showPast }} read={getWorkerAllocationList}>
      {(allocations, isLoading) => (
        <AllocationCardList
          allocations={allocations}
          isLoading={isLoading}
          icon="allocation"
          limit={queryApiPageSize}
          show={{ orderRows: true, assetRow: true }}
          onAllocationClick={(id) => () => RouteStore.push('/crewAllocation/:id', { id })}
        />
      )}
    </RecordTab>
  </>
)
