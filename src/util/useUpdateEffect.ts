import { useEffect, useEffectEvent, useRef, type DependencyList, type EffectCallback } from 'react'

/** An effect that skips the first showing and runs only when a dependency changes after it. */
export function useUpdateEffect(effect: EffectCallback, dependencies: DependencyList): void {
  const isShown = useRef(false)
  const run = useEffectEvent(effect)
  useEffect(() => {
    if (isShown.current) return run()
    isShown.current = true
    // oxlint-disable-next-line react/exhaustive-deps -- the caller's list
  }, dependencies)
}
