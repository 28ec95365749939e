// @vitest-environment node
import { describe, expect, test, vi } from 'vitest'
import type { QueuedMutations } from '#/data/dashboard/mutationServices'
import type { SaveResult } from '#/data/dashboard/runMutation'
import { playWorker } from './workerOnPlatform'

const worker = playWorker()
type App = Awaited<ReturnType<typeof worker.open>>

interface QueuedRow {
  /** What the server has before. */
  prepare?(app: App): Promise<unknown>
  /** Makes the change, as its screen does. */
  make(app: App): Promise<SaveResult>
  /** Changes the record once more, before any screen has asked for it again. */
  goOn?(app: App): Promise<SaveResult>
  /** What a screen says of such records. */
  shown(app: App): unknown
}

const today = () => worker.platform.world.of('ridgeline').today()

let place: [Awaited<ReturnType<App['site']>>, Awaited<ReturnType<App['role']>>]
function write(app: App): Promise<SaveResult> {
  const [site, role] = place
  const id = app.createLooseTimesheet(today())
  app.setTimesheetSite(id, site)
  app.setTimesheetWorkerRole(id, role)
  return app.saveDailyLogTimesheet(id)
}
function comment(app: App): Promise<SaveResult> {
  const { id } = app.day().timesheets![0]!
  app.setTimesheetComments(id, 'Gate 4')
  return app.updateDailyLogTimesheet(id)
}
const comments = (app: App) => app.day().timesheets!.map((timesheet) => timesheet.comments)
const shift = (app: App) =>
  app.day().trackingAllocations!.find(({ status }) => status?.name === 'pending')!.id
const answers = (app: App) => app.day().trackingAllocations!.map(({ status }) => status?.name)

const rows: Record<keyof QueuedMutations, QueuedRow> = {
  saveDailyLogTimesheet: { make: write, goOn: comment, shown: comments },
  updateDailyLogTimesheet: { prepare: write, make: comment, shown: comments },
  confirmDailyLogTrackingAllocation: {
    make: (app) => app.confirmTrackingAllocation(`TrackingAllocation:${shift(app)}`),
    shown: answers,
  },
  declineDailyLogTrackingAllocation: {
    make: (app) => app.declineTrackingAllocation(`TrackingAllocation:${shift(app)}`),
    shown: answers,
  },
}

async function open(row: QueuedRow) {
  const app = await worker.open()
  await app.fetchDay()
  await app.activities()
  place = [await app.site(), await app.role()]
  await row.prepare?.(app)
  await app.settled()
  await app.fetchDay()
  await app.saveCache()
  return { app, before: row.shown(app) }
}

test.each(Object.entries(rows))(
  '%s is shown from then on, and reaches the server',
  async (operation, row) => {
    const { app: first, before } = await open(row)
    worker.platform.fail({ operation, noAnswer: 'unsent' })
    expect(await row.make(first)).toMatchObject({ success: true })
    const made = row.shown(first)
    expect(made).not.toEqual(before)
    // The server does not know of it yet.
    await first.fetchDay()
    expect(row.shown(first)).toEqual(made)
    first.close()

    const app = await worker.open({ isOnline: false })
    await vi.waitFor(() => expect(row.shown(app)).toEqual(made))
    worker.platform.recover()
    app.goOnline()
    await app.settled()
    expect(row.shown(app)).toEqual(made)
    if (row.goOn) expect(await row.goOn(app)).toMatchObject({ success: true })
    await app.settled()
    const now = row.shown(app)
    await app.fetchDay()
    expect(row.shown(app)).toEqual(now)
    expect(app.failed()).toEqual([])
  },
)

describe.each([
  { how: { errors: ['The site can’t be told'] } },
  { how: { status: 200, body: { data: {} } } },
])('an answer that leaves it open: $how', ({ how }) => {
  test.each(Object.entries(rows))('%s is there once', async (operation, row) => {
    const { app } = await open(row)
    worker.platform.fail({ operation, ...how, times: 1 })
    expect(await row.make(app)).toMatchObject({ success: true })
    const made = row.shown(app)
    await app.settled()
    await app.fetchDay()
    expect([row.shown(app), app.failed()]).toEqual([made, []])
  })
})

test.each(Object.entries(rows))(
  '%s is told when it was refused, and can be given up',
  async (operation, row) => {
    const { app, before } = await open(row)
    app.goOffline()
    await row.make(app)
    const errors = [{ message: 'The period is closed' }]
    worker.platform.fail({ operation, status: 200, body: { data: null, errors } })
    app.goOnline()
    await app.settled()
    const [change] = app.failed()
    expect(app.errorDisplay(change!)).toEqual({
      title: expect.stringMatching(/\w/),
      message: expect.stringMatching(/\w/),
      thing: expect.stringMatching(/\w/),
    })
    change!.send({ type: 'MANUALLY_DISCARDED' })
    await vi.waitFor(() => expect([row.shown(app), app.changes()]).toEqual([before, []]))
  },
)
