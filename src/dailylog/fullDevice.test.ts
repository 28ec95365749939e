// @vitest-environment node
import { beforeEach, expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()
type App = Awaited<ReturnType<typeof worker.open>>

/**
 * Reduces each timesheet of the day to status, number of activities and payable hours, so that
 * states before and after a restart can be compared as plain arrays.
 */
const shown = (app: App) =>
  app
    .day()
    .timesheets!.map(({ statusV2, activityCount, payableHours }) => [statusV2, activityCount, payableHours])

/** From now on the device takes no value above this size, in characters. */
function fill(largest: number) {
  // Taken before the spy replaces it. Looked up later, it would be the spy itself, and each put
  // would call itself without end.
  const { put } = IDBObjectStore.prototype
  // A function and not an arrow, because the real put needs the object store as its this.
  return vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
    this: IDBObjectStore,
    value,
    key,
  ) {
    // The length of the JSON text stands for the size. With a limit of 0 each value is refused, as
    // even the shortest JSON has one character; with 4000 small values still get through.
    if (JSON.stringify(value).length > largest)
      throw new DOMException('The disk is full', 'QuotaExceededError')
    return put.call(this, value, key)
  })
}

/** The day and the activities lie on the device; then the connection goes. */
async function goToSite() {
  // The order matters: what is fetched has to be saved before the connection goes, as a later
  // start offline has only the device to read from.
  const app = await worker.open()
  await app.fetchDay()
  const [first, second] = await app.activities()
  await app.saveCache()
  app.goOffline()
  return { app, first: first!, second: second!, allocationId: app.day().trackingAllocations![0]!.id }
}

// Without void the spy would be returned, and Vitest calls a function returned from beforeEach as
// a cleanup.
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())

it.each([
  ['from the check-in on', true],
  ['after the check-in', false],
])(
  'knows the hours after a restart when the device was full %s, but for the queue',
  async (_when, isFull) => {
    const { app, first, second, allocationId } = await goToSite()
    if (isFull) fill(4000)
    await app.checkInTrackingAllocation({ allocationId, activity: first })
    if (!isFull) fill(4000)
    worker.pass(2)
    await app.trackLabour(app.day().timesheets![0]!.id, second)
    worker.pass(1)
    const before = shown(app)
    // The 2 payable hours are those from the check-in to the switch of activity; the hour that
    // passed since is not among them.
    expect(before).toEqual([['STARTED', 2, 2]])
    app.close()

    const back = await worker.open({ isOnline: false })
    // Opened offline, the app can't have these hours from the server, so they come from what the
    // device kept.
    expect(shown(back)).toEqual(before)
    const timesheetId = back.day().timesheets![0]!.id
    await back.checkOutTrackingAllocation({ allocationId, timesheetId })
    back.goOnline()
    await back.settled()
    // The check-in was at 08:00; two hours and then one more make 11:00, which has to be the end
    // of the last entry.
    expect(worker.arrived().at(-1)).toMatchObject({
      entries: [{ startAt: expect.stringContaining('T08:00') }, { endAt: expect.stringContaining('T11:00') }],
    })
  },
  20_000,
)

it('tells the worker at once what it can not keep, and keeps it as soon as there is room', async () => {
  const { app, first, allocationId } = await goToSite()
  const notKept = vi.fn<() => void>()
  Object.assign((await import('#/offline/host')).host, { notKept })
  const full = fill(0)
  await app.checkInTrackingAllocation({ allocationId, activity: first })
  expect(notKept).toHaveBeenCalledOnce()
  // Although nothing could be stored, the running app still shows the timesheet.
  expect(shown(app)).toHaveLength(1)
  full.mockRestore()
  worker.pass(2)
  await app.trackBreak(app.day().timesheets![0]!.id)
  app.close()
  // The check-in was refused by the full device, yet its two hours are there after the restart,
  // because the break was entered once there was room.
  expect(shown(await worker.open({ isOnline: false }))).toEqual([['STARTED', 1, 2]])
}, 20_000)

it('tells the worker that an edit would not outlast the end of the app', async () => {
  const { app, first, allocationId } = await goToSite()
  await app.checkInTrackingAllocation({ allocationId, activity: first })
  const [{ id }] = app.day().timesheets!
  const notKept = vi.fn<() => void>()
  Object.assign((await import('#/offline/host')).host, { notKept })
  app.beginEditing(id)
  const { saveRecentRecords } = await import('#/data/dashboard/recentRecords')
  // Awaited before the device fills up, so that the earlier records are stored and the notice can
  // only come from the edit.
  await saveRecentRecords()
  const full = fill(0)
  expect(notKept).not.toHaveBeenCalled()
  app.setTimesheetComments(app.editIdOf(id), 'Gate 4')
  // The edit returns at once and the notice may follow later, so the test waits for it.
  await vi.waitFor(() => expect(notKept).toHaveBeenCalled())
  full.mockRestore()
})

it('knows all that was entered in a timesheet that only the queue had room for, and sends it on with an edit', async () => {
  const app = await worker.open()
  const { data } = await app.graphClient.query({ query: app.documents.getAllowances })
  const { id, name, allowanceId } = data!.allowances!.edges![0]!.node!
  const [site, role] = [await app.site(), await app.role()]
  await app.activities()
  await app.fetchDay()
  await app.saveCache()
  app.goOffline()
  const full = fill(4000)
  // This id is used again after the restart, to show that the same timesheet is found.
  const made = app.createLooseTimesheet(app.day().date)
  app.setTimesheetSite(made, site)
  app.setTimesheetWorkerRole(made, role)
  app.setTimesheetAllowances(made, [{ __typename: 'Allowance', id, name, allowanceId }])
  await app.saveDailyLogTimesheet(made)
  app.close()
  full.mockRestore()

  const back = await worker.open({ isOnline: false })
  // Still offline, so site, role and allowance can only come from what was stored before the app
  // closed.
  expect(back.readTimesheet(made)).toMatchObject({
    location: site.location,
    workerRole: { workerRoleId: role.workerRoleId },
    allowances: [{ id }],
  })
  back.setTimesheetComments(made, 'Gate 4')
  expect(await back.updateDailyLogTimesheet(made)).toMatchObject({ success: true })
  back.goOnline()
  await back.settled()
  // Only the comment was edited after the restart. The allowance beside it shows that the update
  // carries the earlier entries too.
  expect(worker.arrived().at(-1)).toMatchObject({ comments: 'Gate 4', allowanceIds: [allowanceId] })
}, 20_000)
