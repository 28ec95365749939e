import { clear } from 'idb-keyval'
import { DateTime } from 'luxon'
import { afterAll, afterEach, beforeAll, beforeEach, expect, vi } from 'vitest'
import { startPlatform, type RunningPlatform } from '../../local-platform'
import { openApp, type RunningApp } from './appOnPlatform'

/** For tests: what comes to pass within some seconds. */
export const eventually = <Result>(check: () => Result) => vi.waitFor(check, { timeout: 15_000 })

const MIA = 11

/** For tests: with the offset of the device. */
export const minutesAgo = (minutes: number) =>
  DateTime.now().minus({ minutes }).startOf('second').toISO({ suppressMilliseconds: true })

const photo = `data:image/png;base64,${btoa('a picture')}`
/** Two answers, one of them with a photo that is on the device only. */
const answers = [
  { field_id: 1, value: 'North gate' },
  { '$type:imagecapture': true, field_id: 2, attachments: [photo], filenames: ['1.png'], filepaths: [''] },
]

/** For tests: what a worker fills in. */
export const samples = {
  answers,
  formResult: (more: object = {}) => ({
    form: { id: 605, title: 'Site photos' },
    result_data: answers,
    in_progress: false,
    ...more,
  }),
  docket: () => ({ docket_template: { id: 651 }, client: { id: 301 }, result_data: answers }),
  timesheet: () => ({
    user: { id: MIA },
    client: { id: 301 },
    task: { id: 251 },
    submitted_date: '2024-05-06',
    activities: [{ activity: { id: 101 }, start_time: '08:00', end_time: '12:00' }],
  }),
  checkOut: () => ({
    check_out_time: minutesAgo(5),
    user: { id: MIA },
    break_time: 30,
    comments: 'Rain',
    docket: { number: '12', date: '2024-05-06', comments: '', image: { data: btoa('paper') } },
    signature: { name: 'Mia', image: { data: btoa('signature') } },
  }),
}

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

  async function open({ isOnline = true, person = { tenantId: 'ridgeline', userId: MIA } } = {}) {
    const app = (running = await openApp(platform, isOnline, person))
    const parts = {
      ...(await import('#/data/queryapi/offline/listLoaders')),
      ...(await import('#/data/queryapi/offline/allocations')),
      ...(await import('#/data/queryapi/offline/formResults')),
      ...(await import('#/data/queryapi/reads')),
      ...(await import('#/data/queryapi/writes/formResults')),
      ...(await import('#/data/queryapi/writes/digitalDockets')),
      ...(await import('#/data/queryapi/writes/timesheets')),
      ...(await import('#/data/queryapi/writes/allocations')),
      ...(await import('#/data/queryapi/writes/materialTransactions')),
      ...(await import('#/data/queryapi/writes/orderJournals')),
      ...(await import('#/data/queryapi/offline/lists/updateOfflineList')),
      ...(await import('#/offline/progressStores')),
      ...(await import('#/offline/storageService')),
    }
    const { success } = await import('#/data/clients/ApiResult')
    await (await import('#/auth/tearDown')).claimDevice(person.tenantId, person.userId)
    await parts.storageService.initialise()
    await app.signIn()
    const { OfflineStore, service } = app
    const changes = () => service.getSnapshot().context.operationServices

    return {
      ...app,
      ...parts,
      /** Without a connection it lies on the device, and the test queues it. */
      createFormResult: async (...given: Parameters<typeof parts.createFormResult>) =>
        OfflineStore.isOffline
          ? success({ data: await parts.createFormResultOffline(given[0]) })
          : parts.createFormResult(...given),
      changes,
      failed: () => changes().filter((change) => change.getSnapshot().matches('failed')),
      goOffline() {
        // Else the queue rests for some seconds when the connection is back, before it starts a refresh.
        OfflineStore.setLastOnlineTime(DateTime.now())
        OfflineStore.setConnection('offline')
      },
      goOnline: () => OfflineStore.setConnection('online'),
      /** The screens hand these to the queue themselves. */
      queueForm(action: 'formCreate' | 'formSubmit' | 'inProgressFormUpdate', id: number) {
        const data = { action, entityId: String(id), title: 'Form' }
        service.send({ type: 'ADD_OPERATION_SERVICE', data })
      },
      /** A shift that runs now; the last half hour before midnight has only one that has just ended. */
      async runningShift() {
        const now = DateTime.now()
        const { allocations, shifts } = platform.world.of('ridgeline')
        const { id } = allocations.find(({ userId, shiftId, status, checkIn }) => {
          const { startAt, endAt } = shifts.need(shiftId)
          const isNow = DateTime.fromISO(startAt) < now && now < DateTime.fromISO(endAt).plus({ minutes: 30 })
          return userId === MIA && status === 'confirmed' && !checkIn && isNow
        })!
        return (await parts.getAllocation(id))!
      },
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
