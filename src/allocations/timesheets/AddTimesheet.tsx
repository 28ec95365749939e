import type { LegacyAllocation } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { createIfMeant } from '#/timesheets/legacy/form/createTimesheet'
import { TimesheetForm } from '#/timesheets/legacy/form/TimesheetForm'
import type { SubmittedTimesheet } from '#/timesheets/legacy/form/timesheetValues'
import { shiftTimesheet } from './shiftTimesheet'
import { WithAllocation } from './WithAllocation'

type AddProps =
  | RouteProps<'/allocation/:id/addtimesheet'>
  | RouteProps<'/allocation/:id/addtimesheet/digitaldocket/:digital_doc_id'>

/** The timesheet of a shift without check-in. */
export function AddTimesheet({ match: { params } }: AddProps) {
  const docketId = 'digital_doc_id' in params ? params.digital_doc_id : undefined
  return (
    <WithAllocation id={params.id}>
      {(allocation) => (
        <TimesheetForm
          allocation={allocation}
          orderId={allocation.order.id}
          begin={() => shiftTimesheet(allocation, docketId)}
          submit={(timesheet, draft) => create(timesheet, draft, allocation)}
          analytics={['Allocations', 'Add Timesheet']}
        />
      )}
    </WithAllocation>
  )
}

async function create(timesheet: SubmittedTimesheet, draft: string, { id, order, user }: LegacyAllocation) {
  const here = inThisSession()
  const whose = { id: user?.id ?? AppStore.user!.user_id }
  const answer = await here(
    createIfMeant({ ...timesheet, allocation: { id }, order: { id: order.id }, user: whose }, draft),
  )
  PagedStore.allocations.flushCache()
  return answer
}
