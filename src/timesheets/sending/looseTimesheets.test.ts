// @vitest-environment node
import { afterEach, expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'
import type { Timesheet } from '../../../local-platform/world'

const worker = playWorker()
const work = () => worker.platform.world.of('ridgeline')

afterEach(() => {
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

async function openWithoutWriteKeys() {
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', 'no')
  worker.platform.takesWriteKeys = false
  return worker.open()
}

async function makeTimesheet(app: Awaited<ReturnType<typeof worker.open>>) {
  const [site, role] = [await app.site(), await app.role()]
  return (comments: string) => {
    const id = app.createLooseTimesheet('2020-01-01')
    app.setTimesheetSite(id, site)
    app.setTimesheetWorkerRole(id, role)
    app.setTimesheetComments(id, comments)
    return app.saveDailyLogTimesheet(id)
  }
}

it.each(['lost', 'unsent'] as const)(
  'has timesheets once whose first try was %s, at servers that know no write keys',
  async (noAnswer) => {
    const app = await openWithoutWriteKeys()
    const make = await makeTimesheet(app)
    const before = worker.arrived().length
    worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer, times: 2 })
    await Promise.all([make('Morning'), make('Evening')])
    app.goOffline()
    app.goOnline()
    await app.settled()
    const arrived = worker.arrived().slice(before)
    expect(arrived.map(({ comments }) => comments).sort()).toEqual(['Evening', 'Morning'])
  },
  20_000,
)

it('takes no timesheet for another one of the same hours, and knows one again whose hours the office has corrected', async () => {
  const app = await openWithoutWriteKeys()
  const make = await makeTimesheet(app)
  const before = worker.arrived().length
  const ends = () =>
    worker
      .arrived()
      .slice(before)
      .map(({ comments, entries }) => `${comments} ${entries[0]!.endAt!.slice(11, 13)}`)
      .sort()
  const goOn = async () => {
    app.goOffline()
    app.goOnline()
    await app.settled()
  }
  worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'unsent', times: 1 })
  const first = make('First')
  await vi.waitFor(() => expect(worker.platform.arrived('saveDailyLogTimesheet').length).toBeGreaterThan(0))
  await make('Second')
  await goOn()
  await first
  expect(ends()).toEqual(['First 15', 'Second 15'])

  for (const { id } of worker.arrived().slice(before)) work().timesheets.remove(id)
  worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'lost', times: 1 })
  const long = make('Long')
  await vi.waitFor(() => expect(ends()).toEqual(['Long 15']))
  const { id, entries } = worker.arrived().at(-1)!
  const endAt = entries[0]!.endAt!.replace('T15', 'T13')
  work().timesheets.change(id, { entries: [{ ...entries[0]!, endAt }] })
  await goOn()
  await long
  expect(ends()).toEqual(['Long 13'])
}, 20_000)

/** Sam has written down a day of the worker's, at the same site. */
function writeDown(written: Timesheet, to: string) {
  const { id: _, ...timesheet } = written
  const { timesheets } = work()
  const entries = timesheet.entries.map((entry) => ({
    ...entry,
    endAt: entry.endAt!.replace(/T\d\d/, `T${to}`),
  }))
  return timesheets.add({ ...timesheet, entries, createdBy: 12, modifiedBy: null, comments: 'Sam' })
}

it('has hours once that a supervisor has written down as well', async () => {
  const app = await worker.open()
  const make = await makeTimesheet(app)
  await make('Sample')
  const sample = worker.arrived().at(-1)!
  const { timesheets } = work()
  const arrived = () =>
    worker
      .arrived()
      .filter(({ date }) => date === sample.date)
      .map(({ comments, entries }) => [comments, entries[0]!.endAt!.slice(11, 13)])
  const end = sample.entries[0]!.endAt!.slice(11, 13)
  timesheets.remove(sample.id)

  app.goOffline()
  await make('Mine')
  const { id } = writeDown(sample, end)
  app.goOnline()
  await app.settled()
  expect([app.failed(), arrived()]).toEqual([[], [[expect.stringContaining('Mine'), end]]])

  // Of other hours the worker hears first.
  timesheets.remove(id)
  writeDown(sample, '13')
  expect(await make('Longer')).toMatchObject({ success: false, error: expect.stringContaining('1:00 PM') })
  expect(arrived()).toEqual([['Sam', '13']])
}, 20_000)
