import type { WorkerRoleFragment } from '#/data/dashboard/documents'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { openStep } from '../creation/openStep'
import { TimesheetNotFound } from '../pages/TimesheetNotFound'
import { WorkerRolePicker } from '../pickers/WorkerRolePicker'
import { setTimesheetWorkerRole } from '../record/edits'
import { useInProgressTimesheet } from '../useInProgressTimesheet'

/** What the worker of a new timesheet worked as. */
export function NewTimesheetRole({ match }: RouteProps<'/timesheet/new/role/:id'>) {
  const { id } = match.params
  const { data: timesheet } = useInProgressTimesheet(id)
  if (!timesheet) return <TimesheetNotFound />
  const choose = (role: WorkerRoleFragment) => {
    setTimesheetWorkerRole(id, role)
    openStep(role.requirements === 'ASSETS' ? '/timesheet/new/asset/:id' : '/timesheet/new/:id', id)
  }
  return (
    <WorkerRolePicker
      selectedRoleId={timesheet.workerRole?.id}
      onRoleSelect={choose}
      onBack={() => RouteStore.pop()}
    />
  )
}
