import { runInAction } from 'mobx'
import { AppStore } from '#/state/stores/AppStore'
import { clearSessionData } from '#/util/sessionEnd'
import {
  reloadRecentRecords,
  resetDashboardCache,
  saveUnsentRecords,
} from '#/data/dashboard/cachePersistence'
import { OfflineStore } from '#/offline/OfflineStore'
import { setWorkAside, takeWorkUp } from '#/data/leftWork'
import { keysOf, leftBy, unsentWork, type Whose } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'
import { sessionOwner } from '#/offline/sessionOwner'
import type { EndReason } from './endSession'
import { tellOtherTabs } from './otherTabs'
import { endSessionParts, guarded } from './sessionParts'
import { cancelTokenRefresh } from './tokenRefreshTimer'

/** Ends what runs for the user and forgets them in memory. */
export async function forgetSession(): Promise<void> {
  await endSessionParts()
  cancelTokenRefresh()
  // A request that begins a moment later would take it up again.
  await guarded('forget the service token', () => storageService.removeItem('jwt'))
  runInAction(() => {
    AppStore.tokenRefreshPromise = undefined
    AppStore.logoutClear()
  })
  await guarded('clear the data in memory', clearSessionData)
}

/**
 * Ends what a tenant session has set up. Every step is guarded: the user never stays between two sessions. Only a logout
 * gives the unsent work up, and only once the session stands, for it may be another's; else it stays on the device for its
 * owner. `leaveScreens` runs before the data under the screens go.
 */
export async function tearDownSession(
  reason: EndReason,
  left: readonly Whose[],
  leaveScreens: () => void = () => undefined,
): Promise<void> {
  const isGivenUp = reason === 'user' && AppStore.sessionReady
  await forgetSession()
  await guarded('leave the screens', leaveScreens)
  OfflineStore.setLastOnlineTime(undefined)
  if (isGivenUp) {
    OfflineStore.offlineService?.send({ type: 'LOGOUT' })
    await clearDevice(left)
  } else
    await guarded('clear the storage', () => storageService.clearAllExcept(keysOf(...left, ...unsentWork)))
}

async function clearDevice(left: readonly Whose[]): Promise<void> {
  await guarded('clear the storage', () => storageService.clearAllExcept(keysOf(...left)))
  const { graphClient } = AppStore
  if (graphClient) await guarded('reset the dashboard cache', () => resetDashboardCache(graphClient))
}

/**
 * Clears what another user or tenant has left behind; what they have not sent yet waits for them, and what was just
 * installed for this session stays.
 */
export async function claimDevice(tenantId: string, userId: number | string): Promise<void> {
  const owner = sessionOwner(tenantId, userId)
  const former = await storageService.getItem('session_owner')
  // They tell which records are unsent.
  await OfflineStore.offlineService?.written()
  if (former !== owner) {
    if (former) await clearFormer(former)
    await storageService.setItem('session_owner', owner)
  }
  // Here also when the app was closed halfway the last time.
  const { graphClient } = AppStore
  if ((await takeWorkUp(owner)) && graphClient)
    await guarded('show the unsent changes', () => reloadRecentRecords(graphClient))
  if (former === owner) return
  OfflineStore.offlineService?.send({ type: 'OWNER_CHANGED' })
  await OfflineStore.offlineService?.written()
  tellOtherTabs(owner)
}

async function clearFormer(former: string): Promise<void> {
  clearSessionData()
  if (AppStore.graphClient) await saveUnsentRecords()
  await setWorkAside(former)
  await clearDevice(leftBy.nextWorker)
}
