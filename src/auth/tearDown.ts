import { RouteStore } from '#/state/navigation/RouteStore'
import { inThisSession } from '#/state/session'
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
import { NOBODY, sessionOwner } from '#/offline/sessionOwner'
import type { EndReason } from './endSession'
import { forgetUser } from './forgetUser'
import { tellOtherTabs } from './otherTabs'
import { endSessionParts, guarded } from './sessionParts'

/**
 * Ends what a tenant session has set up. Every step is guarded: the user never stays between two sessions. What they have
 * not sent yet waits on the device for them, whoever ended it; a logout leaves nothing else. `leaveScreens` runs before
 * the data under the screens go.
 */
export function tearDownSession(...how: Parameters<typeof tearDown>): Promise<void> {
  tornDown = tearDown(...how)
  return tornDown
}

let tornDown: Promise<void> = Promise.resolve()

/**
 * Before a sign-in, by whatever way: the last session is over, perhaps another worker's, and so is all that it had set up. Nobody may have
 * ended it: its sign-in was refused at the start, or a link comes in between.
 */
export async function makeWay(): Promise<void> {
  await tornDown
  await tearDownSession('refused', leftBy.nextWorker)
}

async function tearDown(
  reason: EndReason,
  left: readonly Whose[] | Promise<readonly Whose[]>,
  leaveScreens: () => void = () => undefined,
): Promise<void> {
  // One that nobody has taken up in this run lies on the device.
  const token = AppStore.rawToken ?? (await storageService.getItem('jwt')) ?? undefined
  const forgotten = forgetUser()
  await guarded('leave the screens', leaveScreens)
  await forgotten
  await endSessionParts(token)
  await guarded('clear the storage', async () => {
    const owner = await storageService.getItem('session_owner')
    if (reason !== 'user' || !owner)
      return storageService.clearAllExcept(keysOf(...(await left), ...unsentWork))
    await clearDevice(owner, await left)
    await storageService.setItem('session_owner', NOBODY)
  })
}

/** They tell which records are unsent. */
const storedChanges = async () => OfflineStore.offlineService?.written()

/** Leaves nothing of the device's last worker but what waits to be sent in their name. */
async function clearDevice(owner: string, left: readonly Whose[]): Promise<void> {
  const { graphClient } = AppStore
  if (owner !== NOBODY) {
    await storedChanges()
    if (graphClient) await saveUnsentRecords(graphClient)
    await setWorkAside(owner)
    OfflineStore.offlineService?.send({ type: 'LOGOUT' })
  }
  await storageService.clearAllExcept(keysOf(...left))
  OfflineStore.setLastOnlineTime(undefined)
  if (graphClient) await guarded('reset the dashboard cache', () => resetDashboardCache(graphClient))
}

/**
 * Clears what another user or tenant has left behind; what they have not sent yet waits for them, and what was just
 * installed for this session stays.
 */
export async function claimDevice(tenantId: string, userId: number | string): Promise<void> {
  const here = inThisSession()
  const owner = sessionOwner(tenantId, userId)
  const former = await here(storageService.getItem('session_owner'))
  await here(storedChanges())
  if (former && former !== owner) {
    clearSessionData()
    if (former !== NOBODY) RouteStore.forgetPages()
    await here(endSessionParts(undefined))
    await here(clearDevice(former, leftBy.nextWorker))
  }
  if (former !== owner) await here(storageService.setItem('session_owner', owner))
  // Here also when the app was closed halfway the last time.
  const { graphClient } = AppStore
  const isBack = await here(takeWorkUp(owner))
  if (isBack && graphClient)
    await here(guarded('show the unsent changes', () => reloadRecentRecords(graphClient)))
  if (former === owner && !isBack) return
  OfflineStore.offlineService?.send({ type: 'OWNER_CHANGED' })
  await here(storedChanges())
  tellOtherTabs(owner)
}
