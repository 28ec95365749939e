import { DateTime } from 'luxon'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { cancelRemindersWith } from '#/auth/reminders'
import { joinSession } from '#/auth/session'
import { onCheckInReminder } from '#/data/dashboard/allocationReminders'
import {
  notificationPermission,
  onNotificationTapped,
  requestNotificationPermission,
} from '#/device/localNotifications'
import { selectedDateVar } from '#/state/selectedDate'
import {
  cancelAllocationReminders,
  reminderTime,
  scheduleAllocationReminder,
  trackReminder,
} from '#/state/reminders/allocationReminders'
import { readReminders } from '#/state/reminders/reminderRegistry'

/** Shows the worker the day of the reminder that was tapped. */
export async function openAllocationReminder(notificationId: number): Promise<void> {
  const reminder = (await readReminders()).find((record) => record.notificationId === notificationId)
  if (!reminder) return
  const query = 'fromNotification=true'
  if (FeatureFlags.today_is_special.isEnabled()) {
    if (reminder.allocationDate) selectedDateVar(DateTime.fromISO(reminder.allocationDate))
    RouteStore.push('/shifts', {}, query)
  } else if (FeatureFlags.appEnableDailyLog.isEnabled()) RouteStore.push('/dailyLog', {}, query)
  else RouteStore.push('/allocation/:id', { id: reminder.allocationId }, query)
  trackReminder(reminder.type, 'Opened')
}

/** Reminders live as long as the session whose shifts they are about. */
export function connectReminders(): void {
  let stopListening: (() => void) | undefined
  joinSession({
    name: 'reminders',
    async start() {
      stopListening ??= onNotificationTapped((id) => void openAllocationReminder(id))
      if ((await notificationPermission()) === 'prompt') await requestNotificationPermission()
    },
    async end() {
      stopListening?.()
      stopListening = undefined
      await cancelAllocationReminders()
    },
  })
  cancelRemindersWith((type) => cancelAllocationReminders({ type }))
  onCheckInReminder(({ allocationId, allocationDate, title, type, body }) =>
    scheduleAllocationReminder({
      allocation: { id: allocationId, date: allocationDate },
      notificationTitle: title,
      notificationType: type,
      body,
      scheduledTime: reminderTime(allocationDate),
    }),
  )
}
