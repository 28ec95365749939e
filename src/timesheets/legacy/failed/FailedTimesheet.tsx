import { MissingRecord } from '#/components/classic/MissingRecord'
import { isNewTimesheet, repairNewTimesheet } from '#/data/queryapi/offline/repairTimesheet'
import type { OfflineTimesheet } from '#/data/queryapi/offline/timesheetFields'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { isMe } from '#/data/queryapi/writes/findArrived'
import { t } from '#/foundation/texts/translator'
import { useFailedOperation } from '#/offline/queue/useFailedOperation'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { inThisSession } from '#/state/session'
import { TimesheetForm } from '../form/TimesheetForm'
import { valuesOf, type SubmittedTimesheet, type TimesheetValues } from '../form/timesheetValues'
import { repairEdit } from './repairEdit'

const path = '/timesheet/failed/:dead_letter_queue_id'

/** A timesheet that the server has refused, to be corrected and sent again. */
export function FailedTimesheet({ match }: RouteProps<typeof path>) {
  const failed = useFailedOperation(match.params.dead_letter_queue_id)
  const record = failed?.record as OfflineTimesheet | null | undefined
  if (!failed || !record?.timesheet_activities)
    return <MissingRecord title="Timesheet" icon="timesheet" reason={t('timesheet.notFound.message')} />
  const submit = async (timesheet: SubmittedTimesheet, _draft: string, first: TimesheetValues) => {
    const here = inThisSession()
    const repair = { failed: failed.operation, record }
    const { user } = record
    // Of another day or for somebody else, it is no longer the timesheet of that shift.
    const isOfShift =
      timesheet.submitted_date === first.date &&
      timesheet.client?.id === first.client?.id &&
      timesheet.project?.id === first.project?.id
    const { order, allocation } = isOfShift ? record : {}
    const answer = await here(
      isNewTimesheet(record)
        ? repairNewTimesheet({ ...timesheet, order, allocation, user: { id: user!.id } }, repair)
        : repairEdit(timesheet, repair),
    )
    PagedStore.timesheets.flushCache()
    return answer
  }
  return (
    <TimesheetForm
      timesheetId={record.id}
      userIds={record.user ? [record.user.id] : undefined}
      workers={record.user && !isMe(record.user) ? [record.user.full_name] : undefined}
      analytics={['Timesheet', 'Edit Failed Timesheet']}
      begin={async () => valuesOf(record)}
      submit={submit}
    />
  )
}
