export type PlatformName = 'iOS' | 'Android' | 'Web'

/** What the native bridge puts on the page before the app's first script; absent in a browser. */
interface Bridge {
  getPlatform?(): string
  PluginHeaders?: { name: string }[]
}

const bridge = () => (globalThis as { Capacitor?: Bridge }).Capacitor

const names: Record<string, PlatformName> = { ios: 'iOS', android: 'Android' }

export function getDevicePlatform(): PlatformName {
  return names[bridge()?.getPlatform?.() ?? 'web'] ?? 'Web'
}

/** True in the app on a phone, false in any browser, also a phone's. */
export function isNative(): boolean {
  return getDevicePlatform() !== 'Web'
}

/** Whether this build of the phone's app carries the plug-in. */
export function hasNativePlugin(name: string): boolean {
  return isNative() && (bridge()?.PluginHeaders ?? []).some((plugin) => plugin.name === name)
}
