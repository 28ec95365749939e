import { toPermission, type Permission } from './permission'
import { isNative } from './platform'
import { subscribeNative, type Unsubscribe } from './subscription'

export interface LocalNotification {
  /** Android takes whole numbers of 32 bits only. */
  id: number
  title: string
  body: string
  at: Date
}

const load = () => import('@capacitor/local-notifications')

/** Always "denied" in a browser, which shows nothing once its page is closed. */
export async function notificationPermission(): Promise<Permission> {
  if (!isNative()) return 'denied'
  const { LocalNotifications } = await load()
  return toPermission((await LocalNotifications.checkPermissions()).display)
}

export async function requestNotificationPermission(): Promise<Permission> {
  if (!isNative()) return 'denied'
  const { LocalNotifications } = await load()
  return toPermission((await LocalNotifications.requestPermissions()).display)
}

export async function scheduleNotification({ id, title, body, at }: LocalNotification): Promise<void> {
  if (!isNative()) throw new Error('Notifications can be scheduled on a phone only')
  const { LocalNotifications } = await load()
  // Also while the phone sleeps: a reminder that comes after the shift is none.
  await LocalNotifications.schedule({
    notifications: [{ id, title, body, schedule: { at, allowWhileIdle: true } }],
  })
}

export async function cancelNotifications(ids: number[]): Promise<void> {
  if (!isNative() || ids.length === 0) return
  const { LocalNotifications } = await load()
  await LocalNotifications.cancel({ notifications: ids.map((id) => ({ id })) })
}

/** Told the id of each notification that the user taps, also the one that opened the app. */
export function onNotificationTapped(listener: (id: number) => void): Unsubscribe {
  if (!isNative()) return () => undefined
  return subscribeNative(listener, async (heard) => {
    const { LocalNotifications } = await load()
    return LocalNotifications.addListener('localNotificationActionPerformed', (action) =>
      heard(Number(action.notification.id)),
    )
  })
}
