// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { eventually, minutesAgo, playOlderWorker, samples } from '#/testing/playOlderWorker'

const MIA = 11
const worker = playOlderWorker()

test('hours that were refused since a supervisor has written the shift’s timesheet go into that one', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const [{ readRefusedHours }, { repairWritten }, { toPayload, valuesOf }, { DialogStore }] =
    await Promise.all([
      import('#/data/queryapi/offline/refusedHours'),
      import('./repairWritten'),
      import('../form/timesheetValues'),
      import('#/state/stores/DialogStore'),
    ])
  await app.refreshLists()
  // The check-in and check-out below belong to this shift, and so does the timesheet that the
  // supervisor writes.
  const shift = await app.runningShift()
  app.goOffline()
  const begun = minutesAgo(90)
  await app.checkinAllocation(shift, begun)
  await app.checkoutAllocation(shift, { ...samples.checkOut(), comments: 'Rain from noon' })

  const { timesheets, allocations, shifts } = worker.work
  // An existing timesheet of the worker serves as the pattern. Its id is left out, as the copy
  // gets its own when it is added.
  const { id: _, ...other } = timesheets.find(({ userId }) => userId === MIA)!
  const { startAt, endAt } = shifts.need(allocations.need(shift.id).shiftId)
  const date = startAt.slice(0, 10)
  // Clears what the pattern may carry over, such as an approval or a signature, so that the copy
  // is still open to changes.
  const open = { date, isApproved: false, isProcessed: false, siteDiaryId: null, signature: null }
  const entries = [{ ...other.entries[0]!, startAt, endAt }]
  // Added while the app is offline, so the worker's hours are refused when they arrive after it.
  const { id } = timesheets.add({
    ...other,
    ...open,
    allocationId: shift.id,
    comments: 'As planned',
    entries,
  })
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(1))

  const failed = app.failed()[0]!.getSnapshot().context
  const record = (await readRefusedHours(failed.entityId))!
  const own = toPayload(valuesOf(record))
  // Not awaited here, since it stays pending until the dialog about the comments is answered.
  const saved = repairWritten(own, { user: { id: MIA }, allocation: record.allocation }, { failed, record })
  await eventually(() => expect(DialogStore.settings?.rawBody).toContain('Comments: As planned'))
  DialogStore.cancel(DialogStore.shown!)
  expect(await saved).toMatchObject({ success: true })
  await eventually(() => expect(app.changes()).toEqual([]))
  // The list must have exactly one element: the supervisor's timesheet keeps its id and takes in
  // the worker's comment and hours. The start is compared up to the minute, which is what the
  // first 16 characters hold.
  expect(timesheets.where(({ allocationId }) => allocationId === shift.id)).toMatchObject([
    {
      id,
      comments: 'Rain from noon',
      entries: [{ startAt: expect.stringContaining(begun.slice(0, 16)) }, {}],
    },
  ])
  expect((await app.getAllocation(shift.id))!.timesheet).toMatchObject({ id })
})
