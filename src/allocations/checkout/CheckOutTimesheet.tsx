import { atCheckOut } from '#/data/queryapi/offline/timesheetFields'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { checkoutAllocation } from '#/data/queryapi/writes/allocations'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { cancelAllocationReminder } from '#/state/reminders/allocationReminders'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { TimesheetForm } from '#/timesheets/legacy/form/TimesheetForm'
import type { SubmittedTimesheet } from '#/timesheets/legacy/form/timesheetValues'
import { timeOfCheck } from '../operations/openCheckInDialog'
import { shiftTimesheet } from '../timesheets/shiftTimesheet'
import { WithAllocation } from '../timesheets/WithAllocation'

type CheckOutProps =
  | RouteProps<'/allocation/:id/checkout'>
  | RouteProps<'/allocation/:id/checkout/digitaldocket/:digital_doc_id'>

/** The end of a shift that the worker has checked in to. */
export function CheckOutTimesheet({ match: { params } }: CheckOutProps) {
  const docketId = 'digital_doc_id' in params ? params.digital_doc_id : undefined
  return (
    <WithAllocation id={params.id}>
      {(allocation) => (
        <TimesheetForm
          isCheckOut
          allocation={allocation}
          orderId={allocation.order.id}
          begin={() => shiftTimesheet(allocation, docketId)}
          submit={(timesheet, _draft, _first, triedAt) => checkOut(timesheet, allocation, triedAt)}
          analytics={['Allocation', 'Checkout Timesheet']}
        />
      )}
    </WithAllocation>
  )
}

/** Whoever gets no answer has gone home at the first tap. */
async function checkOut(timesheet: SubmittedTimesheet, allocation: LegacyAllocation, triedAt: number) {
  const here = inThisSession()
  const answer = await here(
    checkoutAllocation(allocation, {
      ...atCheckOut(timesheet),
      check_out_geolocation: timesheet.checkin_geolocation,
      check_out_time: timeOfCheck(triedAt),
      user: { id: allocation.user?.id ?? AppStore.user!.user_id },
    }),
  )
  if (!answer.success) return answer
  PagedStore.allocations.flushCache()
  void cancelAllocationReminder(allocation.id, 'checkOut')
  return answer
}
