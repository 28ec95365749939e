// @vitest-environment node
import { expect, it } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

/**
 * One simulated worker backs the file, and the test opens the app on it.
 */
const worker = playWorker()

it('gives a timesheet back all that was changed in it, and leaves the rest as it is by then', async () => {
  const app = await worker.open()
  // The modules are imported only after `worker.open()` has finished, beside the app that it
  // returns.
  const [{ restoreTimesheet }, { differs }, { addTimesheetToDays }] = await Promise.all([
    import('../record/restoreTimesheet'),
    import('../record/restoreTimesheet'),
    import('../record/days'),
  ])
  const [, second] = await app.activities()
  await app.fetchDay()
  const today = app.day().date
  const id = app.createLooseTimesheet(today)
  app.setTimesheetSite(id, await app.site())
  app.appendActivity(id, { ...app.makeBreak({ startAt: null, endAt: null, minutes: 20 }) })
  addTimesheetToDays(app.readTimesheetOrThrow(id))
  const read = () => app.readTimesheetOrThrow(id)
  /** The entries as they are stored, with the offsets of their times. */
  const stored = () => {
    // Reads the normalised Apollo cache directly: the timesheet holds `__ref` keys, and each key
    // leads to an entry's own record. As a Set the result compares without regard to order.
    const records = app.graphClient.cache.extract() as Record<string, Record<string, unknown>>
    const entries = records[`Timesheet:${id}`]!.activities as { __ref: string }[]
    return new Set(entries.map(({ __ref }) => records[__ref]))
  }
  const before = read()
  const storedBefore = stored()
  const work = before.activities!.find(({ __typename }) => __typename === 'Labour')!

  const changes = [
    () => app.setTimesheetComments(id, 'Gate 4'),
    () => app.setTimesheetLocation(id, 'Behind the shed'),
    () => app.setUntimedBreakMinutes(id, 45),
    () =>
      app.setTimesheetActivities(id, read().activities!, {
        ...work,
        activity: second!,
        id: 'localOnly-7',
        startAt: `${today}T10:00:00`,
      }),
    () => app.deleteTimesheetActivity(id, read().activities!, work.id),
    () =>
      app.setTimesheetAllowances(id, [{ __typename: 'Allowance', id: 'a', allowanceId: 1, name: 'Meal' }]),
    () => app.moveTimesheetToDate(id, `${Number(today.slice(0, 4)) - 1}-12-01`),
  ]
  // Each round starts on what the round before has restored, so the first expectation also proves
  // that undo. The second shows that the change was noticed at all, without which the restoring
  // would prove nothing.
  for (const change of changes) {
    expect(differs(before, read())).toBe(false)
    change()
    expect(differs(before, read())).toBe(true)
    restoreTimesheet(before)
  }
  expect(stored()).toEqual(storedBefore)
  // The last change has moved the timesheet to 1 December of the year before, so its undo must
  // also put it back into today's list.
  expect(app.day().timesheets!.map((timesheet) => timesheet.id)).toContain(id)

  // Coordinates stand outside the undo: they don't count as a difference, and restoring keeps the
  // newer ones.
  app.setTimesheetCoordinates(id, { latitude: 1, longitude: 2 })
  expect(differs(before, read())).toBe(false)
  restoreTimesheet(before)
  expect(read().coordinates).toMatchObject({ latitude: 1 })
})
