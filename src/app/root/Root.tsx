import { stores } from '#/data/queryapi/stores/stores'
import { StoresContext } from '#/data/queryapi/stores/StoresContext'
import { AppMachineProvider } from '../start/AppMachineProvider'
import { ErrorBoundary } from './ErrorBoundary'
import { StyledApp } from './StyledApp'

export function Root() {
  return (
    <ErrorBoundary>
      <StoresContext value={stores}>
        <AppMachineProvider>
          <StyledApp />
        </AppMachineProvider>
      </StoresContext>
    </ErrorBoundary>
  )
}
