import { RouteStore } from '#/state/navigation/RouteStore'
import { inThisSession, whileSessionLasts } from '#/state/session'
import { AppStore, takeUp } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { tokenText } from '#/util/jwt'
import { rememberedPassword } from '#/offline/rememberedPassword'
import { leftBy, type Whose } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'
import type { EndReason } from '../endSession'
import { forgetUser } from '../forgetUser'
import { tellOtherTabs } from '../otherTabs'
import { restoreStoredSession, startSession } from '../startSession'
import { tearDownSession } from '../tearDown'
import { stopWatchingForeground, watchForeground } from './foreground'

/** Brings back the stored session when the app starts. Whether its token still serves shows at the first request. */
export const appinit = (): Promise<void> =>
  whileSessionLasts(async (here) => {
    await here(storageService.initialise())
    await here(restoreStoredSession())
    await here(storageService.setItem('deviceId', AppStore.device.deviceId))
    // There is nothing to end; somebody may just be coming in by another tab.
    if (!AppStore.user) return openLogin()
    await here(restoreToken())
    const { user, region, isLoggedIn } = AppStore
    if (!isLoggedIn || !user?.tenant_id) return logout('refused')
    await here(startKnownSession(user, region))
  })

function openLogin(): void {
  if (!RouteStore.isOnLoginScreen) RouteStore.pushModal('/login')
}

/** Of a user whom nobody has to ask for any more. */
export async function startKnownSession(user: SessionUser, region: string): Promise<void> {
  const here = inThisSession()
  const { tenant_id: tenantId, user_id: userId, tenant_added_at: tenantAddedAt } = user
  await here(startSession({ tenantId, userId, region, tenantAddedAt, loadUser: async () => user }))
  watchForeground()
}

async function restoreToken(): Promise<void> {
  const here = inThisSession()
  const [region, jwt] = await here(
    Promise.all([storageService.getItem('region', 'none'), storageService.getItem('jwt')]),
  )
  takeUp(() => {
    AppStore.region = region
    if (tokenText(jwt)) AppStore.rawToken = jwt!
  })
}

let running: Promise<void> | undefined

/** Ends a session of the older login paths and opens their login screen, once however many ask for it. */
export function logout(reason: EndReason): Promise<void> {
  running ??= runLogout(reason).finally(() => {
    running = undefined
  })
  return running
}

async function runLogout(reason: EndReason): Promise<void> {
  stopWatchingForeground()
  // What a former session has left there is cleared when the next user signs in.
  if (RouteStore.isOnLoginScreen) return forgetUser()
  await tearDownSession(reason, leftForLogin(), openLogin)
  tellOtherTabs(null)
}

/** What the login form begins with the next time. */
async function leftForLogin(): Promise<readonly Whose[]> {
  const isRemembered = !AppStore.device.isWebClient && !!(await storageService.getItem('rememberme'))
  if (isRemembered) return [...leftBy.olderLogout, 'rememberedLogin']
  await rememberedPassword.remove()
  return leftBy.olderLogout
}
