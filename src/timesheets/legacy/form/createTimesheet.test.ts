// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { playOlderWorker, samples } from '#/testing/playOlderWorker'

const worker = playOlderWorker()

test('hours that the worker has written by another device are written again only when that is meant', async () => {
  await worker.open()
  const { createTimesheet } = await import('./createTimesheet')
  const { getTimesheetList } = await import('#/data/queryapi/reads')
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const { user: _, ...day } = samples.timesheet()
  const write = (draft: string) => createTimesheet(day as never, draft)
  const written = () => worker.work.timesheets.where(({ date }) => date === day.submitted_date).length
  expect(await write('elsewhere')).toMatchObject({ success: true })

  const saved = write('here')
  const dialog = await vi.waitUntil(() => DialogStore.shown)
  expect(dialog.settings.rawBody).toMatch(/overlapping timesheets: Mia Torres/)
  DialogStore.cancel(dialog)
  expect([(await saved).success, written()]).toEqual([false, 1])

  // Whoever has seen it means another one.
  await getTimesheetList({})
  expect(await write('here')).toMatchObject({ success: true })
  expect(written()).toBe(2)
})

test('hours that a worker has written without a connection double none that their supervisor has written meanwhile', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { createTimesheet } = await import('./createTimesheet')
  const { user: _, ...day } = samples.timesheet()
  const { timesheets } = worker.work
  const written = () => timesheets.where(({ date }) => date === day.submitted_date).length
  app.goOffline()
  await createTimesheet(day as never, 'first')
  // Two that they have written themselves are meant.
  await createTimesheet(day as never, 'second')
  app.goOnline()
  await app.settled()
  expect([app.failed(), written()]).toEqual([[], 2])

  app.goOffline()
  await createTimesheet(day as never, 'third')
  const { id, ...theirs } = timesheets.all().at(-1)!
  timesheets.add(theirs)
  app.goOnline()
  await app.settled()
  expect(app.failed().map((change) => change.getSnapshot().context.errorMessages)).toEqual([
    ['1 worker has existing overlapping timesheets: Mia Torres'],
  ])
  expect([written(), timesheets.all().at(-1)!.id]).toEqual([3, id + 1])
})
