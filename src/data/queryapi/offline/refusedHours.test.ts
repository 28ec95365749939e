// @vitest-environment node
import { DateTime } from 'luxon'
import { beforeEach, expect, test, vi } from 'vitest'
import { eventually, minutesAgo, playOlderWorker, samples } from '#/testing/playOlderWorker'
import type { Allocation } from '../../../../local-platform/world'
import type { OfflineTimesheet } from './timesheetFields'

const worker = playOlderWorker()
/**
 * Sam opens the app only in the supervisor test. Elsewhere it opens without naming a person, and
 * the timesheets made there are expected to be Mia's.
 */
const [MIA, SAM] = [11, 12]

// `void` keeps the spy from being returned: Vitest would take a function returned by `beforeEach`
// for a cleanup and call it after the test.
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())

/** Mia works her shift without a connection, while somebody changes it. */
async function workOffline(change: (id: number) => unknown) {
  const app = await worker.open()
  // The lists and the shift are fetched while there is a connection; both the check-in and the
  // check-out below have to wait in the queue.
  await app.refreshLists()
  const shift = await app.runningShift()
  app.goOffline()
  const begun = minutesAgo(90)
  await app.checkinAllocation(shift, begun)
  await app.checkoutAllocation(shift, { ...samples.checkOut(), comments: 'Rain from noon' })
  // Has to happen between the check-out and the return of the connection, so that the queue meets
  // a server that has changed since.
  change(shift.id)
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(1))
  return { app, shift, begun, failed: app.failed()[0]!.getSnapshot().context }
}

/**
 * `setZone` keeps the offset written in the text instead of moving to the device's zone:
 * 07:00+02:00 stays 07:00+02:00, two days later.
 */
const inTwoDays = (time: string) =>
  DateTime.fromISO(time, { setZone: true }).plus({ days: 2 }).toISO({ suppressMilliseconds: true })!

// `change` alters the server behind the worker's back; `placeOf` gives the allocation that the
// repaired timesheet must end up on, null for none.
test.each([
  {
    what: 'was renewed',
    change(id: number) {
      // Without its old id the allocation is added as a new one, so the queued check-in and
      // check-out name one that is gone.
      const { id: _, ...place } = worker.work.allocations.need(id)
      worker.work.allocations.remove(id)
      worker.work.allocations.add({ ...place, status: 'pending' })
    },
    // Evaluated after the repair, when the renewed allocation is the last one.
    placeOf: () => worker.work.allocations.all().at(-1)!.id,
  },
  {
    what: 'lies on another day',
    change(id: number) {
      const { shifts, allocations } = worker.work
      const { startAt, endAt, id: shiftId } = shifts.need(allocations.need(id).shiftId)
      shifts.change(shiftId, { startAt: inTwoDays(startAt), endAt: inTwoDays(endAt) })
    },
    // The allocation still exists, but its shift is now two days away from the hours, so the
    // timesheet is made without one.
    placeOf: () => null,
  },
  {
    what: 'was declined by the supervisor',
    change: (id: number) => worker.work.allocations.change(id, { status: 'declined' }),
    placeOf: () => null,
  },
  {
    what: 'runs on at the server, which refused the check-out alone,',
    // The check-in gets through and the shift keeps running, so the repair ends it with a
    // check-out instead of making a timesheet, and the allocation stays the same.
    change: () => worker.platform.fail({ path: '/checkout', status: 422, message: 'Closed' }),
    placeOf: (id: number) => id,
  },
])('hours whose shift $what meanwhile are corrected and sent all the same', async ({ change, placeOf }) => {
  const { app, begun, failed, shift } = await workOffline(change)
  const [{ canBeCorrected }, { readRefusedHours }, { repairNewTimesheet }, { toPayload, valuesOf }] =
    await Promise.all([
      import('#/offline/queue/recordFamilies'),
      import('./refusedHours'),
      import('./repairTimesheet'),
      import('#/timesheets/legacy/form/timesheetValues'),
    ])
  expect(canBeCorrected(failed)).toBe(true)
  const record = (await readRefusedHours(failed.entityId))!
  // Takes the record through the form's own conversion and back, as if the worker had sent it
  // without altering anything.
  const written = { ...toPayload(valuesOf(record)), user: { id: MIA }, order: { id: record.order!.id } }
  const before = worker.work.timesheets.all().length
  worker.platform.recover()
  const timesheet = { ...written, allocation: record.allocation }
  // Both tries share one `record`: its id is how the second finds out what the first has left at
  // the server.
  const repair = () => repairNewTimesheet(timesheet, { failed, record })
  // Nobody is asked about what their own first try has left.
  worker.platform.fail({ method: 'POST', path: '/command/', noAnswer: 'lost', times: 1 })
  // The first try reports no success although its command may have got through. The second must
  // neither make another timesheet nor answer `taken`.
  expect(await repair()).not.toMatchObject({ success: true })
  expect(await repair()).toMatchObject({ success: true })
  await eventually(() => expect(app.changes()).toEqual([]))
  const made = worker.work.timesheets.all().slice(before)
  // `toMatchObject` also compares the length of a list, so a duplicate from the two tries would
  // fail here.
  expect(made).toMatchObject([
    { userId: MIA, allocationId: placeOf(shift.id), orderId: shift.order.id, comments: 'Rain from noon' },
  ])
  // Hours are sent as HH:mm, so the comparison stops at the minute, after sixteen characters.
  expect(made[0]!.entries[0]!.startAt).toContain(begun.slice(0, 16))
  expect(made[0]!.capturedDocketId).not.toBeNull()
  expect((await app.getOfflineList('timesheets'))!.filter(({ id }) => id > 1e10)).toEqual([])
})

test.each([true, false])(
  'a supervisor sends the hours of a worker who was taken off their shift; put on again: %s',
  async (isRenewed) => {
    const app = await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
    const { allocations, shifts, orderRoles, timesheets } = worker.work
    // Somebody else's allocation without a timesheet: with one, the repair would stop at `taken`.
    const isFree = ({ id, userId }: Allocation) =>
      !!userId && userId !== SAM && !timesheets.find(({ allocationId }) => allocationId === id)
    const { id, ...place } = allocations.find(isFree)!
    const { startAt, orderRoleId } = shifts.need(place.shiftId)
    const written = {
      ...samples.timesheet(),
      submitted_date: startAt.slice(0, 10),
      allocation: { id },
      order: { id: orderRoles.need(orderRoleId).orderId },
      user: { id: place.userId! },
    }
    app.goOffline()
    await app.createTimesheets([written], 'crew')
    // The timesheet already waits with the old id, which is what gets it refused. Putting the
    // worker on again gives the same place a new id.
    allocations.remove(id)
    const renewed = isRenewed ? allocations.add(place).id : null
    app.goOnline()
    await eventually(() => expect(app.failed()).toHaveLength(1))
    const failed = app.failed()[0]!.getSnapshot().context
    const { repairNewTimesheet } = await import('./repairTimesheet')
    const record = failed.failedPayload as unknown as OfflineTimesheet
    expect(await repairNewTimesheet(written, { failed, record })).toMatchObject({ success: true })
    // The hours stay the worker's, though Sam sends them, and go to the new allocation if there is
    // one.
    expect(timesheets.all().at(-1)).toMatchObject({ userId: place.userId, allocationId: renewed })
  },
)

test('who gives up a check-out sees the timesheet that counts', async () => {
  const app = await worker.open()
  await app.refreshLists()
  const shift = await app.runningShift()
  // Checked in with a connection, so the check-out is all that can be refused.
  await app.checkinAllocation(shift, minutesAgo(90))
  app.goOffline()
  await app.checkoutAllocation(shift, samples.checkOut())
  const { timesheets } = worker.work
  const { id: _, ...other } = timesheets.find(({ userId }) => userId === MIA)!
  // Copies another timesheet of Mia's onto this shift, so the server already has one when the
  // check-out arrives.
  const written = timesheets.add({ ...other, allocationId: shift.id, date: shift.date.slice(0, 10) })
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(1))
  // Whoever corrects it instead is not told that it overlaps.
  const record = (await (await import('./refusedHours')).readRefusedHours(shift.id))!
  expect(await (await import('./repairTimesheet')).findTaken(record)).toEqual([written.id])
  app.failed()[0]!.send({ type: 'MANUALLY_DISCARDED' })
  await eventually(() => expect(app.changes()).toEqual([]))
  const stored = (await app.getOfflineList('allocations'))!.find(({ id }) => id === shift.id)
  // Both the stored list and the single allocation must drop the discarded check-out's timesheet
  // for the server's.
  expect(stored!.timesheet).toMatchObject({ id: written.id })
  expect((await app.getAllocation(shift.id))!.timesheet).toMatchObject({ id: written.id })
  expect((await app.getOfflineList('timesheets'))!.filter(({ id }) => id > 1e10)).toEqual([])
})
