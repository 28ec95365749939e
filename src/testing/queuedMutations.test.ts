// @vitest-environment node
import { afterEach, describe, expect, test, vi } from 'vitest'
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
  /** Changes the record once more, while it waits and after it has arrived; null if nothing can change it any more. */
  goOn: ((app: App) => Promise<SaveResult>) | null
  /** Asks the server as the screen does that shows such records. */
  fetch(app: App): Promise<unknown>
  /** What that screen says of them. */
  shown(app: App): unknown
  /** The record on the server, and what somebody else changes in it meanwhile that `shown` does not tell; null if that can't be. */
  others: (() => { record: object; change: object }) | null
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
const comment = (text: string) => (app: App) => {
  const { id } = app.day().timesheets![0]!
  app.setTimesheetComments(id, text)
  return app.updateDailyLogTimesheet(id)
}
const comments = (app: App) => app.day().timesheets!.map((timesheet) => timesheet.comments)
const shift = (app: App) =>
  app.day().trackingAllocations!.find(({ status }) => status?.name === 'pending')!.id
const answers = (app: App) => app.day().trackingAllocations!.map(({ status }) => status?.name)

const fetchDay = (app: App) => app.fetchDay()

const rows: Record<keyof QueuedMutations, QueuedRow> = {
  saveDailyLogTimesheet: {
    make: write,
    goOn: comment('Gate 4'),
    fetch: fetchDay,
    shown: comments,
    others: null,
  },
  updateDailyLogTimesheet: {
    prepare: write,
    make: comment('Gate 4'),
    goOn: comment('Gate 5'),
    fetch: fetchDay,
    shown: comments,
    others: () => ({ record: worker.arrived().at(-1)!, change: { location: 'Tower B' } }),
  },
  confirmDailyLogTrackingAllocation: {
    make: (app) => app.confirmTrackingAllocation(`TrackingAllocation:${shift(app)}`),
    goOn: null,
    fetch: fetchDay,
    shown: answers,
    others: null,
  },
  declineDailyLogTrackingAllocation: {
    make: (app) => app.declineTrackingAllocation(`TrackingAllocation:${shift(app)}`),
    goOn: null,
    fetch: fetchDay,
    shown: answers,
    others: null,
  },
}

afterEach(() => {
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

async function open(row: QueuedRow) {
  const app = await worker.open()
  await app.fetchDay()
  await app.activities()
  place = [await app.site(), await app.role()]
  await row.prepare?.(app)
  await app.settled()
  await row.fetch(app)
  await app.saveCache()
  return { app, before: row.shown(app) }
}

test.each(Object.entries(rows))(
  '%s is shown from then on, and reaches the server',
  async (operation, row) => {
    const { app: first, before } = await open(row)
    worker.platform.fail({ operation, noAnswer: 'unsent' })
    first.goOffline()
    expect(await row.make(first)).toMatchObject({ success: true })
    const begun = row.shown(first)
    expect(begun).not.toEqual(before)
    // It becomes part of what waits, whose `apply` shows it.
    if (row.goOn) expect(await row.goOn(first).then(() => row.shown(first))).not.toEqual(begun)
    const made = row.shown(first)
    first.goOnline()
    // The server does not know of it yet: `mergeWithUnsent` keeps it in its list.
    await row.fetch(first)
    expect(row.shown(first)).toEqual(made)
    first.close()
    const { record, change } = row.others?.() ?? {}
    Object.assign(record ?? {}, change)

    // The list comes back with the record, and `apply` shows the change in it.
    const app = await worker.open({ isOnline: false })
    await vi.waitFor(() => expect(row.shown(app)).toEqual(made))
    worker.platform.recover()
    app.goOnline()
    await app.settled()
    expect(row.shown(app)).toEqual(made)
    if (row.goOn) expect(await row.goOn(app)).toMatchObject({ success: true })
    await app.settled()
    const now = row.shown(app)
    await row.fetch(app)
    expect(row.shown(app)).toEqual(now)
    expect(record ?? {}).toMatchObject(change ?? {})
    expect(app.failed()).toEqual([])
  },
)

test.each(Object.entries(rows))(
  '%s is carried out once at servers without write keys, though its answer was lost',
  async (operation, row) => {
    vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', 'no')
    worker.platform.takesWriteKeys = false
    const { app } = await open(row)
    worker.platform.fail({ operation, noAnswer: 'lost', times: 1 })
    expect(await row.make(app)).toMatchObject({ success: true })
    const made = row.shown(app)
    app.goOffline()
    app.goOnline()
    await app.settled()
    await row.fetch(app)
    // Its `request` finds out that the server has it.
    expect(row.shown(app)).toEqual(made)
    expect(app.failed()).toEqual([])
  },
)

describe.each([
  { how: { errors: ['The site can’t be told'] } },
  { how: { errors: ['The site can never be told'], times: 9 } },
  { how: { status: 200, body: { data: {} } } },
])('an answer that leaves it open: $how', ({ how }) => {
  test.each(Object.entries(rows))('%s is there once', async (operation, row) => {
    const { app } = await open(row)
    worker.platform.fail({ operation, times: 1, ...how })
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
