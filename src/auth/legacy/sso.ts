import { RouteStore } from '#/state/navigation/RouteStore'
import { SessionOver } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { repeatable } from '#/data/clients/ApiClient'
import { getAuthClient } from '#/data/clients/clients'
import { storageService } from '#/offline/storageService'
import { openSession, reportFailedLogin, reportRefusedLogin } from './login'

interface SignInLink {
  region: string
  token: string
}

let isSigningIn = false

/** Signs in with the token of a link; one that is refused leaves everything as it was. */
export async function sso(link: SignInLink): Promise<void> {
  isSigningIn = true
  try {
    if (await follow(link)) RouteStore.popModal()
    else leave()
  } catch (error) {
    if (!(error instanceof SessionOver)) reportFailedLogin(error)
    leave()
  } finally {
    isSigningIn = false
  }
}

async function follow({ region, token }: SignInLink): Promise<boolean> {
  await AppStore.device.ready
  const answer = await getAuthClient(region).post(
    '/sso',
    {},
    false,
    { Authorization: `Bearer ${token}` },
    repeatable,
  )
  if (!answer.success) {
    reportRefusedLogin(answer.error)
    return false
  }
  const { user } = await openSession(answer.body, region, true)
  await storageService.setItem('client_id', user.login_id)
  return true
}

function leave(): void {
  if (AppStore.isLoggedIn) RouteStore.popToRoot('/')
  else RouteStore.replace('/login')
}

/** A reload on the way in has lost the link's token: nothing more will come. */
export function leaveLostLink(): void {
  if (!isSigningIn) leave()
}
