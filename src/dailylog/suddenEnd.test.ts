// @vitest-environment node
import { expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()
type App = Awaited<ReturnType<typeof worker.open>>

const shift = (app: App) => app.day().trackingAllocations![0]!.id
const shown = (app: App) =>
  app
    .day()
    .timesheets!.map(({ statusV2, activityCount, breakCount }) => [statusV2, activityCount, breakCount])

/** At work since 8, and known to the server. */
async function atWork() {
  const app = await worker.open()
  await app.fetchDay()
  const [activity] = await app.activities()
  const allocationId = shift(app)
  await app.checkInTrackingAllocation({ allocationId, activity: activity! })
  worker.pass(2)
  return { app, allocationId, timesheetId: app.day().timesheets![0]!.id }
}
type AtWork = Awaited<ReturnType<typeof atWork>>

const taps: [name: string, tap: (work: AtWork) => Promise<unknown>, result: unknown[]][] = [
  ['a break', ({ app, timesheetId }) => app.trackBreak(timesheetId), ['STARTED', 1, 1]],
  ['a check-out', ({ app, ...work }) => app.checkOutTrackingAllocation(work), ['PENDING_SUBMISSION', 1, 0]],
]

it.each(taps)(
  'does not take back %s when the server answers an older question',
  async (_name, tap, result) => {
    const work = await atWork()
    worker.takePosition(400)
    worker.platform.fail({ operation: 'getWorkerDayByDate', delay: 200, times: 1 })
    const older = work.app.fetchDay()
    const tapped = tap(work)
    await older
    expect(shown(work.app)).toEqual([result])
    await tapped
    expect(shown(work.app)).toEqual([result])
    expect(worker.arrived().at(-1)).toMatchObject({
      coordinates: { latitude: -27.4 },
      entries: [{ endAt: expect.stringContaining('T10:00') }, ...(result[2] ? [{}] : [])],
    })
  },
  20_000,
)

it.each(taps)(
  'keeps %s when the app is closed before the phone knows where it is',
  async (_name, tap, result) => {
    const work = await atWork()
    worker.takePosition(5000)
    void tap(work)
    await new Promise((resolve) => setTimeout(resolve, 100))
    work.app.close()

    const app = await worker.open()
    expect(shown(app)).toEqual([result])
    worker.pass(1)
    await app.settled()
    expect(worker.arrived().at(-1)!.entries[0]!.endAt).toContain('T10:00')
  },
  20_000,
)

it('shows a check-in after a restart, also when the phone was put away at once', async () => {
  let app = await worker.open()
  await app.fetchDay()
  const [activity] = await app.activities()
  const allocationId = shift(app)
  app.goOffline()
  const saved = app.saveCache()
  await app.checkInTrackingAllocation({ allocationId, activity: activity! })
  await saved
  app.close()
  app = await worker.open({ isOnline: false })
  expect(shown(app)).toEqual([['STARTED', 1, 0]])
  expect(shift(app)).not.toBe(allocationId)
}, 20_000)

it('shows what waits to be sent, also when the app was ended before the timesheet itself was kept', async () => {
  const { app, timesheetId } = await atWork()
  await app.settled()
  await app.saveCache()
  app.goOffline()
  const { put } = IDBObjectStore.prototype
  const slow = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
    this: IDBObjectStore,
    value,
    key,
  ) {
    return put.call(this, value, key === 'graph_cache_recent' ? 'too late' : key)
  })
  app.setTimesheetComments(timesheetId, 'Gate 4')
  await app.updateDailyLogTimesheet(timesheetId)
  await app.trackBreak(timesheetId)
  app.close()
  slow.mockRestore()

  const back = await worker.open({ isOnline: false })
  expect(shown(back)).toEqual([['STARTED', 1, 1]])
  expect(back.day().timesheets![0]!.comments).toBe('Gate 4')
}, 20_000)

it('still knows the whole day when the app is closed right after the server has taken something', async () => {
  const { app: first } = await atWork()
  await first.fetchDay()
  const [activity] = await first.activities()
  worker.pass(3)
  await first.checkInTrackingAllocation({ allocationId: shift(first), activity: activity! })
  first.close()
  const app = await worker.open({ isOnline: false })
  expect(shown(app)).toEqual([
    ['STARTED', 1, 0],
    ['STARTED', 1, 0],
  ])
}, 20_000)

it('sends the hours of a worker whose device somebody else has used meanwhile', async () => {
  const { app, ...work } = await atWork()
  app.goOffline()
  await app.checkOutTrackingAllocation(work)
  app.close()
  const noah = await worker.open({ userId: 13 })
  expect(noah.changes()).toEqual([])
  noah.close()
  const back = await worker.open()
  await back.settled()
  expect(back.changes()).toEqual([])
  expect(worker.arrived().at(-1)!.entries[0]!.endAt).toContain('T10:00')
}, 20_000)

it('shows a worker whose device somebody else has used what is still to be sent, also when it is refused', async () => {
  const app = await worker.open()
  await app.fetchDay()
  const [activity] = await app.activities()
  const allocationId = shift(app)
  app.goOffline()
  await app.checkInTrackingAllocation({ allocationId, activity: activity! })
  worker.pass(2)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId: app.day().timesheets![0]!.id })
  app.close()
  const noah = await worker.open({ userId: 13 })
  await noah.fetchDay()
  expect(shown(noah)).toEqual([])
  noah.close()

  const body = { data: null, errors: [{ message: 'The period is closed' }] }
  worker.platform.fail({ operation: 'saveDailyLogTimesheet', status: 200, body })
  const back = await worker.open()
  expect(shown(back)).toEqual([['PENDING_SUBMISSION', 1, 0]])
  await back.settled()
  await back.fetchDay()
  expect(shown(back)).toEqual([['PENDING_SUBMISSION', 1, 0]])
  expect(back.failed().map(back.errorDisplay)).toEqual([
    expect.objectContaining({ title: expect.any(String) }),
  ])
}, 20_000)
