import { isNative } from './platform'
import { subscribeNative, subscribePage, type Unsubscribe } from './subscription'

/** Told true each time the app comes to the foreground and false each time it goes to the background. */
export function onActiveChange(listener: (isActive: boolean) => void): Unsubscribe {
  if (!isNative())
    return subscribePage(document, 'visibilitychange', () => listener(document.visibilityState === 'visible'))
  return subscribeNative(listener, async (heard) => {
    const { App } = await import('@capacitor/app')
    return App.addListener('appStateChange', ({ isActive }) => heard(isActive))
  })
}

export function onForeground(listener: () => void): Unsubscribe {
  return onActiveChange((isActive) => isActive && listener())
}

const SAME_RETURN_MS = 1000

/**
 * Told when the user comes back to the app: to the foreground, or into a window that stayed in sight while they were at
 * another device.
 */
export function onReturn(listener: () => void): Unsubscribe {
  let toldAt = -Infinity
  const tell = () => {
    if (performance.now() - toldAt < SAME_RETURN_MS) return
    toldAt = performance.now()
    listener()
  }
  const stops = [onForeground(tell), subscribePage(window, 'focus', tell)]
  return () => stops.forEach((stop) => stop())
}

export function onBackground(listener: () => void): Unsubscribe {
  return onActiveChange((isActive) => !isActive && listener())
}

/** Told the address with which another app, or a link, opened this one. A browser opens addresses by itself. */
export function onAddressOpened(listener: (address: string) => void): Unsubscribe {
  if (!isNative()) return () => undefined
  return subscribeNative(listener, async (heard) => {
    const { App } = await import('@capacitor/app')
    return App.addListener('appUrlOpen', ({ url }) => heard(url))
  })
}
