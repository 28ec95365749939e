import { useEffect, useState, type ComponentType } from 'react'
import { stores } from '../stores/stores'
import { StoresContext } from '../stores/StoresContext'
import { AppMachineProvider } from '../start/AppMachineProvider'
import { loadWhenIdle } from '../util/loadWhenIdle'
import { ErrorBoundary } from './ErrorBoundary'
import { StyledApp } from './StyledApp'

/** After the first screen, with all else that can wait. */
function Preloader() {
  const [Loaded, setLoaded] = useState<ComponentType>()
  useEffect(
    () =>
      loadWhenIdle(async () => {
        const { ComponentPreloader } = await import('./ComponentPreloader')
        setLoaded(() => ComponentPreloader)
      }),
    [],
  )
  return Loaded && <Loaded />
}

export function Root() {
  return (
    <ErrorBoundary>
      <StoresContext value={stores}>
        <AppMachineProvider>
          <StyledApp />
        </AppMachineProvider>
      </StoresContext>
      <Preloader />
    </ErrorBoundary>
  )
}
