import { useEffect } from 'react'
import { startIdleLoading } from '#/util/loadWhenIdle'
import { useAppMachine } from '../start/AppMachineProvider'

/** Milliseconds that the first screen has for itself. */
const FIRST_SCREEN_MS = 2000

/** Shows nothing: it fetches the code of all other screens before anybody opens one, perhaps without a connection. */
export function ComponentPreloader() {
  const { state } = useAppMachine()
  const isReady = state.matches('appReady') || state.matches('appReadyLegacy')
  useEffect(() => {
    if (!isReady) return
    const timer = setTimeout(startIdleLoading, FIRST_SCREEN_MS)
    return () => clearTimeout(timer)
  }, [isReady])
  return null
}
