// @vitest-environment node
import { expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

/**
 * Takes one timesheet through a save without and then with a connection, checking the answers and
 * what reaches the server.
 */
const worker = playWorker()

it('sends no timesheet without its work: it waits for the activities, or says that they are missing', async () => {
  const app = await worker.open()
  const id = app.createLooseTimesheet('2024-05-01')
  app.setUntimedBreakMinutes(id, 30)
  app.setTimesheetSite(id, await app.site())
  app.setTimesheetWorkerRole(id, await app.role())
  vi.spyOn(console, 'error').mockReturnValue()
  const missing = { success: false, error: 'An activity is required.' }
  app.goOffline()
  expect(await app.saveDailyLogTimesheet(id)).toEqual(missing)
  expect(await app.updateDailyLogTimesheet(id)).toEqual(missing)
  // `save` returns before it calls `send`, so a refused timesheet leaves nothing queued that could
  // go out later without its work.
  expect(app.changes()).toEqual([])

  app.goOnline()
  // Nothing was entered in between: `save` awaits `fillInActivities`, which now succeeds and adds
  // the timed entry beside the break.
  expect(await app.saveDailyLogTimesheet(id)).toMatchObject({ success: true })
  expect(worker.arrived().at(-1)!.entries).toMatchObject([
    { minutes: 30 },
    { startAt: expect.stringContaining('T07:00') },
  ])
})
