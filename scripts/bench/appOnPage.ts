import { runInAction } from 'mobx'
import { AppStore } from '../../src/state/stores/AppStore'
import { connectRooms } from '#/app/connectRooms'
import { createDashboardClient } from '#/data/dashboard/client'
import { OfflineStore } from '#/offline/OfflineStore'
import { openTab, turnToThisTab } from '#/offline/tabInUse'
import { queueHost } from '#/offline/queue/queueHost'
import { startOfflineService } from '#/offline/queue/startOfflineService'

connectRooms()
// The older screens' lists would come in between.
queueHost.prepareForOnline = async () => undefined

export const changes = () => OfflineStore.offlineService!.getSnapshot().context.graphOperationServices

async function isRestored(): Promise<void> {
  while (OfflineStore.offlineService!.getSnapshot().matches('initialising'))
    await new Promise((resolve) => setTimeout(resolve, 5))
}

/** The parts of the app that keep and send a worker's changes. Each call of `start` is a new run on the same device. */
export const app = {
  async start(token: string, isOnline: boolean) {
    OfflineStore.setConnection(isOnline ? 'online' : 'offline')
    AppStore.device.readyResolve()
    OfflineStore.setOfflineService(startOfflineService({ syncInterval: 0 }))
    await openTab()
    await createDashboardClient()
    OfflineStore.offlineService!.send({ type: 'GRAPH_CLIENT_INITIALISED' })
    const user = { tenant_id: 'ridgeline', user_id: 11, fullName: 'Mia Torres' }
    runInAction(() => Object.assign(AppStore, { region: 'aus', rawToken: token, user, sessionReady: true }))
    await isRestored()
  },
  connect: (isOnline: boolean) => OfflineStore.setConnection(isOnline ? 'online' : 'offline'),
  /** The worker comes from another tab; gives the milliseconds until this one is theirs. */
  async turnTo() {
    const began = performance.now()
    await turnToThisTab()
    return performance.now() - began
  },
  unsent: () => changes().length,
  isSending: () => changes().some((change) => change.getSnapshot().matches('syncing')),
}
