/*
 * Lists a worker's allocations under a switch between coming and past days, with buttons to act on
 * each. The sort is owned by the parent, which gets each choice through onSortChange. After an
 * action on an allocation the cache is flushed and the list mounted anew.
 */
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

/** The days from today on, or those before it, the latest first. */
export type AllocationSort = 'showFuture' | 'showPast'

interface CrewAllocationsTabProps {
  userId: string
  sort: AllocationSort
  onSortChange: (sort: AllocationSort) => void
}

export function CrewAllocationsTab({ userId, sort, onSortChange }: CrewAllocationsTabProps) {
  // Serves as the key of RecordTab. An action leaves the params as they were, so going from 0 to 1
  // here is what makes React drop the old list and mount a fresh one.
  const [changes, setChanges] = useState(0)
  const reload = () => {
    // Flushed before the new list mounts, so that it does not start from allocations cached before
    // the change.
    PagedStore.allocations.flushCache()
    setChanges(changes + 1)
  }
  // The sort goes into the params as a boolean, so switching it begins another list without
  // touching the key.
  return (
    <>
      <TabBar<AllocationSort>
        tabs={[
          { value: 'showFuture', label: t('ShowFuture') },
          { value: 'showPast', label: t('ShowPast') },
        ]}
        selected={sort}
        fullWidth
        onChange={onSortChange}
      />
      <RecordTab
        key={changes}
        params={{ userId, showPast: sort === 'showPast' }}
        read={getWorkerAllocationList}
      >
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
