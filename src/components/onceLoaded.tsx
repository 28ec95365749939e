import { type ComponentType, useEffect, useState } from 'react'
import { inTurn } from '#/util/turns'
import { loadWhenIdle, nextConnection } from '#/util/loadWhenIdle'

/**
 * A component that nobody sees at first: its code comes when the page is idle, at the latest when it is to be drawn. When
 * it can't be had without a connection, `Missing` stands there until it can.
 */
export function onceLoaded<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  Missing?: ComponentType,
): ComponentType<Props> {
  let loaded: ComponentType<Props> | undefined
  const loadOnce = async () => (loaded ??= await load())
  loadWhenIdle(loadOnce)
  return function OnceLoaded(props) {
    const [Component, setComponent] = useState(() => loaded)
    const [isMissing, setMissing] = useState(false)
    useEffect(() => {
      if (Component) return
      let isAwaited = true
      const show = async () => {
        do
          try {
            const component = await loadOnce()
            setComponent(() => component)
            return
          } catch (error) {
            console.warn('[gt]: This can’t be had without a connection yet:', error)
            setMissing(true)
            await nextConnection()
          }
        while (isAwaited)
      }
      inTurn(() => void show())
      return () => void (isAwaited = false)
    }, [Component])
    if (Component) return <Component {...props} />
    return isMissing && Missing && <Missing />
  }
}
