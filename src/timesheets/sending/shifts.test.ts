// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'
import { checkIn as checkInElsewhere } from '../../../local-platform/world/allocations'
import { addTimesheet } from '../../../local-platform/world/timesheets'
import type { Allocation } from '../../../local-platform/world'

/**
 * Plays a worker's night shift against a local platform and compares the timesheets and hours that
 * the server ends up with. openNightShift arranges the shift, opens the app and hands out the
 * steps that the tests combine. What a test changes on the platform between workOffline and
 * goOnline is news to the app when it sends, so the order of these calls is what is being tested.
 * One worker serves all tests, and arrived() therefore leaves out what was there before the night
 * was opened.
 */
const worker = playWorker()
const [mia, sam] = [11, 12]
const work = () => worker.platform.world.of('ridgeline')
/**
 * Luxon reads the text into its default zone, the same in which the shift is laid out below, so
 * both can be compared as plain hours.
 */
const clock = (time: string | null) => DateTime.fromISO(time!).toFormat('HH:mm')

/** A worker with one shift, from 9 in the evening to 5 in the morning. */
async function openNightShift() {
  const today = work().today()
  const isToday = ({ shiftId, userId }: Allocation) =>
    userId === mia && work().shifts.need(shiftId).startAt.startsWith(today)
  const [allocation, ...others] = work().allocations.where(isToday)
  // With the worker's other shifts of today gone, the first allocation of the app's day has to be
  // this one.
  others.forEach(({ id }) => work().allocations.remove(id))
  const at = (time: string) => DateTime.fromISO(`${today}T${time}`)
  // The end needs the added day: 21:00 to 05:00 is eight hours, and without it the shift would end
  // before it starts.
  const times = { startAt: at('21:00').toISO()!, endAt: at('05:00').plus({ days: 1 }).toISO()! }
  // This has to happen before the app opens, so that the first day it fetches already has the
  // night hours.
  work().shifts.change(allocation!.shiftId, times)
  const app = await worker.open()
  await app.fetchDay()
  const activity = (await app.activities())[0]!
  const { id: allocationId } = app.day().trackingAllocations![0]!
  const before = worker.arrived().length

  const next = DateTime.fromISO(today).plus({ days: 1 }).toISODate()!

  return {
    app,
    allocation: allocation!,
    /** Comes ten minutes after midnight and leaves at five, without a connection. */
    async workOffline(meanwhile?: () => Promise<unknown>) {
      // Hours are passed here: 16 h 10 min lead from 08:00 to 00:10, the next two to 02:10 and the
      // last 2 h 50 min to 05:00.
      worker.pass(16 + 1 / 6)
      app.goOffline()
      await app.checkInTrackingAllocation({ allocationId, activity })
      worker.pass(2)
      await meanwhile?.()
      worker.pass(3 - 1 / 6)
      const variables = { date: next }
      // The check-in came after midnight, so its timesheet is looked up under the next date.
      // readQuery takes it from the cache and needs no connection.
      const day = app.graphClient.readQuery({
        query: app.documents.getWorkerDayByDate,
        variables,
      })!.workerDay!
      await app.checkOutTrackingAllocation({ allocationId, timesheetId: day.timesheets![0]!.id })
    },
    async goOnline() {
      app.goOnline()
      await app.settled()
      // A refused change fails the test here, before its missing hours could be mistaken for a
      // wrong join.
      expect(app.failed()).toEqual([])
    },
    /** A supervisor takes over the planned hours, unless others are given. */
    propose: (endAt = times.endAt) =>
      addTimesheet(work(), work().needUser(sam), {
        userId: mia,
        date: today,
        allocationId: allocation!.id,
        entries: [{ activityId: work().activities.all()[0]!.id, ...times, endAt, minutes: null }],
      }),
    /** The worker's new timesheets: their shifts and their hours. */
    arrived: () =>
      worker
        .arrived()
        .slice(before)
        .map(({ allocationId: shift, entries }) => [
          shift,
          ...entries.map(({ startAt, endAt }) => `${clock(startAt)} ${clock(endAt)}`),
        ]),
  }
}

it('who comes after midnight has one timesheet with the tracked hours, whoever has taken over the plan', async () => {
  const { workOffline, propose, goOnline, arrived, allocation } = await openNightShift()
  await workOffline()
  propose()
  await goOnline()
  // The proposal counts in arrived() too, so a single row means that both ended in one timesheet.
  // The planned 21:00 to 05:00 has given way to the tracked hours.
  expect(arrived()).toEqual([[allocation.id, '00:10 05:00']])
})

it('who comes after midnight to a shift that was written down already sees it, and is not asked to check in again', async () => {
  const { app, propose, arrived, allocation } = await openNightShift()
  const activity = (await app.activities())[0]!
  worker.pass(16 + 1 / 6)
  // The app fetched its day before this, so it still offers the check-in that the server then has
  // to refuse.
  propose()
  const { id: allocationId } = app.day().trackingAllocations![0]!
  expect(await app.checkInTrackingAllocation({ allocationId, activity })).toMatchObject({ success: false })
  // The refused check-in has to bring the supervisor's timesheet into view without the test
  // fetching the day. The wait may take 15 seconds, hence the longer limit of the whole test.
  await vi.waitFor(() => expect(app.day().timesheets).toHaveLength(1), { timeout: 15_000 })
  expect(arrived()).toEqual([[allocation.id, '21:00 05:00']])
}, 30_000)

it('hours that a supervisor has written by hand are joined with those of a night', async () => {
  const { workOffline, propose, goOnline, arrived, allocation } = await openNightShift()
  await workOffline()
  // It is 05:00 by now, so six hours less is 23:00. An end that differs from the plan makes these
  // hours count as written by hand, and they stay beside the tracked ones.
  propose(DateTime.now().minus({ hours: 6 }).toISO())
  await goOnline()
  expect(arrived()).toEqual([[allocation.id, '21:00 23:00', '00:10 05:00']])
})

it('a day goes to the worker’s new place on the same shift', async () => {
  const { app, workOffline, goOnline, arrived, allocation } = await openNightShift()
  await workOffline()
  // The new place copies everything but the id, so the id is all that tells it from the one the
  // app checked in to.
  const { id, ...place } = allocation
  work().allocations.remove(id)
  const renewed = work().allocations.add(place)
  await goOnline()
  expect(arrived()).toEqual([[renewed.id, '00:10 05:00']])
  // Nothing is left there to check in to.
  await vi.waitFor(() => expect(app.day().trackingAllocations).toEqual([]))
})

it.each<[string, (allocation: Allocation) => unknown]>([
  ['they were taken off', ({ id }) => work().allocations.remove(id)],
  ['was declined for them', ({ id }) => work().allocations.change(id, { status: 'declined' })],
  [
    'was moved to another day',
    ({ shiftId }) => {
      // The fraction of a day becomes hours: from 4 to 4.3 days ahead is a shift of 7.2 hours,
      // well away from the night that was worked.
      const [startAt, endAt] = [4, 4.3].map((days) => DateTime.now().plus({ days }).toISO())
      work().shifts.change(shiftId, { startAt: startAt!, endAt: endAt! })
    },
  ],
])('a day arrives without its shift when that %s, and its worker is told', async (_what, change) => {
  const { workOffline, goOnline, arrived, allocation } = await openNightShift()
  await workOffline()
  change(allocation)
  await goOnline()
  // The link to the shift is given up, the hours are not.
  expect(arrived()).toEqual([[null, '00:10 05:00']])
  const { MessageService } = await import('#/util/MessageService')
  // An array has to match in length as well, so exactly one message is expected.
  expect(MessageService.takeUnobservedMessages()).toMatchObject([
    { text: expect.stringContaining('without their') },
  ])
})

it('a day that has arrived without its shift and without an answer is there once, at servers that know no write keys', async () => {
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', 'no')
  const { app, workOffline, goOnline, arrived, allocation } = await openNightShift()
  await workOffline()
  work().allocations.remove(allocation.id)
  const operation = 'saveDailyLogTimesheet'
  worker.platform.fail({ operation, delay: 1, times: 1 })
  worker.platform.fail({ operation, noAnswer: 'lost', times: 1 })
  app.goOnline()
  // goOnline() would wait until all is settled. Here the connection has to drop as soon as the
  // timesheet is at the server, while its answer is lost.
  await vi.waitFor(() => expect(arrived()).toHaveLength(1))
  app.goOffline()
  await goOnline()
  vi.unstubAllEnvs()
  // Sending again after the reconnect must find the timesheet that is there already; a second one
  // would show as a second row.
  expect(arrived()).toEqual([[null, '00:10 05:00']])
})

it('who is taken off a shift while they work on it has their hours once they have left', async () => {
  const { app, workOffline, goOnline, arrived, allocation } = await openNightShift()
  // This runs at 02:10, between check-in and check-out, and leaves the app online, so the
  // check-out at five is made with a connection.
  await workOffline(async () => {
    work().allocations.remove(allocation.id)
    app.goOnline()
    await app.settled()
    // Nothing has arrived and one change is held as failed. The check-out has to resolve it, since
    // goOnline() below accepts no failed change.
    expect([arrived(), app.failed()]).toEqual([[], [expect.anything()]])
  })
  await goOnline()
  expect(arrived()).toEqual([[null, '00:10 05:00']])
})

it('a night that is begun by one device before midnight and by another after it is one timesheet', async () => {
  const { workOffline, goOnline, arrived, allocation } = await openNightShift()
  const user = work().needUser(mia)
  // Start and end are both 23:30: an entry that is still running has no length yet.
  const at = DateTime.now().set({ hour: 23, minute: 30 }).toISO()!
  const [activity] = work().activities.all()
  addTimesheet(work(), user, {
    userId: mia,
    date: work().today(),
    allocationId: allocation.id,
    entries: [{ activityId: activity!.id, startAt: at, endAt: at, minutes: null }],
  })
  checkInElsewhere(work(), user, allocation.id, { at, timeZone: '', coordinates: null })
  await workOffline()
  await goOnline()
  const [[shift, ...hours], ...others] = arrived() as [string | number | null, ...string[]][]
  expect([shift, others]).toEqual([allocation.id, []])
  // Only the outer ends are compared, the start of the first entry and the end of the last. How
  // the time between is divided is left open.
  expect([hours[0]!.slice(0, 5), hours.at(-1)!.slice(-5)]).toEqual(['23:30', '05:00'])
})
