import { type ComponentType, useEffect, useState } from 'react'
import { inTurn } from '#/util/turns'
import { loadWhenIdle } from '#/util/loadWhenIdle'

/** A component that nobody sees at first: its code comes when the page is idle, at the latest when it is to be drawn. */
export function onceLoaded<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
): ComponentType<Props> {
  let loaded: ComponentType<Props> | undefined
  const loadOnce = async () => (loaded ??= await load())
  loadWhenIdle(loadOnce)
  return function OnceLoaded(props) {
    const [Component, setComponent] = useState(() => loaded)
    useEffect(() => {
      if (Component) return
      const show = () =>
        loadOnce().then(
          (component) => setComponent(() => component),
          // Opening it again is another try.
          (error: unknown) => console.warn('[gt]: This can’t be had without a connection yet:', error),
        )
      inTurn(() => void show())
    }, [Component])
    return Component && <Component {...props} />
  }
}
