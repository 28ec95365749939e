// @vitest-environment node
import type { NormalizedCacheObject } from '@apollo/client'
import { clear, entries, setMany } from 'idb-keyval'
import { DateTime } from 'luxon'
import { expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()
type App = Awaited<ReturnType<typeof worker.open>>

/** All that the device knows of the worker's time, as it is stored. */
function records({ graphClient }: App) {
  // Records that nothing refers to any more are dropped first. They could differ between the two
  // openings without showing anywhere.
  graphClient.cache.gc()
  const all = graphClient.cache.extract() as NormalizedCacheObject
  const type =
    /^(Timesheet|Labour|Break|TrackingAllocation|AllocationStatus|DailyLog|WorkerDay|DailyWorkerHours):/
  return Object.fromEntries(Object.entries(all).filter(([id]) => type.test(id)))
}

const allocation = (app: App, status: string) =>
  app.day().trackingAllocations!.find((shift) => shift.status!.name === status)!
const timesheet = (app: App) => app.day().timesheets![0]!
const signatures = {
  signature: 'data:image/png;base64,AAAA',
  signatureName: 'Mia Torres',
  clientSignature: 'data:image/png;base64,BBBB',
  clientSignatureName: 'Harriet Voss',
}

async function checkIn(app: App) {
  const [activity] = await app.activities()
  return app.checkInTrackingAllocation({ allocationId: allocation(app, 'confirmed').id, activity: activity! })
}
const checkOut = (app: App) =>
  app.checkOutTrackingAllocation({
    allocationId: timesheet(app).trackingAllocation!.id,
    timesheetId: timesheet(app).id,
  })

type Tap = (app: App) => Promise<unknown>

// Each case has a name, the taps that lead up to it, and the tap during which the app is closed.
it.each<[string, Tap[], Tap]>([
  ['a check-in', [], checkIn],
  ['a tracked entry', [checkIn], (app) => app.trackBreak(timesheet(app).id)],
  ['a check-out', [checkIn], checkOut],
  ['a submission', [checkIn, checkOut], (app) => app.updateDailyLogTimesheet(timesheet(app).id, signatures)],
  [
    'an edit after the client has signed',
    [checkIn, checkOut, (app) => app.updateDailyLogTimesheet(timesheet(app).id, signatures)],
    (app) => app.updateDailyLogTimesheet(timesheet(app).id),
  ],
  [
    'a new timesheet',
    [],
    async (app) => {
      const id = app.createLooseTimesheet(DateTime.now().toISODate())
      app.setTimesheetWorkerRole(id, allocation(app, 'confirmed').shift!.workerRole)
      return app.saveDailyLogTimesheet(id, undefined, signatures)
    },
  ],
  [
    'a confirmation',
    [],
    (app) => app.confirmTrackingAllocation(`TrackingAllocation:${allocation(app, 'pending').id}`),
  ],
  [
    'a refusal to work',
    [],
    (app) => app.declineTrackingAllocation(`TrackingAllocation:${allocation(app, 'pending').id}`),
  ],
])(
  '%s looks the same when the app is closed before it could show it',
  async (_what, before, tap) => {
    const app = await worker.open()
    await app.fetchDay()
    await app.activities()
    for (const step of before) {
      await step(app)
      worker.pass(1)
    }
    // The steps before are in the stored cache. The tap itself happens offline after this, so the
    // second opening must recover its effect from what the tap and saveRecentRecords have stored.
    await app.saveCache()
    app.goOffline()
    // The caller goes on, and the change shows, only when the test says so.
    const { setTimeout } = globalThis
    const answers: (() => void)[] = []
    // Only callbacks with a delay of 500 ms are held back, and they run when the test calls them.
    // All other timers go on as usual.
    vi.stubGlobal('setTimeout', (run: () => void, ms?: number) =>
      ms === 500 ? void answers.push(run) : setTimeout(run, ms),
    )
    const tapped = tap(app)
    // One callback held back means that the tap has come as far as its delayed answer, but not
    // beyond it.
    await vi.waitFor(() => expect(answers).toHaveLength(1))
    const { saveRecentRecords } = await import('#/data/dashboard/recentRecords')
    await saveRecentRecords()
    // This copy is the device as it would be if the app were closed at this moment. It has to be
    // made before the answer is released, since that may lead to further writes.
    const device = await entries()
    answers[0]!()
    await tapped
    const shown = records(app)
    app.close()

    // What was stored after the copy is thrown away, and the second opening finds exactly the
    // copied state.
    await clear()
    await setMany(device)
    const again = await worker.open({ isOnline: false })
    await vi.waitFor(() => expect(again.service.getSnapshot().matches('offline')).toBe(true))
    // The first app went on to show the change and the second had to rebuild it offline. Both must
    // hold the same records.
    expect(records(again)).toEqual(shown)
  },
  20_000,
)

it('has each list back that showed what was changed, when the app is closed before it kept its cache', async () => {
  const app = await worker.open()
  await app.fetchDay()
  await checkIn(app)
  await checkOut(app)
  // The last time the test has the cache saved. The list written below and the comment come later,
  // so the new opening has to restore both from elsewhere.
  await app.saveCache()
  app.goOffline()
  const { id } = timesheet(app)
  const query = app.documents.getPendingSubmissionTimesheets
  const { define } = await import('#/data/dashboard/documents/define')
  // The field is asked for without a selection, so the bare reference goes into the list as it is
  // and leads to the timesheet's own record.
  app.graphClient.cache.writeQuery({
    query: define('query reviewed { pendingSubmissionTimesheets }'),
    data: { pendingSubmissionTimesheets: [{ __ref: `Timesheet:${id}` }] },
  })
  // The comment changes the record and not the list, yet the reopened app must show it by way of
  // the list.
  app.setTimesheetComments(id, 'Gate 4')
  await app.updateDailyLogTimesheet(id)
  app.close()
  const again = await worker.open({ isOnline: false })
  const listed = again.graphClient.cache.readQuery({ query })?.pendingSubmissionTimesheets
  expect(listed?.map(({ comments }) => comments)).toEqual(['Gate 4'])
})
