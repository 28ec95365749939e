import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { TimesheetForm } from '../form/TimesheetForm'
import { newTimesheet } from '../form/timesheetValues'
import { useWorkerNames } from './useWorkerNames'
import { writeForCrew } from './writeForCrew'

const path = '/timesheets/supervisor/crew/add/:userIds?'

/** One timesheet for each of the chosen workers, with the same day in all of them. */
export function NewCrewTimesheet({ match }: RouteProps<typeof path>) {
  const userIds = (match.params.userIds ?? '').split(',').filter(Boolean)
  return (
    <TimesheetForm
      userIds={userIds}
      workers={useWorkerNames(userIds)}
      begin={newTimesheet}
      submit={(timesheet, draft) => writeForCrew(timesheet, draft, userIds)}
      analytics={['Crew Timesheet', 'New']}
      // Not to the choice of the workers.
      onClose={RouteStore.popModal}
    />
  )
}
