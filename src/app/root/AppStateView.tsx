/*
 * Chooses one view from the state of the app machine, a failed start and the legacy shell first.
 * The signed-in view also needs the child actor authenticationMachine, which is passed on through
 * a provider.
 */
import { AuthenticatedView } from '../start/AuthenticatedView'
import { AuthenticationProvider } from '../start/AuthenticationProvider'
import { useAppMachine } from '../start/AppMachineProvider'
import { LegacyAppShell } from '../start/LegacyAppShell'
import { StartFailure } from '../start/StartFailure'
import { SpinnerOverlay } from './SpinnerOverlay'

/** What stands on the screen, by how far the start has come. */
export function AppStateView() {
  const { state } = useAppMachine()
  if (state.matches('startFailed')) return <StartFailure />
  if (state.matches('appReadyLegacy')) return <LegacyAppShell />
  const { authenticationMachine } = state.children
  // Both conditions count: the spinner also stays while appReady is reached but the child actor is
  // absent.
  if (!state.matches('appReady') || !authenticationMachine) return <SpinnerOverlay />
  return (
    <AuthenticationProvider authenticationActor={authenticationMachine}>
      <AuthenticatedView />
    </AuthenticationProvider>
  )
}
