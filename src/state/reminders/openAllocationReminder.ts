/*
 * Finds the tapped reminder by its notification id and opens the page that the feature flags
 * select. An id without a record does nothing. The navigation runs as a callback of
 * RouteStore.leaveFor, so the tap is tracked only once that calls it.
 */
import { DateTime } from 'luxon'
import { FeatureFlags } from '../flags/featureFlags'
import { RouteStore } from '../navigation/RouteStore'
import { selectedDateVar } from '../selectedDate'
import { trackReminder } from './allocationReminders'
import { type LocalNotificationRecord, readReminders } from './reminderRegistry'

/** Shows the worker the day of the reminder that was tapped. */
export async function openAllocationReminder(notificationId: number): Promise<void> {
  const reminder = (await readReminders()).find((record) => record.notificationId === notificationId)
  if (!reminder) return
  RouteStore.leaveFor(() => open(reminder))
}

function open(reminder: LocalNotificationRecord): void {
  const query = 'fromNotification=true'
  // This flag is asked first and wins when both are on.
  if (FeatureFlags.today_is_special.isEnabled()) {
    if (reminder.allocationDate) selectedDateVar(DateTime.fromISO(reminder.allocationDate))
    RouteStore.push('/shifts', {}, query)
  } else if (FeatureFlags.appEnableDailyLog.isEnabled()) RouteStore.push('/dailyLog', {}, query)
  else RouteStore.push('/allocation/:id', { id: reminder.allocationId }, query)
  trackReminder(reminder.type, 'Opened')
}
