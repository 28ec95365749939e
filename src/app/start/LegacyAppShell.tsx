import { useEffect, useState } from 'react'
import { appinit } from '#/auth/legacy/legacySession'
import { AuthProvider } from '#/auth/provider/AuthProvider'
import { AppLoader } from '../root/AppLoader'
import { MainShell } from '../shell/MainShell'
import { useAppMachine } from './AppMachineProvider'

/** The app for tenants of the older login paths; its login screens are routes like all others. */
export function LegacyAppShell() {
  const { send } = useAppMachine()
  const [isInitialised, setInitialised] = useState(false)

  useEffect(() => {
    appinit()
      .catch((error: unknown) => console.error('[GT]: Unable to bring the session back:', error))
      .finally(() => setInitialised(true))
  }, [])

  return (
    <AuthProvider isAppInitialised={isInitialised} takeNewerPath={() => send({ type: 'AUTHENTICATE' })}>
      {isInitialised ? <MainShell /> : <AppLoader />}
    </AuthProvider>
  )
}
