import { useState } from 'react'
import { AllocationActionButtons } from '#/allocations/operations/AllocationActionButtons'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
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

export function CrewAllocationsTab({ userId, showPast, onSortChange }: CrewAllocationsTabProps) {
  const [changes, setChanges] = useState(0)
  const reload = () => {
    PagedStore.allocations.flushCache()
    setChanges(changes + 1)
  }
  return (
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
      <RecordTab key={changes} params={{ userId, showPast }} read={getWorkerAllocationList}>
        {(allocations, isLoading) => (
          <AllocationCardList
            allocations={allocations}
            isLoading={isLoading}
            icon="allocation"
            limit={queryApiPageSize}
            show={{ orderRows: true, assetRow: true }}
            allocationActions={(allocation) => (
              <AllocationActionButtons allocation={allocation} isCrewAllocation onAllocationChange={reload} />
            )}
            onAllocationClick={(id) => () => RouteStore.push('/crewAllocation/:id', { id })}
          />
        )}
      </RecordTab>
    </>
  )
}
