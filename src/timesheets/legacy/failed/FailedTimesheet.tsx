/*
 * Looks up a refused operation by the route's id and opens the timesheet form on its record.
 * Operations of the 'allocation' family have their hours read first, behind a loading screen. Both
 * ways meet in one form, whose submit sends a new timesheet through repairWritten and a changed
 * one through repairEdit, then empties the paged timesheets' cache. A notice takes the form's
 * place when there is no operation or no list of activities.
 */
import { MissingRecord } from '#/components/classic/MissingRecord'
import { Screen } from '#/components/classic/Screen'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { readRefusedHours } from '#/data/queryapi/offline/refusedHours'
import { findTaken, isNewTimesheet } from '#/data/queryapi/offline/repairTimesheet'
import type { OfflineTimesheet } from '#/data/queryapi/offline/timesheetFields'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { operationKinds } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { useFailedOperation } from '#/offline/queue/useFailedOperation'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { inThisSession } from '#/state/session'
import { isMe } from '#/state/isMe'
import { useWorkerNames } from '../crew/useWorkerNames'
import { TimesheetForm } from '../form/TimesheetForm'
import { valuesOf, type SubmittedTimesheet, type TimesheetValues } from '../form/timesheetValues'
import { repairEdit } from './repairEdit'
import { repairWritten } from './repairWritten'

const path = '/timesheet/failed/:dead_letter_queue_id'

const Missing = () => (
  <MissingRecord title="Timesheet" icon="timesheet" reason={t('timesheet.notFound.message')} />
)

/** A timesheet that the server has refused, to be corrected and sent again. */
export function FailedTimesheet({ match }: RouteProps<typeof path>) {
  const failed = useFailedOperation(match.params.dead_letter_queue_id)
  if (!failed) return <Missing />
  const { operation, record } = failed
  if (operationKinds[operation.action].family === 'allocation') return <RefusedHours failed={operation} />
  return <RefusedTimesheet failed={operation} record={record as OfflineTimesheet | null} />
}

/** They were refused with the check-in or check-out of their shift. */
function RefusedHours({ failed }: { failed: QueuedOperation }) {
  // Undefined means that the read is still under way. Null is an answer, and goes on to
  // RefusedTimesheet, which shows the notice.
  const record = useRecord(readRefusedHours, failed.entityId)
  if (record !== undefined) return <RefusedTimesheet failed={failed} record={record} />
  return (
    <Screen title="timesheet.editTimesheet">
      <Screen.Content isLoading />
    </Screen>
  )
}

interface RefusedProps {
  failed: QueuedOperation
  record: OfflineTimesheet | null
}

function RefusedTimesheet({ failed, record }: RefusedProps) {
  const user = record?.user
  const isOfOthers = !!user && !isMe(user)
  // The hook runs even for the worker's own hours, with an empty list, because hooks must be
  // called in the same order on each render. That is also why it stands before the early return.
  const workers = useWorkerNames(isOfOthers ? [user.id] : [])
  if (!record?.timesheet_activities) return <Missing />
  const submit = async (timesheet: SubmittedTimesheet, _draft: string, first: TimesheetValues) => {
    const here = inThisSession()
    const repair = { failed, record }
    // Of another day or for somebody else, it is no longer the timesheet of that shift.
    const isOfShift =
      timesheet.submitted_date === first.date &&
      timesheet.client?.id === first.client?.id &&
      timesheet.project?.id === first.project?.id
    // A record of 2024-05-06 that is moved to 2024-05-07 takes the empty object, so order and
    // allocation are both undefined. The user is kept either way.
    const { order, allocation } = isOfShift ? record : {}
    const whose = { order: order && { id: order.id }, allocation, user: { id: user!.id } }
    const answer = await here(
      isNewTimesheet(record) ? repairWritten(timesheet, whose, repair) : repairEdit(timesheet, repair),
    )
    // Reached whether or not the answer is a success, so the lists do not go on showing pages from
    // before the repair.
    PagedStore.timesheets.flushCache()
    return answer
  }
  return (
    <TimesheetForm
      timesheetId={record.id}
      userIds={user ? [user.id] : undefined}
      workers={isOfOthers ? workers : undefined}
      analytics={['Timesheet', 'Edit Failed Timesheet']}
      begin={async () => valuesOf(record)}
      findTaken={() => findTaken(record)}
      submit={submit}
    />
  )
}
