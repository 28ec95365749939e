import { useEffect, useRef, type DependencyList, type EffectCallback } from 'react'

/** An effect that skips the first showing and runs only when a dependency changes after it. */
export function useUpdateEffect(effect: EffectCallback, dependencies: DependencyList): void {
  const isShown = useRef(false)
  const newest = useRef(effect)
  useEffect(() => {
    newest.current = effect
  })
  useEffect(() => {
    if (isShown.current) return newest.current()
    isShown.current = true
    // oxlint-disable-next-line react/exhaustive-deps -- the caller's list
  }, dependencies)
}
