import { DateTime } from 'luxon'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { checkinAllocation } from '#/data/queryapi/writes/allocations'
import type { Place } from '#/data/queryapi/writes/payloads'
import { t } from '#/foundation/texts/translator'
import { cancelAllocationReminder, scheduleAllocationReminder } from '#/state/reminders/allocationReminders'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { wrapDateTime } from '#/util/dates'
import { serverNow } from '#/util/serverTime'

/** With the device's offset, by the servers' clock. */
export const timeOfCheck = (at = serverNow()): string => wrapDateTime(DateTime.fromMillis(at)).as('apiPost')

/** Where the worker is, when the device can tell. */
export async function placeOfCheck(): Promise<Place | null> {
  const position = await AppStore.getLocationService().getGeolocation()
  return position ? { latitude: position.latitude, longitude: position.longitude } : null
}

/** Asks whether to check in, and does it. `onDone` follows the check-in, whatever became of it. */
export async function openCheckInDialog(allocation: LegacyAllocation, onDone?: () => void): Promise<void> {
  const isLocating = AppStore.getLocationService().isLoading
  const isNowhere = !isLocating && !(await placeOfCheck())
  void DialogStore.open({
    title: 'CheckIn',
    body: 'allocations.confirmcheckin',
    hint: isNowhere ? 'allocations.noGeolocationFound' : undefined,
    hasCancel: true,
    onSuccessClick: () =>
      whileSessionLasts(async (here) => {
        const place = await here(placeOfCheck())
        const { success } = await here(checkinAllocation(allocation, timeOfCheck(), place))
        onDone?.()
        if (success) await here(remindOfTheRest(allocation))
      }),
  })
}

/** Who is at work is reminded of the form that is still to be filled in, and of the end. */
async function remindOfTheRest(allocation: LegacyAllocation): Promise<void> {
  const { id, forms = [], start_datetime, end_datetime } = allocation
  const start = DateTime.fromISO(start_datetime)
  const end = DateTime.fromISO(end_datetime)
  await cancelAllocationReminder(id, 'checkIn')
  const form = forms.find((one) => one.require_for_timesheets && !one.has_results)
  if (form)
    await scheduleAllocationReminder({
      allocation,
      notificationType: 'formRequired',
      body: t('allocation.formRequiredNotification', form.title),
      scheduledTime: start.plus(end.diff(start).as('milliseconds') / 2),
      formId: form.id,
    })
  await scheduleAllocationReminder({
    allocation,
    notificationType: 'checkOut',
    body: t('allocation.checkOutNotification'),
    scheduledTime: end.minus({ minutes: 5 }),
  })
}
