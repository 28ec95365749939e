import { authorisationError } from '../authorisationError'
import { loginTypeLabel } from './loginTypes'
import type { AuthenticationData } from '../vaults/AuthenticationVault'
import type { TenantAuthorisationData } from '../vaults/AuthorisationVault'

/** Whether the way in which the user signed in is good enough for the tenant. */
export function checkLoginRequirements(data: AuthenticationData, tenant: TenantAuthorisationData): void {
  const { tenantName, mfaRequired, authTypeEnforced: required } = tenant
  if (mfaRequired && !data.loginHasMFAEnabled) throw authorisationError('mfaNotMet')
  const used = data.loginAuthenticationType ?? ''
  if (required && used !== 'PING' && used !== required)
    throw authorisationError('authTypeNotMet', {
      tenantName,
      currentAuthType: loginTypeLabel(used),
      requiredAuthType: loginTypeLabel(required),
    })
}
