import { useRef } from 'react'

/** What is tapped while the work runs doesn't count, whatever the button looks like. */
export function useOneAtATime(): (work: () => unknown) => Promise<void> {
  const isRunning = useRef(false)
  return async (work) => {
    if (isRunning.current) return
    const result = work()
    if (!(result instanceof Promise)) return
    isRunning.current = true
    try {
      await result
    } finally {
      isRunning.current = false
    }
  }
}
