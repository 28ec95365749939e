import { DateTime } from 'luxon'
import type { AllocationAnswer } from '#/data/queryapi/offline/allocations'
import { AllocationStatusId, type LegacyAllocation } from '#/data/queryapi/records'
import { changeAllocationStatus } from '#/data/queryapi/writes/allocations'
import { t } from '#/foundation/texts/translator'
import { scheduleAllocationReminder } from '#/state/reminders/allocationReminders'
import { isMe } from '#/state/isMe'
import { DialogStore } from '#/state/stores/DialogStore'

/** Asks whether to confirm or decline, and does it. True when the worker has said yes, whatever the server says. */
export function openAllocationStatusDialog(
  allocation: LegacyAllocation,
  statusId: AllocationAnswer,
): Promise<boolean> {
  const isConfirmed = statusId === AllocationStatusId.confirmed
  return DialogStore.open({
    title: isConfirmed ? 'Confirm' : 'Decline',
    body: isConfirmed ? 'allocations.confirm' : 'allocations.decline',
    hasCancel: true,
    async onSuccessClick() {
      const { success } = await changeAllocationStatus(allocation, statusId)
      if (success && isConfirmed && isMe(allocation.user)) await remindOfCheckIn(allocation)
    },
  })
}

/** None is made for a time that is past. */
const remindOfCheckIn = (allocation: LegacyAllocation) =>
  scheduleAllocationReminder({
    allocation,
    notificationType: 'checkIn',
    body: t('allocation.checkInNotification'),
    scheduledTime: DateTime.fromISO(allocation.start_datetime).minus({ minutes: 5 }),
  })
