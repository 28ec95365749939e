import { AppStore } from '#/state/stores/AppStore'

/** What the app tells the auth API about itself. */
export function clientMeta() {
  const { gt1Version, deviceOS, browserVersion } = AppStore.device
  return {
    app_version: gt1Version,
    timezone: new Date().getTimezoneOffset(),
    platform: deviceOS?.platform ?? 'web',
    device_os: deviceOS?.platform ?? 'web',
    device_os_version: deviceOS ? deviceOS.version : browserVersion,
  }
}
