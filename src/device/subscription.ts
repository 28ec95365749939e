export type Unsubscribe = () => void

interface Handle {
  remove(): Promise<void>
}

/** A plug-in's listener, which is added and removed asynchronously, as one that can be dropped at any time. */
export function subscribeNative(add: () => Promise<Handle>): Unsubscribe {
  const handle = add()
  handle.catch((error: unknown) => console.error('[gt]: Unable to listen to the device:', error))
  let listening = true
  return () => {
    if (!listening) return
    listening = false
    handle.then((added) => added.remove()).catch(() => undefined)
  }
}

export function subscribePage(target: EventTarget, event: string, listener: () => void): Unsubscribe {
  target.addEventListener(event, listener)
  return () => target.removeEventListener(event, listener)
}
