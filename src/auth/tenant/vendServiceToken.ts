import type { Region } from '#/data/endpoints/endpoints'
import { inThisSession } from '#/state/session'
import { learnServerTime } from '#/util/serverTime'
import { installServiceToken } from '../serviceToken'
import { askTenantEndpoint } from './tenantDetails'

/** Exchanges the identity server's access token for the service token of one tenant. */
export async function vendServiceToken(who: {
  authenticationData: { accessToken: string }
  region: string
  tenantId: string
}): Promise<void> {
  const here = inThisSession()
  const { userToken } = await here(
    askTenantEndpoint<{ userToken: string }>(
      who.region as Region,
      '/auth/vend',
      who.authenticationData.accessToken,
      { 'X-QUORVANE-TENANT-ID': who.tenantId },
      'Failed to vend SLS Auth JWT',
    ),
  )
  learnServerTime(userToken)
  installServiceToken(userToken)
}
