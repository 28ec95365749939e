import { reminderTime, scheduleAllocationReminder } from '#/state/reminders/allocationReminders'
import { RouteStore } from '#/state/navigation/RouteStore'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { cacheId } from '#/data/dashboard/cacheId'
import type { AllocationCardFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import { confirmTrackingAllocation, declineTrackingAllocation } from './answerAllocation'

export const viewTrackingAllocation = (id: string): void => RouteStore.push('/allocations-two/:id', { id })

function remindOfCheckIn({ trackingAllocationId, shift, site }: AllocationCardFragment): void {
  if (!shift || !AppStore.settingIsTrue(PlatformSettingKey.allowCheckInOut)) return
  void scheduleAllocationReminder({
    allocation: { id: trackingAllocationId, date: shift.startAt },
    notificationTitle: site?.name ?? '',
    notificationType: 'checkIn',
    body: t('allocation.checkInNotification'),
    scheduledTime: reminderTime(shift.startAt),
  })
}

/** What a worker does with an allocation before working it. */
export function trackingAllocationActions(allocation: AllocationCardFragment) {
  const id = cacheId('TrackingAllocation', allocation.id)
  return {
    view: () => viewTrackingAllocation(allocation.id),
    async confirm(): Promise<void> {
      const texts = {
        headerLoading: t('dailyLog.dialog.confirmingAllocation'),
        messageLoading: t('dailyLog.dialog.confirmAllocationLoading'),
        messageSuccess: t('dailyLog.dialog.confirmedAllocation'),
        messageError: t('dailyLog.dialog.confirmAllocationError'),
      }
      if (await runBehindDialog(texts, () => confirmTrackingAllocation(id))) remindOfCheckIn(allocation)
    },
    async decline(): Promise<void> {
      const texts = {
        headerLoading: t('dailyLog.dialog.decliningAllocation'),
        messageLoading: t('dailyLog.dialog.declineAllocationLoading'),
        messageSuccess: t('dailyLog.dialog.declinedAllocation'),
        messageError: t('dailyLog.dialog.declineAllocationError'),
      }
      await runBehindDialog(texts, () => declineTrackingAllocation(id))
    },
  }
}
