import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { rememberedPassword } from '#/offline/rememberedPassword'
import { leftBy } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'
import type { EndReason } from '../endSession'
import { tellOtherTabs } from '../otherTabs'
import { validateJwt } from '../serviceToken'
import { restoreStoredSession, startSession } from '../startSession'
import { forgetSession, tearDownSession } from '../tearDown'
import { stopWatchingForeground, watchForeground } from './foreground'

/** Brings back the stored session when the app starts. */
export async function appinit(): Promise<void> {
  await storageService.initialise()
  await restoreStoredSession()
  await AppStore.setRegion(await storageService.getItem('region', 'none'))
  await storageService.setItem('deviceId', AppStore.device.deviceId)
  await validateJwt()
  const { user, region, isLoggedIn } = AppStore
  if (!isLoggedIn || !user?.tenant_id) return logout('refused')
  await startSession({
    tenantId: user.tenant_id,
    userId: user.user_id,
    region,
    tenantAddedAt: user.tenant_added_at,
    loadUser: async () => user,
  })
  watchForeground()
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
  if (RouteStore.isOnLoginScreen) return forgetSession()
  const isRemembered = !AppStore.device.isWebClient && !!(await storageService.getItem('rememberme'))
  if (!isRemembered) await rememberedPassword.remove()
  const left = isRemembered ? ([...leftBy.olderLogout, 'rememberedLogin'] as const) : leftBy.olderLogout
  await tearDownSession(reason, left, () => RouteStore.pushModal('/login'))
  tellOtherTabs(null)
}
