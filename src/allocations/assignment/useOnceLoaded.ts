import { useEffect, useEffectEvent } from 'react'

/** Tells once that a section knows what it shows, or that it can't be had for now. */
export function useOnceLoaded(found: unknown, onLoaded: () => void): void {
  const isLoaded = found !== undefined
  const tell = useEffectEvent(onLoaded)
  useEffect(() => {
    if (isLoaded) tell()
  }, [isLoaded])
}
