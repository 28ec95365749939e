import { useEffect, useState } from 'react'
import { PATIENCE_MS } from '../loading/shortly'

/** Whether to wait on for the server: what lies on the device shows without it after a moment. */
export function useShortWait(isLoading: boolean): boolean {
  const [isLong, setLong] = useState(false)
  useEffect(() => {
    if (!isLoading) return
    const patience = setTimeout(() => setLong(true), PATIENCE_MS)
    return () => {
      clearTimeout(patience)
      setLong(false)
    }
  }, [isLoading])
  return isLoading && !isLong
}
