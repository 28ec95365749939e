// @vitest-environment node
import { DateTime } from 'luxon'
import { describe, expect, it, vi } from 'vitest'
import { cacheKey } from '#/data/dashboard/cacheId'
import { playWorker } from '#/testing/workerOnPlatform'

/**
 * Follows changes that wait in the app's queue through refusals, discards, crashes and lost
 * answers, and checks that the server gets them once and the worker sees the right state. The
 * tests make timesheets with makeThree or checkIn, let the platform fail in a chosen way, and then
 * look at both sides: arrived() for the server, changes() and failed() for the queue. One worker
 * serves all tests, so they count from what had arrived before. Failures are set before the
 * request they are meant for.
 */
const worker = playWorker()
type App = Awaited<ReturnType<typeof worker.open>>

const daysAgo = (days: number) => DateTime.now().minus({ days }).toISODate()

/** Three timesheets made without a connection; the second lacks its site, which the server does not take. */
async function makeThree(app: App) {
  // Site, role and activities are asked for while there is a connection, and the cache is saved,
  // because everything after goOffline() has to do with what is at hand.
  const [site, role] = [await app.site(), await app.role()]
  const before = worker.arrived().length
  await app.activities()
  await app.saveCache()
  app.goOffline()
  const ids = [1, 2, 3].map((days) => {
    const id = app.createLooseTimesheet(daysAgo(days))
    // The timesheet of two days ago goes without a site. It is the second of the ids, hence
    // `ids[1]` as the refused one.
    if (days !== 2) app.setTimesheetSite(id, site)
    app.setTimesheetWorkerRole(id, role)
    app.setTimesheetComments(id, `Day ${days}`)
    return id
  })
  // These resolve without a connection: the saves are queued, not sent.
  await Promise.all(ids.map((id) => app.saveDailyLogTimesheet(id)))
  // Sorted, because the order of arrival is not what the tests are about; a duplicate would still
  // show as a repeated text.
  const arrived = () =>
    worker
      .arrived()
      .slice(before)
      .map(({ comments }) => comments)
      .sort()
  return { site, refused: ids[1]!, arrived }
}

describe('a change that the server refuses', () => {
  it('stays as the worker left it, also after a restart, and arrives once it is corrected', async () => {
    let app = await worker.open()
    const { site, refused, arrived } = await makeThree(app)
    app.goOnline()
    await app.settled()
    // One refusal must not hold up the changes around it.
    expect(arrived()).toEqual(['Day 1', 'Day 3'])
    expect(app.failed().map((change) => change.getSnapshot().context)).toMatchObject([
      { cacheId: `Timesheet:${refused}`, errorMessages: ['A timesheet needs a site'] },
    ])
    app.close()

    app = await worker.open()
    await app.settled()
    // The server's answer for this day knows nothing of the refused timesheet. Taking it into the
    // cache must not wipe out what exists in the app alone.
    await app.graphClient.query({
      query: app.documents.getWorkerDayByDate,
      variables: { date: daysAgo(2) },
      fetchPolicy: 'network-only',
    })
    expect(app.failed()).toHaveLength(1)
    expect(app.readTimesheetOrThrow(refused)).toMatchObject({ comments: 'Day 2', activityCount: 1 })

    app.setTimesheetSite(refused, site)
    // The server has not had this timesheet, yet the worker corrects it with an update. It has to
    // arrive as a whole, and the failed change has to be gone afterwards.
    expect(await app.updateDailyLogTimesheet(refused)).toEqual({ success: true })
    expect(arrived()).toEqual(['Day 1', 'Day 2', 'Day 3'])
    expect(app.changes()).toEqual([])
  })

  it('leaves a worker on the clock who was told so, whatever else was on its way', async () => {
    const app = await worker.open()
    const before = worker.arrived().length
    // The create reaches the server but its answer does not come back, so it is still unsettled
    // when the check-out is made.
    worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'lost', times: 1 })
    app.goOffline()
    app.goOnline()
    const { id } = await checkIn(app)
    const allocationId = app.day().timesheets![0]!.trackingAllocation!.id
    const errors = [{ message: 'The period is closed' }]
    // A status of 200 with errors in the body is an answer, unlike a lost connection: the server
    // has refused.
    worker.platform.fail({ operation: 'updateDailyLogTimesheet', status: 200, body: { data: null, errors } })
    worker.pass(1)
    // `isKept: false` tells the worker that the check-out is not waiting anywhere. The rest of the
    // test holds the app to that.
    expect(await app.checkOutTrackingAllocation({ allocationId, timesheetId: id })).toMatchObject({
      success: false,
      isKept: false,
    })
    worker.platform.recover()
    // Dropping and restoring the connection makes the queue send again what it still has.
    app.goOffline()
    app.goOnline()
    await app.settled()
    expect(app.day().timesheets).toMatchObject([{ statusV2: 'STARTED' }])
    expect(worker.arrived()).toHaveLength(before + 1)
    // A running entry ends where it starts. Any other end would mean that the refused check-out
    // had got through after all.
    expect(newest().entries[0]!.endAt).toBe(newest().entries[0]!.startAt)
  }, 20_000)

  it('goes with its record when the worker discards it', async () => {
    const app = await worker.open()
    const { refused, arrived } = await makeThree(app)
    app.goOnline()
    await app.settled()
    app.failed()[0]!.send({ type: 'MANUALLY_DISCARDED' })
    await vi.waitFor(() => expect(app.changes()).toEqual([]))
    // The server never took this timesheet, so there is no earlier state to go back to and the
    // record itself has to go.
    expect(() => app.readTimesheetOrThrow(refused)).toThrow('Timesheet not found')
    expect(arrived()).toEqual(['Day 1', 'Day 3'])
  })
})

describe('a change that is discarded', () => {
  const refusal = { status: 200, body: { data: null, errors: [{ message: 'No' }] } }

  /** An edit that the server refuses, of a timesheet that it has. */
  async function refusedEdit(app: App) {
    const { id } = await checkIn(app)
    await app.fetchDay()
    const timesheet = app.day().timesheets![0]!
    // After the fetch the day lists the timesheet under another id than at check-in. The edit
    // below has to use the new one.
    expect(timesheet.id).not.toBe(id)
    app.setTimesheetComments(timesheet.id, 'Edited')
    worker.platform.fail({ operation: 'updateDailyLogTimesheet', ...refusal })
    // With this option the refused edit stays in the queue as a failed change, which is what the
    // tests then discard.
    await app.updateDailyLogTimesheet(timesheet.id, undefined, { keepWhenRefused: true })
    await app.fetchDay()
    // The server's version has no comment. The fetch must not lay it over an edit that is still
    // held.
    expect(app.readTimesheetOrThrow(timesheet.id).comments).toBe('Edited')
    worker.platform.recover()
    return timesheet.id
  }

  it('gives the timesheet back as it was', async () => {
    const app = await worker.open()
    const id = await refusedEdit(app)
    app.failed()[0]!.send({ type: 'MANUALLY_DISCARDED' })
    await vi.waitFor(() => expect(app.changes()).toEqual([]))
    // The comment is null again, as the server has it, while the activity from the check-in
    // remains.
    expect(app.readTimesheetOrThrow(id)).toMatchObject({ comments: null, activityCount: 1 })
  })

  it('asks the server how an allocation stands that the worker had answered', async () => {
    const app = await worker.open()
    await app.fetchDay()
    // Looked up by its number rather than its status, since the status changes during the test.
    // `dbId` is set further down, which is fine as long as nobody calls this earlier.
    const pending = () =>
      app.day().trackingAllocations!.find(({ trackingAllocationId }) => trackingAllocationId === dbId)!
    const dbId = app
      .day()
      .trackingAllocations!.find(({ status }) => status?.name === 'pending')!.trackingAllocationId
    const identity = `TrackingAllocation:${pending().id}`
    app.goOffline()
    await app.confirmTrackingAllocation(identity)
    expect(pending().status?.name).toBe('confirmed')
    worker.platform.fail({ operation: 'confirmDailyLogTrackingAllocation', ...refusal })
    app.goOnline()
    await app.settled()
    await app.fetchDay()
    // For the server it is still pending, but the worker's answer stays in view as long as its
    // failed change does.
    expect(pending().status?.name).toBe('confirmed')
    expect(app.errorDisplay(app.failed()[0]!)?.title).toMatch(/^Confirm /)
    app.failed()[0]!.send({ type: 'MANUALLY_DISCARDED' })
    await vi.waitFor(() => expect(app.changes()).toEqual([]))
    // The status has to be right by the time the change has left the queue; nothing is fetched in
    // between.
    expect(pending().status?.name).toBe('pending')
  })
})

describe('an app that is closed while it sends', () => {
  // The app dies at the first or the third change, before the server has it or after. In the
  // second case it missed the answer, and sending again must not make a second timesheet.
  it.each([
    [1, false],
    [1, true],
    [3, false],
    [3, true],
  ])(
    'at change %i, at the server already: %s, sends each change once',
    async (atChange, isSent) => {
      let app = await worker.open()
      const { site, refused, arrived } = await makeThree(app)
      // With its site the second timesheet is acceptable too, so all three are expected to arrive.
      app.setTimesheetSite(refused, site)
      await app.updateDailyLogTimesheet(refused)
      app.crashAt({ atChange, isSent })
      app.goOnline()
      await vi.waitFor(() => expect(app.isClosed()).toBe(true), { timeout: 5000 })

      app = await worker.open()
      await app.settled()
      expect(arrived()).toEqual(['Day 1', 'Day 2', 'Day 3'])
      expect(app.changes()).toEqual([])
    },
    20_000,
  )
})

/** Checked in, with the server's timesheet of it. */
async function checkIn(app: App) {
  await app.fetchDay()
  const activities = await app.activities()
  const [allocation] = app.day().trackingAllocations!
  await app.checkInTrackingAllocation({ allocationId: allocation!.id, activity: activities[0]! })
  // The id is the one the app uses right after the check-in; a later fetch may list the timesheet
  // under another.
  return { id: app.day().timesheets![0]!.id, activities }
}
const newest = () => worker.arrived().at(-1)!

describe('a connection that comes and goes', () => {
  it('sends an edit that is made while the create is on its way, after it', async () => {
    const app = await worker.open()
    const before = worker.arrived().length
    worker.platform.fail({ operation: 'saveDailyLogTimesheet', delay: 800, times: 1 })
    // Not awaited, so that the test can step in while the create is under way; the delay of 800 ms
    // leaves room for it.
    const checkedIn = checkIn(app)
    const create = await vi.waitFor(() => {
      const [change] = app.changes()
      expect(change?.getSnapshot().matches('syncing')).toBe(true)
      return change!.getSnapshot().context
    }, 5000)
    app.goOffline()
    worker.pass(1)
    await app.trackBreak(cacheKey(create.cacheId))
    app.goOnline()
    await checkedIn
    await app.settled()
    expect(worker.arrived()).toHaveLength(before + 1)
    // The activity and the break are two entries of one timesheet: the edit waited for the create
    // and did not become a create itself.
    expect(newest().entries).toHaveLength(2)
  })

  it('asks once more under the same name when an answer is lost, and shows the worker one timesheet', async () => {
    const app = await worker.open()
    const before = worker.arrived().length
    worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'lost', times: 1 })
    const { id, activities } = await checkIn(app)
    expect(worker.arrived()).toHaveLength(before + 1)
    await app.fetchDay()
    expect(app.day().timesheets).toHaveLength(1)

    worker.pass(1)
    // This still uses the id from before the fetch, which has to lead to the same timesheet.
    await app.trackLabour(id, activities[1]!)
    app.goOffline()
    app.goOnline()
    await app.settled()
    await app.fetchDay()
    expect(worker.arrived()).toHaveLength(before + 1)
    expect(app.day().timesheets).toMatchObject([{ timesheetId: newest().id, activityCount: 2 }])
  })

  it('shows one timesheet without a shift as one, though its day was fetched before the answer', async () => {
    const app = await worker.open()
    await app.fetchDay()
    // Earlier tests may have left timesheets today, so one more is expected rather than one.
    const others = app.day().timesheets!.length
    await app.activities()
    const id = app.createLooseTimesheet(daysAgo(0)!)
    app.setTimesheetSite(id, await app.site())
    app.setTimesheetWorkerRole(id, await app.role())
    worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'lost', times: 1 })
    await app.saveDailyLogTimesheet(id)
    // The server has the timesheet and the app does not know that. Without a shift there is no
    // allocation by which the two could be recognised as one.
    await app.fetchDay()
    app.goOffline()
    app.goOnline()
    await app.settled()
    expect(app.day().timesheets).toHaveLength(others + 1)
    expect(app.readTimesheet(id)!.timesheetId).toBe(newest().id)
  })
})

it('sends nothing before somebody is signed in', async () => {
  let app = await worker.open()
  const { arrived } = await makeThree(app)
  app.close()
  app = await worker.open({ isSignedIn: false })
  await vi.waitFor(() => expect(app.service.getSnapshot().matches('online')).toBe(true))
  // That nothing is sent cannot be waited for, so the queue gets a moment in which it could go
  // wrong.
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(arrived()).toEqual([])
  expect(app.changes()).toHaveLength(3)
  await app.signIn()
  await app.settled()
  // Day 2 still lacks its site and is refused as before.
  expect(arrived()).toEqual(['Day 1', 'Day 3'])
})
