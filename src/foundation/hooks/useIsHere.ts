import { useCallback, useEffect, useRef } from 'react'

/** Tells whether the component is still on screen: an answer may come after the worker has closed it. */
export function useIsHere(): () => boolean {
  const isHere = useRef(true)
  useEffect(() => {
    isHere.current = true
    return () => {
      isHere.current = false
    }
  }, [])
  return useCallback(() => isHere.current, [])
}
