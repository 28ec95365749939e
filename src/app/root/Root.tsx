/*
 * Nests what the whole app relies on. The error boundary is outermost, so failures while drawing
 * the providers reach it too; the preloader sits inside AppMachineProvider because it reads the
 * machine's state.
 */
import { stores } from '#/data/queryapi/stores/stores'
import { StoresContext } from '#/data/queryapi/stores/StoresContext'
import { AppMachineProvider } from '../start/AppMachineProvider'
import type { AppActor } from '../start/startApp'
import { ComponentPreloader } from './ComponentPreloader'
import { ErrorBoundary } from './ErrorBoundary'
import { StyledApp } from './StyledApp'

export function Root({ app }: { app: AppActor }) {
  return (
    <ErrorBoundary>
      <StoresContext value={stores}>
        <AppMachineProvider app={app}>
          <StyledApp />
          <ComponentPreloader />
        </AppMachineProvider>
      </StoresContext>
    </ErrorBoundary>
  )
}
