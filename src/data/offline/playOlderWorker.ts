import { clear } from 'idb-keyval'
import { DateTime } from 'luxon'
import { afterAll, afterEach, beforeAll, beforeEach, expect, vi } from 'vitest'
import { startPlatform, type RunningPlatform } from '../../../local-platform'
import { openApp, type RunningApp } from '../dashboard/appOnPlatform'

const mia = { tenantId: 'ridgeline', userId: 11 }

/** For tests: what comes to pass within some seconds. */
export const eventually = <Result>(check: () => Result) => vi.waitFor(check, { timeout: 15_000 })

/** For tests: a worker with the older screens' reads and writes at a running platform, on a new day and a new device. */
export function playOlderWorker() {
  // Each start loads the whole app, and the machine may be busy.
  vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 })
  let platform!: RunningPlatform
  let running: RunningApp | undefined
  beforeAll(async () => {
    platform = await startPlatform({ port: 0, builtAppFolder: false })
  })
  beforeEach(async () => {
    platform.reset()
    await clear()
  })
  afterEach(() => running?.close())
  afterAll(() => platform.close())

  async function open({ isOnline = true, person = mia } = {}) {
    const app = (running = await openApp(platform, isOnline, person))
    const parts = {
      ...(await import('./connect')),
      ...(await import('./listLoaders')),
      ...(await import('./allocations')),
      ...(await import('../queryapi/reads')),
      ...(await import('../queryapi/writes/formResults')),
      ...(await import('../queryapi/writes/digitalDockets')),
      ...(await import('../queryapi/writes/timesheets')),
      ...(await import('#/offline/lists/updateOfflineList')),
      ...(await import('#/offline/progressStores')),
      ...(await import('#/offline/storageService')),
    }
    parts.connectOlderApis()
    await (await import('#/auth/tearDown')).claimDevice(person.tenantId, person.userId)
    await parts.storageService.initialise()
    await app.signIn()
    const { OfflineStore, service } = app
    const changes = () => service.getSnapshot().context.operationServices

    return {
      ...app,
      ...parts,
      changes,
      failed: () => changes().filter((change) => change.getSnapshot().matches('failed')),
      goOffline() {
        // Else the queue rests for some seconds when the connection is back, before it starts a refresh.
        OfflineStore.setLastOnlineTime(DateTime.now())
        OfflineStore.setConnection('offline')
      },
      goOnline: () => OfflineStore.setConnection('online'),
      /** All reference lists, without the pauses between them. */
      refreshLists: () => Promise.all(parts.offlineLoaders.map((load) => load())),
      /** Everything has reached the server or was refused. */
      settled: () =>
        eventually(() =>
          expect(changes().filter((change) => !change.getSnapshot().matches('failed'))).toHaveLength(0),
        ),
    }
  }

  return {
    get platform() {
      return platform
    },
    get work() {
      return platform.world.of('ridgeline')
    },
    open,
  }
}
