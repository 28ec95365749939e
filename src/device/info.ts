import { isNative } from './platform'

export interface DeviceOS {
  version: string
  platform: string
  UUID: string
}

const BROWSER_ID = 'deviceId'

/** The id that stays with this device, or this browser, across restarts. */
export async function getDeviceId(): Promise<string | null> {
  if (isNative()) {
    const { Device } = await import('@capacitor/device')
    return (await Device.getId()).identifier || null
  }
  const known = localStorage.getItem(BROWSER_ID)
  if (known) return known
  const made = crypto.randomUUID()
  localStorage.setItem(BROWSER_ID, made)
  return made
}

/** The phone's operating system; null in a browser. */
export async function deviceOS(): Promise<DeviceOS | null> {
  if (!isNative()) return null
  const { Device } = await import('@capacitor/device')
  const [info, id] = await Promise.all([Device.getInfo(), Device.getId()])
  return { version: info.osVersion, platform: info.platform, UUID: id.identifier }
}
