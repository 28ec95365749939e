import { isNative } from './platform'
import { subscribeNative, type Unsubscribe } from './subscription'

const externalSchemes = new Set(['http:', 'https:', 'tel:', 'mailto:', 'maps:', 'geo:'])

/** The address as the browser would read it, or null when it is none that may be opened. */
function allowed(address: string, schemes: Set<string>): string | null {
  try {
    const url = new URL(address, location.href)
    return schemes.has(url.protocol) ? url.href : null
  } catch {
    return null
  }
}

/**
 * Opens an address outside the app: in the system's browser, its maps, phone or mail app.
 * Anything else, such as an address that is a script, is refused: the result is false.
 */
export function openExternal(address: string): boolean {
  const url = allowed(address, externalSchemes)
  if (!url) {
    console.warn('[gt]: Refused to open an address of an unknown kind')
    return false
  }
  // Both web views hand a new window to the system; in a browser the page must get no hold on the app.
  if (isNative()) window.open(url, '_system')
  else window.open(url, '_system', 'noopener,noreferrer')
  return true
}

const pages = new Set(['http:', 'https:'])

/** Shows a page over the app; in a browser in a tab of its own. */
export async function openInApp(address: string): Promise<void> {
  const url = allowed(address, pages)
  if (!url) throw new Error('Only web pages can be shown in the app')
  if (!isNative()) {
    window.open(url, '_blank', 'noopener,noreferrer')
    return
  }
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url })
}

export async function closeInApp(): Promise<void> {
  if (!isNative()) return
  const { Browser } = await import('@capacitor/browser')
  // Android has no way to close it: there the user does.
  await Browser.close().catch(() => undefined)
}

/** Told each time the user is back from a page shown with `openInApp`; on a phone only. */
export function onInAppClosed(listener: () => void): Unsubscribe {
  if (!isNative()) return () => undefined
  return subscribeNative(listener, async (heard) => {
    const { Browser } = await import('@capacitor/browser')
    return Browser.addListener('browserFinished', () => heard(undefined))
  })
}
