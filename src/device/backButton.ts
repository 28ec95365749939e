import { isNative } from './platform'
import { subscribeNative, type Unsubscribe } from './subscription'

const handlers: (() => void)[] = []
let stop: Unsubscribe | undefined

/** Takes over the phone's back button: the newest handler alone answers it, until it is dropped. */
export function onBackButton(handler: () => void): Unsubscribe {
  const entry = () => handler()
  handlers.push(entry)
  if (isNative())
    stop ??= subscribeNative(
      () => handlers.at(-1)?.(),
      async (heard) => {
        const { App } = await import('@capacitor/app')
        return App.addListener('backButton', heard)
      },
    )
  return () => {
    const place = handlers.indexOf(entry)
    if (place >= 0) handlers.splice(place, 1)
    // With no listener left the phone goes back by itself.
    if (handlers.length > 0) return
    stop?.()
    stop = undefined
  }
}

/** What the back button does where there is nothing to go back to: the app goes to the background, as Android users expect. */
export async function leaveApp(): Promise<void> {
  if (!isNative()) return
  const { App } = await import('@capacitor/app')
  await App.minimizeApp()
}
