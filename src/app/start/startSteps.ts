import { createDashboardClient } from '#/data/dashboard/client'
import { deviceOS, getDeviceId } from '#/device/info'
import { keepTypingInView, showKeyboardAccessoryBar } from '#/device/keyboard'
import { onConnectionChange } from '#/device/network'
import { getDevicePlatform } from '#/device/platform'
import { hideSplashScreen } from '#/device/splashScreen'
import { setStatusBar } from '#/device/statusBar'
import { LanguageStore } from '#/foundation/language/LanguageStore'
import { goOffline, goOnline } from '#/offline/connectivity'
import { forgetFormerInstall } from '#/offline/formerInstall'
import { getNetworkStatus, OfflineStore } from '#/offline/OfflineStore'
import { startOfflineService } from '#/offline/queue/startOfflineService'
import { storageService } from '#/offline/storageService'
import { openTab } from '#/offline/tabInUse'
import { setFlagTargetingProperties, setupFeatureFlags } from '#/state/flags/featureFlags'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { getPackageVersion } from '#/util/packageVersion'
import { getBrowserVersion } from './browserVersion'
import { registerDeepLinkListener } from './deepLinks'
import { finishReset } from '#/auth/resetDevice'
import { resumeEditing } from '#/timesheets/editor/useEditing'

// Each step may run again after it has failed: what stays for the whole run is set up once.
let stopKeyboard: (() => void) | undefined
let stopListeners: (() => void)[] = []

export async function initialiseDevice(): Promise<void> {
  await forgetFormerInstall()
  await finishReset()
  const { device } = AppStore
  device.deviceId = (await getDeviceId()) ?? undefined
  device.platform = getDevicePlatform()
  device.deviceOS = (await deviceOS()) ?? undefined
  if (!device.deviceOS) device.browserVersion = getBrowserVersion()
  await setupFeatureFlags()
  await setFlagTargetingProperties({ platform: device.platform, userType: 'groundtally' })
  await showKeyboardAccessoryBar()
  stopKeyboard ??= keepTypingInView()
}

export async function initialiseApp(): Promise<void> {
  await setStatusBar('#ffffff', 'light')
  await hideSplashScreen()
  AppStore.device.gt1Version = getPackageVersion()
  await OfflineStore.initialise()
  if (!OfflineStore.offlineService) OfflineStore.setOfflineService(startOfflineService())
  if (await openTab()) storageService.forgetReadAhead()
  await createDashboardClient()
  await resumeEditing().catch(console.error)
  OfflineStore.offlineService?.send({ type: 'GRAPH_CLIENT_INITIALISED' })
}

export async function onAppInitialised(): Promise<void> {
  stopListeners.forEach((stop) => stop())
  stopListeners = [
    registerDeepLinkListener(),
    onConnectionChange((isConnected) => (isConnected ? handleNetworkOnline() : handleNetworkOffline())),
  ]
  // The connection may have changed before anyone listened.
  OfflineStore.setConnection(await getNetworkStatus())
  AppStore.device.readyResolve()
}

export async function handleNetworkOnline(): Promise<void> {
  await AppStore.device.ready
  goOnline()
}

export async function handleNetworkOffline(): Promise<void> {
  await AppStore.device.ready
  goOffline()
}

/** The language of the device, and the flags of the tenant that was last worked in. Gives its user, if there is one. */
export async function setRolloutTenantData(): Promise<SessionUser | null> {
  await storageService.initialise()
  await LanguageStore.initialise()
  const user = await storageService.getItem('user')
  const tenantId = user?.tenant_id || (await storageService.getItem('currentTenantId')) || ''
  await setFlagTargetingProperties({ tenantId, username: user?.username ?? '' })
  return user as SessionUser | null
}
