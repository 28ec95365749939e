import { JSDOM } from 'jsdom'
import { runInAction } from 'mobx'
import { vi } from 'vitest'
import type { SessionUser } from '#/state/stores/SessionUser'
import type { RunningPlatform } from '../../local-platform'

const realFetch = globalThis.fetch

/** The platform needs Node's own globals, the app a page: this gives it one beside them. */
const { window } = new JSDOM('', { url: 'http://127.0.0.1/' })
for (const name of [
  'window',
  'document',
  'location',
  'history',
  'localStorage',
  'navigator',
  'HTMLElement',
] as const)
  Object.defineProperty(globalThis, name, {
    value: name === 'window' ? window : window[name],
    configurable: true,
  })
const never = new Promise<never>(() => undefined)

interface Person {
  tenantId: string
  userId: number
}
const mia: Person = { tenantId: 'ridgeline', userId: 11 }

/** The moment at which the process ends: at the n-th change that it sends, before or after the server has it. */
export interface Crash {
  atChange: number
  isSent: boolean
}

/**
 * For tests: the parts of the app that keep and send a worker's changes, started against a running platform as the app
 * starts them. Opened again after `close`, it is a new run on the same device.
 */
export async function openApp(platform: RunningPlatform, isOnline = true, { tenantId, userId } = mia) {
  vi.resetModules()
  const [
    stores,
    offline,
    storage,
    flags,
    queue,
    client,
    documents,
    persistence,
    { connectRooms },
    { queueHost },
    { learnServerTime },
    { patience },
  ] = await Promise.all([
    import('#/state/stores/AppStore'),
    import('#/offline/OfflineStore'),
    import('#/offline/storageService'),
    import('#/state/flags/featureFlags'),
    import('#/offline/queue/startOfflineService'),
    import('#/data/dashboard/client'),
    import('#/data/dashboard/documents'),
    import('#/data/dashboard/cachePersistence'),
    import('#/app/connectRooms'),
    import('#/offline/queue/queueHost'),
    import('#/util/serverTime'),
    import('#/data/clients/patience'),
  ])
  const { ms } = patience
  // Tests play what users do after a lost answer: these don't wait until the app has found out by itself.
  patience.ms = 0
  connectRooms()
  // Else the queue rests for some seconds when the connection is back, before it starts a refresh.
  queueHost.prepareForOnline = async () => undefined
  const { AppStore } = stores
  const { OfflineStore } = offline
  const { storageService } = storage

  let isClosed = false
  let crash: Crash | undefined
  let sent = 0
  const reach = async (address: string, { signal: _signal, ...request }: RequestInit = {}) => {
    // By which the app asks whether its page is being left.
    if (address.startsWith('data:')) return realFetch(address)
    if (isClosed) return never
    if (!OfflineStore.isOnline) throw new TypeError('Failed to fetch')
    const { pathname, search } = new URL(address, platform.origin)
    const isChange = String(request.body).includes('"mutation ')
    const isEnd = isChange && ++sent === crash?.atChange
    if (isEnd && !crash!.isSent) close()
    if (isClosed) return never
    const answer = await realFetch(platform.origin + pathname + search, request)
    if (isEnd) close()
    return isClosed ? never : answer
  }
  vi.stubGlobal('fetch', reach)

  OfflineStore.setConnection(isOnline ? 'online' : 'offline')
  AppStore.device.readyResolve()
  // Without a connection the last known flags stand, which is reported each time.
  const { warn } = console
  if (!isOnline) console.warn = () => undefined
  await flags.setupFeatureFlags()
  await flags.setFlagTargetingProperties({ tenantId })
  console.warn = warn
  const service = queue.startOfflineService({ syncInterval: 5 })
  OfflineStore.setOfflineService(service)
  const graphClient = await client.createDashboardClient()
  service.send({ type: 'GRAPH_CLIENT_INITIALISED' })

  /** Nothing of this run reaches the device or the server any more. */
  function close() {
    isClosed = true
    // Else what is to be sent again goes out later, through the `fetch` of the next run.
    runInAction(() => AppStore.logoutClear())
    const dead = () => never
    Object.assign(storageService, { getItem: dead, setItem: dead, changeItem: dead, removeItem: dead })
    Object.assign(graphClient, { mutate: dead, query: dead })
  }

  return {
    AppStore,
    OfflineStore,
    service,
    graphClient,
    /** From now on the user waits until the app has found out what became of a lost answer. */
    waitForAnswers: () => void (patience.ms = ms),
    documents: documents as typeof import('#/data/dashboard/documents'),
    async signIn() {
      const user = platform.people.user(tenantId, userId)!
      const token = await platform.tokenOf(tenantId, userId, 30 * 24 * 3600)
      learnServerTime(token)
      const sessionUser: SessionUser = {
        tenant_id: tenantId,
        user_id: userId,
        username: user.username,
        email: user.email,
        fullName: `${user.firstName} ${user.lastName}`,
        is_project_supervisor: 0,
        is_role_supervisor: 0,
        tenant_added_at: null,
        login_id: tenantId,
      }
      runInAction(() =>
        Object.assign(AppStore, { region: 'aus', rawToken: token, user: sessionUser, sessionReady: true }),
      )
    },
    /** As when the app leaves the foreground. */
    saveCache: () => persistence.saveDashboardCache(graphClient.cache),
    crashAt: (moment: Crash) => {
      crash = moment
    },
    isClosed: () => isClosed,
    close,
  }
}

export type RunningApp = Awaited<ReturnType<typeof openApp>>
