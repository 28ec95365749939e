import { useEffect } from 'react'
import { useAuthorisation } from '#/auth/AuthorisationProvider'
import { AuthorisationVault } from '#/auth/vaults/AuthorisationVault'
import { matchRoute } from '../navigation/matchRoute'
import { RouteStore } from '../navigation/RouteStore'
import { AppLoader } from '../root/AppLoader'
import { loadScreen } from '../screens'
import { MainShell } from '../shell/MainShell'
import { TenantSelectionScreen } from './TenantSelectionScreen'

/** What the user sees of the way into a tenant; once it is found, the app itself. */
export function AuthorisedView() {
  const { state, send } = useAuthorisation()

  useEffect(() => {
    const route = matchRoute(RouteStore.currentPath ?? '/')
    // The first screen's code comes while the session is prepared; the screen itself tells when it can't be had.
    if (route) loadScreen(route.path).catch(() => {})
  }, [])

  if (state?.matches('authorised')) return <MainShell />
  if (!state?.matches({ unauthorised: 'idle' })) return <AppLoader />
  return (
    <TenantSelectionScreen
      tenantDetails={AuthorisationVault.getAllAuthorisationData().filter((tenant) => tenant.isTenantActive)}
      onTenantSelect={() => send({ type: 'LOGIN' })}
      onLogout={() => send({ type: 'LOGOUT' })}
      errorMessage={state.context.errorMessage ?? undefined}
    />
  )
}
