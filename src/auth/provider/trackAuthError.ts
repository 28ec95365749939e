/*
 * Turns whatever a sign-in step threw into one text, writes it to the console and sends it to
 * analytics with the device, the shown address and the navigation stack. The console comes first,
 * so the text is out even when the tracking fails.
 */
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { getShownAddress } from '#/state/navigation/hashPath'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'

/** Logs a failure of the sign-in and tells analytics where it happened. */
export function trackAuthError(view: string, action: string, error: unknown): void {
  const text = error instanceof Error ? error.message : String(error)
  console.error(`${action}: ${text}`)
  // A throw while the details are gathered or sent is logged and goes no further, so the caller
  // gets no second error from the tracking.
  try {
    const { deviceId, platform, browserVersion, gt1Version, deviceOS } = AppStore.device
    LegacyAnalytics.track('Auth', view, action, {
      deviceId: deviceId ?? null,
      platform,
      browserVersion: browserVersion ?? null,
      gtVersion: gt1Version,
      osVersion: deviceOS?.version ?? null,
      url: getShownAddress(),
      navigationStack: RouteStore.getNavigationStack().flat(),
      error: text,
    })
  } catch (failure) {
    console.error(`Failed to track auth error with error: ${String(failure)}.`)
  }
}
