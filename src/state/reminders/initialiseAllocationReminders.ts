/*
 * Ties the listener for tapped reminders to the signed-in time: starting registers it once,
 * however often it is called, and ending removes it and cancels all reminders.
 */
import {
  notificationPermission,
  onNotificationTapped,
  requestNotificationPermission,
} from '#/device/localNotifications'
import { inThisSession } from '../session'
import { cancelAllocationReminders } from './allocationReminders'
import { openAllocationReminder } from './openAllocationReminder'

let stopListening: (() => void) | undefined

/** As long as somebody is signed in, a tapped reminder leads to its day. */
export async function initialiseAllocationReminders(): Promise<void> {
  const here = inThisSession()
  stopListening ??= onNotificationTapped((id) => void openAllocationReminder(id))
  if ((await here(notificationPermission())) === 'prompt') await here(requestNotificationPermission())
}

export async function endAllocationReminders(): Promise<void> {
  stopListening?.()
  // Without this, ??= would keep the old function and the next start would not listen.
  stopListening = undefined
  await cancelAllocationReminders()
}
