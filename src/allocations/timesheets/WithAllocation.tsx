import type { ReactElement } from 'react'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { useAllocation } from '../operations/useAllocation'

interface WithAllocationProps {
  id: string
  children: (allocation: LegacyAllocation) => ReactElement
}

/** The form of a timesheet needs its shift first. */
export function WithAllocation({ id, children }: WithAllocationProps) {
  const [allocation, reload] = useAllocation(id)
  if (allocation) return children(allocation)
  return (
    <Screen title="timesheet.addTimesheet">
      <Screen.Content isLoading={allocation === undefined}>
        {allocation === null && <FailedList onRetry={reload} />}
      </Screen.Content>
    </Screen>
  )
}
