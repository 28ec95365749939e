import { useEffect, useState } from 'react'
import { storageService } from '#/offline/storageService'

const PATIENCE_MS = 8000

/** The start waits for what is stored on the device, which something else may hold. */
export function useSilentStorage(): boolean {
  const [isSilent, setSilent] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setSilent(true), PATIENCE_MS)
    const goOn = () => {
      clearTimeout(timer)
      setSilent(false)
    }
    storageService.getItem('local_db_version').then(goOn, goOn)
    return () => clearTimeout(timer)
  }, [])
  return isSilent
}
