import { MissingRecord } from '#/components/classic/MissingRecord'
import { Screen } from '#/components/classic/Screen'
import { getTimesheet } from '#/data/queryapi/reads'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { updateTimesheets } from '#/data/queryapi/writes/timesheets'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { inThisSession } from '#/state/session'
import { getTimesheetUpdate, takeUpTimesheet } from '../changes/timesheetUpdate'
import { TimesheetForm } from '../form/TimesheetForm'
import { valuesOf } from '../form/timesheetValues'
import { useTimesheet } from './useTimesheet'

type EditProps =
  RouteProps<'/timesheets/mytimesheets/:id/edit'> | RouteProps<'/timesheets/supervisor/:id/edit'>

/** Corrects a timesheet that the server, or the queue, has already. */
export function LegacyTimesheetEdit({ match }: EditProps) {
  const isSupervisor = match.path === '/timesheets/supervisor/:id/edit'
  const timesheet = useTimesheet(match.params.id, isSupervisor, true)
  if (timesheet === null)
    return (
      <MissingRecord
        title="timesheet.editTimesheet"
        icon="timesheet"
        reason={t('timesheet.notFound.message')}
      />
    )
  if (!timesheet)
    return (
      <Screen title="timesheet.editTimesheet">
        <Screen.Content isLoading />
      </Screen>
    )
  return (
    <TimesheetForm
      name={match.path}
      timesheetId={timesheet.id}
      orderId={timesheet.order?.id}
      userIds={timesheet.user ? [timesheet.user.id] : undefined}
      analytics={[isSupervisor ? 'Crew Timesheet' : 'Timesheet', 'Edit']}
      begin={async () => valuesOf(timesheet)}
      submit={async (own, _, first) => {
        const here = inThisSession()
        const newest = (await here(getTimesheet(timesheet.id, isSupervisor, true))) ?? timesheet
        const changed = await here(takeUpTimesheet(own, first, newest))
        const answer = await here(updateTimesheets(getTimesheetUpdate(changed, newest)))
        PagedStore.timesheets.flushCache()
        return answer
      }}
    />
  )
}
