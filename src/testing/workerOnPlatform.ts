/*
 * Runs a local platform for a test file and gives its tests an app that works against it. Calling
 * `playWorker` registers the hooks that start the platform once, reset it with the clock and the
 * device's storage before each test, and close it at the end, so it has to be called where vitest
 * accepts hooks. `open` then starts the app and joins its functions with those of the modules for
 * daily log, timesheets and allocations in one object. The hooks and the helpers for time share
 * the platform, the running app and the time let go by.
 */
import { clear } from 'idb-keyval'
import { DateTime } from 'luxon'
import { afterAll, afterEach, beforeAll, beforeEach, expect, vi } from 'vitest'
import { startPlatform, type RunningPlatform } from '../../local-platform'
import { openApp, type RunningApp } from './appOnPlatform'

const mia = 11
const point = { latitude: -27.4, longitude: 153 }
const hour = 3_600_000

/** For tests: a worker with the app at a running platform, on a new day at 8 in the morning, on a new device. */
export function playWorker() {
  let platform!: RunningPlatform
  let running: RunningApp | undefined
  /** Milliseconds that a test has let go by at once. */
  let passed = 0
  beforeAll(async () => {
    platform = await startPlatform({ port: 0, builtAppFolder: false })
  })
  beforeEach(async () => {
    const morning = DateTime.now().startOf('day').plus({ hours: 8 }).toMillis()
    // Only `Date` is faked. Timers go on as usual, so waiting with a timeout and the delayed
    // position below still work.
    vi.useFakeTimers({ toFake: ['Date'], now: morning })
    passed = 0
    // Bound before the spy is set, else the mock would call itself. A real second adds just 10 ms
    // to the counter, while hours let go by through `pass` are added in full.
    const counter = performance.now.bind(performance)
    // The clock stands still: to the app a counter that ran on would tell of a clock that is put right.
    vi.spyOn(performance, 'now').mockImplementation(() => counter() / 100 + passed)
    platform.reset()
    platform.world.timeZone = DateTime.now().zoneName
    await clear()
  })
  afterEach(() => {
    // Can be deleted because `takePosition` defines them as configurable; a test that never called
    // it has nothing to remove.
    for (const name of ['geolocation', 'permissions']) Reflect.deleteProperty(navigator, name)
    running?.close()
    vi.useRealTimers()
  })
  afterAll(() => platform.close())

  async function open({ isOnline = true, isSignedIn = true, userId = mia } = {}) {
    const person = { tenantId: 'ridgeline', userId }
    const app = (running = await openApp(platform, isOnline, person))
    const { claimDevice } = await import('#/auth/tearDown')
    if (isSignedIn) {
      await claimDevice(person.tenantId, userId)
      await app.signIn()
    }
    const { graphClient, documents, OfflineStore, service } = app
    // The names are matched to the imports by position alone, so a new module has to go to the
    // same place in both lists.
    const [
      taps,
      tracking,
      leaving,
      answers,
      creation,
      breaks,
      record,
      edits,
      days,
      saving,
      sending,
      editing,
      services,
    ] = await Promise.all([
      import('#/dailylog/checkIn'),
      import('#/dailylog/trackEntry'),
      import('#/dailylog/checkOut'),
      import('#/allocations/answerAllocation'),
      import('#/timesheets/creation/creation'),
      import('#/timesheets/record/breaks'),
      import('#/timesheets/record/timesheet'),
      import('#/timesheets/record/edits'),
      import('#/timesheets/record/days'),
      import('#/timesheets/sending/saving'),
      import('#/timesheets/sending/sendEdited'),
      import('#/timesheets/editing'),
      import('#/data/dashboard/mutationServices'),
    ])
    const query = documents.getWorkerDayByDate
    // The date is fixed when the app is opened. After `pass` has gone beyond midnight, `day` and
    // `fetchDay` still ask for the day of opening.
    const variables = { date: DateTime.now().toISODate() }
    const changes = () => service.getSnapshot().context.graphOperationServices

    // Where two of these export the same name the later one wins, and the members written out
    // below win over them all.
    return {
      ...app,
      ...taps,
      ...tracking,
      ...leaving,
      ...answers,
      ...creation,
      ...breaks,
      ...record,
      ...edits,
      ...days,
      ...saving,
      ...sending,
      ...editing,
      changes,
      failed: () => changes().filter((change) => change.getSnapshot().matches('failed')),
      /** What the worker reads of a failed change. */
      errorDisplay(change: ReturnType<typeof changes>[number]) {
        const { operation, cacheId } = change.getSnapshot().context
        return services.getMutationService(operation.operationName)!.makeErrorProperties(cacheId).errorDisplay
      },
      /** The day as My Day shows it. */
      day: () => graphClient.cache.readQuery({ query, variables })!.workerDay!,
      // Asks the server even if the day is cached, and the answer goes into the cache, from which
      // `day` then reads it.
      fetchDay: () => graphClient.query({ query, variables, fetchPolicy: 'network-only' }),
      async activities() {
        const { data } = await graphClient.query({
          query: documents.getActivities,
          fetchPolicy: 'network-only',
        })
        const own = data!.activities!.edges.map(({ node }) => node)
        return own.filter(({ isPayable, isSystem }) => isPayable && !isSystem)
      },
      async site() {
        const { data } = await graphClient.query({ query: documents.getSites, fetchPolicy: 'network-only' })
        return data!.sites!.edges[0]!.node
      },
      async role() {
        const { data } = await graphClient.query({
          query: documents.getWorkerRoles,
          fetchPolicy: 'network-only',
        })
        const { __typename, id, workerRoleId, name, requirements } = data!.workerRoles!.edges[0]!.node
        return { __typename, id, workerRoleId, name, requirements }
      },
      goOffline: () => OfflineStore.setConnection('offline'),
      goOnline: () => OfflineStore.setConnection('online'),
      /** Everything has reached the server or was refused. */
      settled: () =>
        vi.waitFor(
          () => {
            expect(service.getSnapshot().matches('online')).toBe(true)
            // Failed changes stay in the list and are left out here, so a refusal also counts as
            // settled; a test looks at `failed` to tell the two apart.
            expect(changes().filter((change) => !change.getSnapshot().matches('failed'))).toEqual([])
          },
          { timeout: 8000 },
        ),
    }
  }

  return {
    // A getter, because the platform is only assigned in `beforeAll`, after this object has been
    // returned.
    get platform() {
      return platform
    },
    open,
    /** The phone knows where it is, but takes a while to find out. */
    takePosition(milliseconds: number) {
      const getCurrentPosition = (tell: (position: object) => void) =>
        setTimeout(() => tell({ coords: point, timestamp: Date.now() }), milliseconds)
      const geolocation = { getCurrentPosition, watchPosition: () => 0, clearWatch: () => undefined }
      const permissions = { query: async () => ({ state: 'granted' }) }
      for (const [name, value] of Object.entries({ geolocation, permissions }))
        Object.defineProperty(navigator, name, { value, configurable: true })
    },
    pass(hours: number) {
      // The counter and the date move by the same amount, 7,200,000 ms each for `pass(2)`, so to
      // the app this is time gone by and not a clock that was set.
      passed += hours * hour
      vi.setSystemTime(Date.now() + hours * hour)
    },
    /** Somebody, or the network, sets the device's clock. */
    setClock(hours: number) {
      const { clock } = platform
      // The server's clock is moved back by as much as the date goes forward, and the counter is
      // left alone, so only the device is wrong. Each call builds on the clock before it: 3 and
      // then -1 leave the device 2 hours ahead.
      platform.clock = () => clock() - hours * hour
      vi.setSystemTime(Date.now() + hours * hour)
    },
    /** What the server has of the worker, the newest last. */
    arrived: () => platform.world.of('ridgeline').timesheets.where(({ userId }) => userId === mia),
  }
}
