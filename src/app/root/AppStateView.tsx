import { useEffect } from 'react'
import { AuthenticatedView } from '../start/AuthenticatedView'
import { AuthenticationProvider } from '../start/AuthenticationProvider'
import { useAppMachine } from '../start/AppMachineProvider'
import { LegacyAppShell } from '../start/LegacyAppShell'
import { StartFailure } from '../start/StartFailure'
import { startIdleLoading } from '#/util/loadWhenIdle'
import { SpinnerOverlay } from './SpinnerOverlay'

/** Milliseconds that the first screen has for itself, before the code of the others is fetched. */
const FIRST_SCREEN_MS = 2000

/** What stands on the screen, by how far the start has come. */
export function AppStateView() {
  const { state } = useAppMachine()
  const isReady = state.matches('appReady') || state.matches('appReadyLegacy')
  useEffect(() => {
    if (!isReady) return
    const timer = setTimeout(startIdleLoading, FIRST_SCREEN_MS)
    return () => clearTimeout(timer)
  }, [isReady])

  if (state.matches('startFailed')) return <StartFailure />
  if (state.matches('appReadyLegacy')) return <LegacyAppShell />
  const { authenticationMachine } = state.children
  if (!state.matches('appReady') || !authenticationMachine) return <SpinnerOverlay />
  return (
    <AuthenticationProvider authenticationActor={authenticationMachine}>
      <AuthenticatedView />
    </AuthenticationProvider>
  )
}
