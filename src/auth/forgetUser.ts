import { runInAction } from 'mobx'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { clearSessionData } from '#/util/sessionEnd'
import { guarded } from './sessionParts'
import { cancelTokenRefresh } from './tokenRefreshTimer'

/**
 * How every session ends, and what comes before each sign-in: at once nothing that was begun for the user goes on, and
 * neither the memory nor the device has a token of theirs. The servers hear of it later.
 */
export async function forgetUser(): Promise<void> {
  cancelTokenRefresh()
  const { user } = AppStore
  runInAction(() => {
    AppStore.tokenRefreshPromise = undefined
    AppStore.logoutClear()
  })
  clearSessionData()
  // Where nobody was signed in, the address names the page that whoever signs in now wants to see.
  if (user) RouteStore.forgetPages()
  await guarded('forget the service token', () => storageService.removeItem('jwt'))
  // Nobody could sign in any more.
  if (OfflineStore.isForcedOffline)
    await guarded('leave the offline mode', () => OfflineStore.setIsForcedOffline(false))
}
