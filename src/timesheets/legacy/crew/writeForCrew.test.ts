// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, test, vi } from 'vitest'
import { playOlderWorker, samples } from '#/testing/playOlderWorker'

const [SAM, LUCY, PITA] = [12, 15, 16]
const worker = playOlderWorker()

test('a crew’s day that another supervisor has written down is written again only when that is meant', async () => {
  await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
  const { writeForCrew } = await import('./writeForCrew')
  const { DialogStore } = await import('#/state/stores/DialogStore')
  // The sample's own worker is taken off, since `writeForCrew` puts in a `user` for each id.
  const { user: _, ...day } = samples.timesheet()
  const written = () =>
    worker.work.timesheets.where(({ date }) => date === day.submitted_date).map(({ userId }) => userId)
  const write = (draft: string) => writeForCrew(day as never, draft, [LUCY, PITA])
  // Whoever taps again after a lost answer is asked nothing.
  worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
  // This sending arrives but its answer is lost. The second one below uses the same draft, so the
  // day must still hold two timesheets, not four.
  await write('first')
  await DialogStore.confirm(DialogStore.shown!)
  expect(await write('first')).toMatchObject({ success: true })
  expect(written()).toEqual([LUCY, PITA])
  for (const isMeant of [false, true]) {
    // Not awaited yet: the promise settles after the dialog has been answered, so waiting here
    // would never end.
    const saved = write('second')
    const dialog = await vi.waitUntil(() => DialogStore.shown)
    expect(dialog.settings.rawBody).toMatch(/^2 workers .*Lucy Amari, Pita Faleolo/)
    await DialogStore[isMeant ? 'confirm' : 'cancel'](dialog)
    // Cancelling reports no success and leaves the 2 timesheets of the first draft. Confirming
    // adds one for each worker: 2 + 2 = 4.
    expect([(await saved).success, written().length]).toEqual([isMeant, isMeant ? 4 : 2])
  }
})

test('a crew’s day that was written without a connection doubles none that somebody else has written meanwhile', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
  const { writeForCrew } = await import('./writeForCrew')
  const { user: _, ...day } = samples.timesheet()
  app.goOffline()
  // Offline, `areMeant` says yes without asking, so this succeeds with no dialog. The overlap
  // comes to light when the queue is sent.
  expect(await writeForCrew(day as never, 'form', [LUCY, PITA])).toMatchObject({ success: true })
  const { timesheets } = worker.work
  const { id: __, ...any } = timesheets.all()[0]!
  const date = day.submitted_date
  const at = (hour: number) => DateTime.fromISO(date).set({ hour }).toISO({ suppressMilliseconds: true })!
  // From 6 to 16 o'clock on the same day, so that it overlaps what waits for Lucy; without an
  // overlap nothing would be refused.
  const entries = [{ ...any.entries[0]!, startAt: at(6), endAt: at(16) }]
  const theirs = timesheets.add({ ...any, userId: LUCY, allocationId: null, date, entries })
  // What has arrived without an answer is nobody else’s.
  worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
  app.goOnline()
  await app.settled()
  expect(app.failed().map((change) => change.getSnapshot().context.errorMessages)).toEqual([
    ['1 worker has existing overlapping timesheets: Lucy Amari'],
  ])
  const written = timesheets.where((one) => one.date === date)
  // Lucy keeps just the other supervisor's timesheet, while Pita gets the one from the queue: an
  // overlap for one worker does not hold back the other.
  expect(written.map(({ id, userId }) => [userId, id === theirs.id])).toEqual([
    [LUCY, true],
    [PITA, false],
  ])
})
