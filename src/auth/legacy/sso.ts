import { RouteStore } from '#/app/navigation/RouteStore'
import { AppStore } from '#/app/stores/AppStore'
import { getAuthClient } from '#/data/clients/clients'
import { storageService } from '#/offline/storageService'
import { endSession } from '../endSession'
import type { LoginAnswer } from '../loginAnswer'
import { openSession, reportRefusedLogin } from './login'

/** Signs in with the token of a link; one that is refused leaves everything as it was. */
export async function sso({ region, token }: { region: string; token: string }): Promise<void> {
  await AppStore.device.ready
  const answer = await getAuthClient(region).post<{ data: LoginAnswer }>('/sso', {}, false, {
    Authorization: `Bearer ${token}`,
  })
  if (!answer.success) {
    reportRefusedLogin(answer.error)
    return AppStore.isLoggedIn ? RouteStore.popToRoot('/') : RouteStore.replace('/login')
  }
  // Perhaps another user's.
  if (AppStore.isLoggedIn) await endSession('refused')
  const { data } = answer.body
  await AppStore.setRegion(region)
  await storageService.setItem('client_id', data.user.login_id)
  await openSession(data, region)
  RouteStore.popModal()
}
