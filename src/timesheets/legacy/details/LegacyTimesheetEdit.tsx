/*
 * Reads a timesheet, turns away one that is missing or closed, and puts any other into the form.
 * `LegacyTimesheetEdit` waits for the reading and then mounts `EditForm`, whose `save` has two
 * ways. A timesheet that need not wait goes through `correctTimesheet`; for one that must, the
 * kept record is read again and the writer's changes are put onto that.
 */
import { useState } from 'react'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { Screen } from '#/components/classic/Screen'
import { getTimesheet } from '#/data/queryapi/reads'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import { whyClosed } from '#/data/queryapi/whyClosed'
import { mustWait, updateTimesheets } from '#/data/queryapi/writes/timesheets'
import { whyMissing } from '#/data/reading/whyMissing'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { inThisSession } from '#/state/session'
import { correctTimesheet } from '../changes/correctTimesheet'
import { getTimesheetUpdate, takeUpTimesheet } from '../changes/timesheetUpdate'
import { TimesheetForm } from '../form/TimesheetForm'
import { valuesOf, type SubmittedTimesheet, type TimesheetValues } from '../form/timesheetValues'
import { useTimesheet } from './useTimesheet'

type EditProps =
  RouteProps<'/timesheets/mytimesheets/:id/edit'> | RouteProps<'/timesheets/supervisor/:id/edit'>

/** Corrects a timesheet that the server, or the queue, has already. */
export function LegacyTimesheetEdit({ match }: EditProps) {
  const isSupervisor = match.path === '/timesheets/supervisor/:id/edit'
  const timesheet = useTimesheet(match.params.id, isSupervisor, true)
  // Must come before the next check: null means missing and undefined still loading, and a plain
  // falsy test would leave a missing timesheet loading for good.
  if (timesheet === null)
    return (
      <MissingRecord
        title="timesheet.editTimesheet"
        icon="timesheet"
        reason={whyMissing('timesheet.notFound.message')}
      />
    )
  if (!timesheet)
    return (
      <Screen title="timesheet.editTimesheet">
        <Screen.Content isLoading />
      </Screen>
    )
  return <EditForm timesheet={timesheet} isSupervisor={isSupervisor} />
}

interface EditFormProps {
  timesheet: LegacyTimesheet
  isSupervisor: boolean
}

function EditForm({ timesheet, isSupervisor }: EditFormProps) {
  // Whoever came from an older list.
  const [reason] = useState(() => whyClosed(timesheet))
  // The reason is worked out once, when the form is mounted. A timesheet that gets closed later
  // does not take the form away from under somebody who is typing.
  if (reason) return <MissingRecord title="timesheet.editTimesheet" icon="timesheet" reason={reason} />
  const save = async (own: SubmittedTimesheet, first: TimesheetValues) => {
    const { id } = timesheet
    if (!mustWait(id)) return correctTimesheet({ id, isSupervisor, own, first }, updateTimesheets)
    const here = inThisSession()
    // The record may have changed since the form was opened, so the update is worked out against
    // this reading. The timesheet that the form began with serves when nothing can be read.
    const kept = (await here(getTimesheet(id, isSupervisor, true))) ?? timesheet
    const changed = await here(takeUpTimesheet(own, first, kept))
    return here(updateTimesheets(getTimesheetUpdate(changed, kept)))
  }
  return (
    <TimesheetForm
      timesheetId={timesheet.id}
      orderId={timesheet.order?.id}
      userIds={timesheet.user ? [timesheet.user.id] : undefined}
      workers={isSupervisor && timesheet.user ? [timesheet.user.full_name] : undefined}
      analytics={[isSupervisor ? 'Crew Timesheet' : 'Timesheet', 'Edit']}
      begin={async () => valuesOf(timesheet)}
      submit={async (own, _, first) => {
        const answer = await inThisSession()(save(own, first))
        // Cached lists may still hold the old values. They are emptied whether the answer is a
        // success or not, but not when `save` throws.
        PagedStore.timesheets.flushCache()
        return answer
      }}
    />
  )
}
