// @vitest-environment node
import { afterEach, expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()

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

it('sends a timesheet again when somebody else has written the same', async () => {
  const app = await openWithoutWriteKeys()
  const make = await makeTimesheet(app)
  const before = worker.arrived().length
  worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'lost', times: 1 })
  await make('Morning')
  worker.platform.world.of('ridgeline').timesheets.change(worker.arrived().at(-1)!.id, { createdBy: 12 })
  app.goOffline()
  app.goOnline()
  await app.settled()
  expect(worker.arrived()).toHaveLength(before + 2)
}, 20_000)
