import type { RouteProps } from '#/state/navigation/matchRoute'
import { useWorkerNames } from '#/timesheets/legacy/crew/useWorkerNames'
import { TimesheetForm } from '#/timesheets/legacy/form/TimesheetForm'
import type { SubmittedTimesheet } from '#/timesheets/legacy/form/timesheetValues'
import { shiftTimesheet } from '../timesheets/shiftTimesheet'
import { WithAllocation } from '../timesheets/WithAllocation'
import { readCrewValues, type CrewValue } from './crewValues'
import { shiftCrewTimesheets } from './CrewTimesheetCache'

const path = '/allocation/crewtimesheet/:allocationId/:crewUserAndAllocationIds?'

/** One timesheet for several of a shift's crew. It waits among the others until all are sent. */
export function AllocationCrewTimesheet({ match }: RouteProps<typeof path>) {
  const { allocationId, crewUserAndAllocationIds } = match.params
  const crew = readCrewValues(crewUserAndAllocationIds)
  const workers = useWorkerNames(crew.map(({ userId }) => userId))
  return (
    <WithAllocation id={allocationId}>
      {(allocation) => (
        <TimesheetForm
          orderId={allocation.order.id}
          userIds={crew.map(({ userId }) => userId)}
          workers={workers}
          begin={() => shiftTimesheet(allocation)}
          submit={(timesheet) => keep(timesheet, crew)}
          analytics={['Timesheet', 'New Team Timesheet']}
        />
      )}
    </WithAllocation>
  )
}

async function keep(timesheet: SubmittedTimesheet, crew: readonly CrewValue[]) {
  const toTimesheet = ({ userId, allocationId }: CrewValue) => ({
    ...timesheet,
    allocation: { id: allocationId },
    user: { id: userId },
  })
  await shiftCrewTimesheets.add(crew.map(toTimesheet))
  return { success: true }
}
