import { isNative, getDevicePlatform } from '#/device/platform'
import { registerForPush, requestPushPermission, type PushNotification } from '#/device/push'
import { untilAnswered } from '#/offline/nextChance'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { AppStore } from '#/state/stores/AppStore'
import { MessageService } from '#/util/MessageService'
import { deregisterDevice, registerDevice, updateDevice, type PushChannel } from './deviceRegistration'
import { actionOf } from './pushActions'

const TOKEN = 'pushNotificationDeviceId'
const OLD_TOKEN = 'oldPushNotificationDeviceId'
const CHANNEL = 'pushNotificationDeviceChannel'

/** A phone without a push service, or without a connection, never answers. */
const PATIENCE_MS = 10_000

const isOn = () => FeatureFlags.pushNotificationsEnableRegistration.isEnabled() && isNative()

/** Ties this phone to the signed-in user, so that the platform's notifications reach them. */
export class PushNotificationServiceClass {
  private stopListening: (() => void) | undefined

  /** With `withServer` the server learns of the phone too, in the background. */
  async registerPushNotifications(withServer: boolean): Promise<void> {
    if (!isOn()) return
    if ((await requestPushPermission()) !== 'granted') {
      console.error('[gt]: PushNotification permission has not yet been granted.')
      return
    }
    await this.registerPhone(withServer)
  }

  /** The phone has a new token under the same user. */
  async updatePushNotificationDevice(): Promise<void> {
    if (isOn() && !OfflineStore.isOffline) await updateAtServer()
  }

  /** In the name of the user who has gone. The token stays on the phone for whoever signs in next. */
  async deregisterPushNotifications(serviceToken: string | undefined): Promise<void> {
    if (!isOn()) return
    const token = await storageService.getItem(TOKEN)
    if (!serviceToken || !token) return
    console.info('cleared token online', await deregisterDevice({ device_id: token }, serviceToken))
  }

  /** Ends with the phone's first answer; a token that comes later still counts. */
  private registerPhone(withServer: boolean): Promise<void> {
    const { session } = AppStore
    return new Promise((resolve) => {
      setTimeout(resolve, PATIENCE_MS)
      const fail = (error: unknown) => {
        console.error(
          `[GT]: Error on registration: ${error instanceof Error ? error.message : JSON.stringify(error)}`,
        )
        resolve()
      }
      const onToken = async (token: string) => {
        await storeToken(token)
        resolve()
        if (withServer && AppStore.session === session) await registerWithServer()
      }
      this.stopListening?.()
      registerForPush({
        onToken: (token) => void onToken(token).catch(fail),
        onError: fail,
        onReceived: showNotification,
        onTapped: (notification) => actionOf(notification)?.(),
      }).then((stop) => {
        this.stopListening = stop
      }, fail)
    })
  }
}

async function storeToken(token: string): Promise<void> {
  const known = await storageService.getItem(TOKEN)
  if (known && known !== token) await storageService.setItem(OLD_TOKEN, known)
  const channel: PushChannel = getDevicePlatform() === 'iOS' ? 'APNS' : 'FCM'
  await Promise.all([storageService.setItem(TOKEN, token), storageService.setItem(CHANNEL, channel)])
}

const registerWithServer = untilAnswered(async () => {
  if (!isOn()) return
  const token = await storageService.getItem(TOKEN)
  const service = await storageService.getItem(CHANNEL)
  if (token && service) await noteRegistered(await registerDevice({ device_id: token, service }))
})

const updateAtServer = untilAnswered(async () => {
  const [token, oldToken] = await Promise.all([
    storageService.getItem(TOKEN),
    storageService.getItem(OLD_TOKEN),
  ])
  if (token) await noteRegistered(await updateDevice({ device_id: token, old_device_id: oldToken }))
})

/** The server knows the current token: the former one is of no more use. */
async function noteRegistered(userDeviceId: number | string | undefined): Promise<void> {
  if (!userDeviceId) return
  await storageService.setItem(OLD_TOKEN, null)
  console.info('Device registered for push notifications')
}

function showNotification(notification: PushNotification): void {
  MessageService.addMessage({
    variant: 'info',
    text: notification.body ?? '',
    onClick: actionOf(notification),
  })
}

export const PushNotificationService = new PushNotificationServiceClass()
