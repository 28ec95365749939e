import { Screen } from '#/components/classic/Screen'
import { FailedList } from '#/components/classic/lists/FailedList'
import { getDigitalDocket } from '#/data/queryapi/reads'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { checkoutAllocation } from '#/data/queryapi/writes/allocations'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { cancelAllocationReminder } from '#/state/reminders/allocationReminders'
import { whileSessionLasts } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { placeOfCheck, timeOfCheck } from '../operations/openCheckInDialog'
import { useAllocation } from '../operations/useAllocation'
import { CheckOutForm } from './CheckOutForm'
import { toCheckOut, type CheckOutValues } from './checkOutValues'

type CheckOutProps =
  | RouteProps<'/allocation/:id/checkout'>
  | RouteProps<'/allocation/:id/checkout/digitaldocket/:digital_doc_id'>

/** The end of a shift that the worker has checked in to. */
export function CheckOutTimesheet({ match }: CheckOutProps) {
  const [allocation, reload] = useAllocation(match.params.id)
  const docketId = 'digital_doc_id' in match.params ? match.params.digital_doc_id : undefined
  if (allocation)
    return (
      <CheckOutForm allocation={allocation} onSubmit={(values) => checkOut(allocation, values, docketId)} />
    )
  return (
    <Screen title="timesheet.addTimesheet">
      <Screen.Content isLoading={allocation === undefined}>
        {allocation === null && <FailedList onRetry={reload} />}
      </Screen.Content>
    </Screen>
  )
}

const checkOut = (allocation: LegacyAllocation, values: CheckOutValues, docketId?: string): Promise<void> =>
  whileSessionLasts(async (here) => {
    const { actionId } = RouteStore
    const docket = docketId ? await here(getDigitalDocket(docketId)) : undefined
    // The worker has read that it can't be had: without it the timesheet would lack what they chose.
    if (docket === null) return
    const check_out_geolocation = (await here(placeOfCheck())) ?? undefined
    const check = { check_out_time: timeOfCheck(), check_out_geolocation }
    const { success } = await here(
      checkoutAllocation(allocation, toCheckOut(values, allocation, check, docket)),
    )
    if (!success) return
    LegacyAnalytics.track('Allocation', 'Checkout Timesheet', 'Submitted')
    PagedStore.allocations.flushCache()
    void cancelAllocationReminder(allocation.id, 'checkOut')
    await here(DialogStore.open({ title: 'Success', body: 'timesheet.createSuccess' }))
    // The worker may have left the page meanwhile.
    if (RouteStore.actionId === actionId) RouteStore.popModal()
  })
