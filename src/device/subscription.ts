export type Unsubscribe = () => void

interface Handle {
  remove(): Promise<void>
}

/** A plug-in adds and removes its listeners asynchronously; this one is deaf from the moment it is dropped. */
export function subscribeNative<Data>(
  listener: (data: Data) => void,
  add: (heard: (data: Data) => void) => Promise<Handle>,
): Unsubscribe {
  let isListening = true
  const handle = add((data) => isListening && listener(data))
  handle.catch((error: unknown) => console.error('[gt]: Unable to listen to the device:', error))
  return () => {
    if (!isListening) return
    isListening = false
    handle.then((added) => added.remove()).catch(() => undefined)
  }
}

export function subscribePage(target: EventTarget, event: string, listener: () => void): Unsubscribe {
  target.addEventListener(event, listener)
  return () => target.removeEventListener(event, listener)
}
