import { toPermission, type Permission } from './permission'
import { isNative } from './platform'
import type { Unsubscribe } from './subscription'

export interface PushNotification {
  title?: string
  body?: string
  /** What the sender added, in the shape of the platform. */
  data: unknown
}

export interface PushListeners {
  onToken: (token: string) => void
  onError: (error: unknown) => void
  onReceived: (notification: PushNotification) => void
  onTapped: (notification: PushNotification) => void
}

/** No browser takes part: the platform's push service knows phones only. */
export async function requestPushPermission(): Promise<Permission> {
  if (!isNative()) return 'denied'
  const { PushNotifications } = await import('@capacitor/push-notifications')
  return toPermission((await PushNotifications.requestPermissions()).receive)
}

/** Registers this phone with its push service; the token, or the refusal, comes to the listeners. */
export async function registerForPush(listeners: PushListeners): Promise<Unsubscribe> {
  if (!isNative()) throw new Error('Only a phone has a push service')
  const { PushNotifications } = await import('@capacitor/push-notifications')
  let isListening = true
  const heard =
    <Data>(listener: (data: Data) => void) =>
    (data: Data) =>
      isListening && listener(data)
  const handles = await Promise.all([
    PushNotifications.addListener(
      'registration',
      heard(({ value }) => listeners.onToken(value)),
    ),
    PushNotifications.addListener('registrationError', heard(listeners.onError)),
    PushNotifications.addListener('pushNotificationReceived', heard(listeners.onReceived)),
    PushNotifications.addListener(
      'pushNotificationActionPerformed',
      heard(({ notification }) => listeners.onTapped(notification)),
    ),
  ])
  // Only now: the service may answer at once.
  await PushNotifications.register()
  return () => {
    isListening = false
    handles.forEach((handle) => void handle.remove())
  }
}
