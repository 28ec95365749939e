import type { Region } from '#/data/endpoints/endpoints'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { learnServerTime } from '#/util/serverTime'
import { scheduleTokenRefresh } from '../serviceToken'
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

/** Makes a service token the current one; fails when it is none. */
export function installServiceToken(token: string): void {
  AppStore.rawToken = token
  scheduleTokenRefresh(AppStore.token?.exp)
}
