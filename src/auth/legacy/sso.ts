import { RouteStore } from '#/state/navigation/RouteStore'
import { SessionOver } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { repeatable } from '#/data/clients/ApiClient'
import { getAuthClient } from '#/data/clients/clients'
import { t } from '#/foundation/texts/translator'
import { sessionOwner } from '#/offline/sessionOwner'
import { storageService } from '#/offline/storageService'
import { toSessionUser, type LoginAnswer } from '../loginAnswer'
import { authMachineEnabled } from '../loginPaths'
import { openSession, readLogin, reportFailedLogin, reportRefusedLogin } from './login'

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
    if (!(error instanceof SessionOver)) await reportFailedLogin(error)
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
    await reportRefusedLogin(answer.error)
    return false
  }
  const login = readLogin(answer.body)
  if (!(await mayTakeOver(login))) return false
  await openSession(login, region, true)
  await storageService.setItem('client_id', login.user.login_id)
  return true
}

/** Anybody can send a link: nobody becomes somebody else without knowing it. */
async function mayTakeOver(login: LoginAnswer): Promise<boolean> {
  const { user, isLoggedIn } = AppStore
  const other = toSessionUser(login.user)
  if (!isLoggedIn || !user || isSamePerson(user, other)) return true
  return DialogStore.open({
    rawTitle: t('login.link.takeOver', nameOf(user), nameOf(other)),
    OKButton: 'Continue',
    hasCancel: true,
    keepOpen: true,
  })
}

const isSamePerson = (one: SessionUser, other: SessionUser) =>
  sessionOwner(one.tenant_id, one.user_id) === sessionOwner(other.tenant_id, other.user_id)

const nameOf = ({ fullName, username }: SessionUser) => fullName || username

function leave(): void {
  if (!AppStore.isLoggedIn) return RouteStore.replace('/login')
  RouteStore.popToRoot('/')
  // The link has brought them into the older app shell.
  if (authMachineEnabled() && !AppStore.user?.isByLink) location.reload()
}

/** A reload on the way in has lost the link's token: nothing more will come. */
export function leaveLostLink(): void {
  if (!isSigningIn) leave()
}
