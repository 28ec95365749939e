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

it.each(['lost', 'unsent'] as const)(
  'has timesheets once whose first try was %s, at servers that know no write keys',
  async (noAnswer) => {
    const app = await openWithoutWriteKeys()
    const [site, role] = [await app.site(), await app.role()]
    // The worker is shared by both cases, so only what arrives from here on counts.
    const before = worker.arrived().length
    const make = (comments: string) => {
      const id = app.createLooseTimesheet('2020-01-01')
      app.setTimesheetSite(id, site)
      app.setTimesheetWorkerRole(id, role)
      app.setTimesheetComments(id, comments)
      return app.saveDailyLogTimesheet(id)
    }
    // Two failures, one for the first try of each of the two saves.
    worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer, times: 2 })
    // Both have the same day, site and role and differ only in their comments, so one must not be
    // taken for the other.
    await Promise.all([make('Morning'), make('Evening')])
    app.goOffline()
    app.goOnline()
    await app.settled()
    const arrived = worker.arrived().slice(before)
    // Sorted, as either may arrive first. The exact list fails on a timesheet that came twice as
    // well as on one that never came.
    expect(arrived.map(({ comments }) => comments).sort()).toEqual(['Evening', 'Morning'])
  },
  20_000,
)
