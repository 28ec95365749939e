import { isNative } from './platform'
import { subscribeNative, subscribePage, type Unsubscribe } from './subscription'

export type ConnectionType = 'wifi' | '4g' | 'none' | 'unknown'

export async function connectionType(): Promise<ConnectionType> {
  if (!isNative()) return navigator.onLine ? 'unknown' : 'none'
  const { Network } = await import('@capacitor/network')
  const { connectionType: type } = await Network.getStatus()
  return type === 'cellular' ? '4g' : type
}

export function onConnectionChange(listener: (isConnected: boolean) => void): Unsubscribe {
  if (isNative())
    return subscribeNative(listener, async (heard) => {
      const { Network } = await import('@capacitor/network')
      return Network.addListener('networkStatusChange', ({ connected }) => heard(connected))
    })
  const stops = [
    subscribePage(window, 'online', () => listener(true)),
    subscribePage(window, 'offline', () => listener(false)),
  ]
  return () => stops.forEach((stop) => stop())
}
