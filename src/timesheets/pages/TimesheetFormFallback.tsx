import type { TimesheetFragment } from '#/data/dashboard/documents'
import { RouteStore } from '#/state/navigation/RouteStore'
import { createTimesheet } from '../legacy/form/createTimesheet'
import { TimesheetForm } from '../legacy/form/TimesheetForm'
import { newTimesheet, type TimesheetValues } from '../legacy/form/timesheetValues'
import { evictInProgressTimesheet } from '../record/timesheet'
import { useInProgressTimesheet } from '../useInProgressTimesheet'
import { TimesheetNotFound } from './TimesheetNotFound'

/** What was chosen on the way to the form. */
function chosenBefore({
  date,
  site,
  workerRole,
  location,
  asset,
}: TimesheetFragment): Partial<TimesheetValues> {
  const { client, project } = site ?? {}
  return {
    client: client ? { id: client.clientId, name: client.name ?? '' } : null,
    project: project ? { id: project.projectId, name: project.name ?? '' } : null,
    task: workerRole && {
      id: workerRole.workerRoleId,
      name: workerRole.name ?? '',
      assetsRequired: !!asset,
    },
    location: location ?? '',
    assets: asset ? [{ id: asset.assetId, label: asset.name }] : [],
    date,
  }
}

/** Tenants without the daily log fill in the older form. */
export function TimesheetFormFallback({ id }: { id: string }) {
  const { data: timesheet } = useInProgressTimesheet(id)
  if (!timesheet) return <TimesheetNotFound />
  return (
    <TimesheetForm
      begin={() => newTimesheet(chosenBefore(timesheet))}
      submit={createTimesheet}
      analytics={['Timesheet', 'New']}
      onClose={() => {
        evictInProgressTimesheet(id)
        RouteStore.popTo('/timesheets/mytimesheets/:search?')
      }}
    />
  )
}
