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
import { offlineDataPrefix, storageService } from '#/offline/storageService'
import { HANDED_OVER_DRAFTS, LEFT_WORK, sessionOwner, unsentWorkKeys } from '#/offline/unsentWork'
import type { EndReason } from './endSession'
import { tellOtherTabs } from './otherTabs'
import { endSessionParts, guarded } from './sessionParts'
import { cancelTokenRefresh } from './tokenRefreshTimer'

/** What stays on the device whoever signs in next. */
const deviceKeys = [
  'local_db_version',
  'selected_language',
  'deviceId',
  'flags.lastValues',
  // Drafts in a phone's database outlive a logout: for their owner, nobody else.
  'session_owner',
  'pushNotificationDeviceId',
  'pushNotificationDeviceChannel',
  'recentlyUsedActivityIdsByTenantId',
  // Each waits for its own owner; the queue itself takes out what is given up.
  HANDED_OVER_DRAFTS,
  LEFT_WORK,
  'offline.queue',
  'offline.graphQueue',
]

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
  keptKeys: readonly string[],
  leaveScreens: () => void = () => undefined,
): Promise<void> {
  const isGivenUp = reason === 'user' && AppStore.sessionReady
  await forgetSession()
  await guarded('leave the screens', leaveScreens)
  OfflineStore.setLastOnlineTime(undefined)
  const kept = [...deviceKeys, ...keptKeys]
  if (isGivenUp) {
    OfflineStore.offlineService?.send({ type: 'LOGOUT' })
    await clearDevice(kept)
  } else
    await guarded('clear the storage', () =>
      storageService.clearAllExcept([...kept, ...unsentWorkKeys], [offlineDataPrefix]),
    )
}

async function clearDevice(keptKeys: readonly string[]): Promise<void> {
  await guarded('clear the storage', () => storageService.clearAllExcept(keptKeys))
  const { graphClient } = AppStore
  if (graphClient) await guarded('reset the dashboard cache', () => resetDashboardCache(graphClient))
}

/**
 * Clears what another user or tenant has left behind; what they have not sent yet waits for them, and what was just
 * installed for this session stays.
 */
export async function claimDevice(tenantId: string, userId: number | string): Promise<void> {
  const owner = sessionOwner(tenantId, userId)
  const former = await storageService.getItem<string>('session_owner')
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
  await clearDevice([...deviceKeys, ...installedKeys])
}

const installedKeys = [
  'jwt',
  'jwt_exp',
  'user_access',
  'region',
  'client_id',
  'rememberme',
  'username',
  'currentTenantId',
  'authorisationDataByTenantId',
  'authenticationData',
]
