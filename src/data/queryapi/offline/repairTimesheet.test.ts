// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { eventually, playOlderWorker, samples } from '#/testing/playOlderWorker'
import type { OfflineTimesheet } from './timesheetFields'

const worker = playOlderWorker()

/** The change that waits, and its record. */
async function unsent(app: Awaited<ReturnType<typeof worker.open>>) {
  // Takes the first change in the queue, whether it failed or still waits. Its `entityId` is text,
  // hence `String(id)`.
  const failed = app.changes()[0]!.getSnapshot().context
  const record = (await app.getOfflineList('timesheets'))!.find(({ id }) => String(id) === failed.entityId)!
  return { failed, record: record as OfflineTimesheet }
}

test('a timesheet that has arrived after all is there once, with what the worker has corrected since', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { repairNewTimesheet } = await import('./repairTimesheet')
  const { timesheets } = worker.work
  const before = timesheets.all().length
  // The server stores the timesheet but its answer never arrives, so the change goes on waiting on
  // the device until `recover`.
  worker.platform.fail({ path: '/timesheets', noAnswer: 'lost' })
  app.goOffline()
  await app.createTimesheets([samples.timesheet()], 'form')
  app.goOnline()
  await eventually(() => expect(timesheets.all()).toHaveLength(before + 1))
  // This edit must not go out after the repair, or it would overwrite 'Corrected';
  // `repairNewTimesheet` marks waiting updates as fixed first.
  await app.updateTimesheets({ id: (await unsent(app)).record.id, comments: 'Changed while it waited' })
  worker.platform.recover()
  const answer = await repairNewTimesheet(
    { ...samples.timesheet(), comments: 'Corrected' },
    await unsent(app),
  )
  expect(answer).toMatchObject({ success: true })
  expect([timesheets.all().length, timesheets.all().at(-1)!.comments]).toEqual([before + 1, 'Corrected'])
  expect(app.changes()).toEqual([])
  expect((await app.getOfflineList('timesheets'))!.filter(({ id }) => id > 1e10)).toEqual([])
})

test('a refused timesheet whose repair got no answer is there once, though it was corrected again', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { repairNewTimesheet } = await import('./repairTimesheet')
  const { timesheets } = worker.work
  const before = timesheets.all().length
  worker.platform.fail({ path: '/timesheets', status: 422, message: 'Closed' })
  app.goOffline()
  await app.createTimesheets([samples.timesheet()], 'form')
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(1))
  worker.platform.recover()
  // Read once for both repairs: the unchanged record id lets the second recognise the timesheet
  // that the first has made.
  const refused = await unsent(app)
  const repair = (comments: string) => repairNewTimesheet({ ...samples.timesheet(), comments }, refused)
  // Set after `recover`, and for one request only: 'First' is stored without an answer, and 'Last'
  // gets through.
  worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
  await repair('First')
  expect(await repair('Last')).toMatchObject({ success: true })
  await app.settled()
  // One element in the expected list means one timesheet: 'Last' has replaced 'First' instead of
  // joining it.
  expect(timesheets.all().slice(before)).toMatchObject([{ comments: 'Last' }])
})

test.each([true, false])(
  'what was refused of an edit goes out with its correction (connected: %s)',
  async (isConnected) => {
    vi.spyOn(console, 'error').mockReturnValue()
    const app = await worker.open()
    const { repairTimesheetChange } = await import('./repairTimesheet')
    await app.createTimesheets([samples.timesheet()], 'form')
    const { id } = worker.work.timesheets.all().at(-1)!
    // Brings the new timesheet into the offline list under the server's id, where `unsent` looks
    // for it later.
    await app.refreshLists()
    worker.platform.fail({ path: '/timesheets', status: 422, message: 'Too long' })
    app.goOffline()
    // Both fields are refused together, though the correction concerns only the comments. The
    // location must not get lost.
    await app.updateTimesheets({ id, location: 'South gate', comments: 'A novel' })
    app.goOnline()
    await eventually(() => expect(app.failed()).toHaveLength(1))
    worker.platform.recover()
    const repair = await unsent(app)
    if (!isConnected) app.goOffline()
    // With a connection the corrections must name everything the server lacks, so the location is
    // given again. Without one this is `false`, which spreads to nothing, and the location has to
    // come from the refused edit.
    const missing = isConnected && { location: 'South gate' }
    await repairTimesheetChange({ id, comments: 'A word', ...missing }, repair)
    app.goOnline()
    await app.settled()
    // Both ways end alike: 'South gate' from the refused edit, 'A word' from the correction.
    expect(worker.work.timesheets.need(id)).toMatchObject({ location: 'South gate', comments: 'A word' })
    expect(app.changes()).toEqual([])
  },
)
