import { useAuthorisation } from '#/auth/AuthorisationProvider'
import { AuthorisationVault } from '#/auth/vaults/AuthorisationVault'
import { AppLoader } from '../root/AppLoader'
import { MainShell } from '../shell/MainShell'
import { TenantSelectionScreen } from './TenantSelectionScreen'

/** What the user sees of the way into a tenant; once it is found, the app itself. */
export function AuthorisedView() {
  const { state, send } = useAuthorisation()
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
