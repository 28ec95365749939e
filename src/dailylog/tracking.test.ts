// @vitest-environment node
import { DateTime, Settings } from 'luxon'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

// Before the worker's day begins.
beforeEach(() => {
  // The zone is a global of luxon that the tests below change as they go, so each test starts
  // again in Brisbane, which has no summer time.
  Settings.defaultZone = 'Australia/Brisbane'
})
const worker = playWorker()
afterEach(() => {
  Settings.defaultZone = 'system'
})

it('sends one timesheet for a day that was tracked without a connection and with a restart in it', async () => {
  let app = await worker.open()
  await app.fetchDay()
  const [first, second] = await app.activities()
  const [allocation] = app.day().trackingAllocations!
  const before = worker.arrived().length
  // Kept while there still is a connection, because the app that is opened again below has none
  // and cannot fetch the day.
  await app.saveCache()
  app.goOffline()

  await app.checkInTrackingAllocation({ allocationId: allocation!.id, activity: first! })
  const { id } = app.day().timesheets![0]!
  worker.pass(2)
  await app.trackBreak(id)
  worker.pass(0.5)
  await app.trackLabour(id, second!)
  app.close()

  app = await worker.open({ isOnline: false })
  // The restarted app has to find the running timesheet under the same id, with the break between
  // its two work activities, and the allocation must still be gone from the list.
  expect(app.day().timesheets).toMatchObject([{ id, statusV2: 'STARTED', activityCount: 2, breakCount: 1 }])
  expect(app.day().trackingAllocations).not.toContainEqual(expect.objectContaining({ id: allocation!.id }))
  worker.pass(3)
  await app.checkOutTrackingAllocation({ allocationId: allocation!.id, timesheetId: id })
  app.goOnline()
  await app.settled()

  // Skips what had arrived before the check-in. The whole shift must come as a single timesheet,
  // so nothing may be left in the others.
  const [timesheet, ...others] = worker.arrived().slice(before)
  expect(others).toEqual([])
  const work = worker.platform.world.of('ridgeline')
  const at = (time: string) => DateTime.fromISO(time).toFormat('HH:mm')
  // From 08:00 the passed hours add up: 2 give 10:00, the break of 0.5 gives 10:30, and 3 more,
  // during which the app was restarted, give 13:30. Each entry starts where the last one ended.
  expect(timesheet!.entries.map(({ startAt, endAt }) => [at(startAt!), at(endAt!)])).toEqual([
    ['08:00', '10:00'],
    ['10:00', '10:30'],
    ['10:30', '13:30'],
  ])
  expect(timesheet!.entries[2]!.activityId).toBe(second!.activityId)
  const { checkIn, checkOut } = work.allocations.need(timesheet!.allocationId)
  expect([at(checkIn!.at), at(checkOut!.at)]).toEqual(['08:00', '13:30'])
  expect(timesheet!.allocationId).toBe(allocation!.trackingAllocationId)
})

it('checks in at the right time on a phone whose clock is fast, also when only tokens tell of it', async () => {
  worker.setClock(1 / 3)
  worker.platform.showsDate = false
  const app = await worker.open()
  await app.fetchDay()
  const [activity] = await app.activities()
  const [allocation] = app.day().trackingAllocations!
  await app.checkInTrackingAllocation({ allocationId: allocation!.id, activity: activity! })
  await app.settled()
  const { allocations } = worker.platform.world.of('ridgeline')
  const { checkIn } = allocations.need(allocation!.trackingAllocationId)
  // Measured against the platform's clock and not the phone's. A tracked time is cut to the whole
  // second, so it may lie up to 999 ms behind, while the error of the phone would be far larger.
  expect(Math.abs(Date.parse(checkIn!.at) - worker.platform.clock())).toBeLessThan(1000)
})

it('leaves the hours alone when the worker crosses into another time zone', async () => {
  const app = await worker.open()
  await app.fetchDay()
  const [activity] = await app.activities()
  const [allocation] = app.day().trackingAllocations!
  // Reads the latest arrival anew at each call. Parsed to milliseconds, two times are equal when
  // they mean the same instant, whatever offset they are written with.
  const instants = () =>
    worker
      .arrived()
      .at(-1)!
      .entries.map(({ startAt, endAt }) => [startAt!, endAt!].map((time) => Date.parse(time)))
  const start = Date.now()
  await app.checkInTrackingAllocation({ allocationId: allocation!.id, activity: activity! })
  const { id } = app.day().timesheets![0]!
  worker.pass(2)
  const pause = Date.now()
  await app.trackBreak(id)

  // Perth is two hours behind Brisbane. The break that began at 10:00 ends an hour later at 09:00
  // on the new clock, so a count by clock readings would let it end before it starts.
  Settings.defaultZone = 'Australia/Perth'
  worker.pass(1)
  await app.checkOutTrackingAllocation({ allocationId: allocation!.id, timesheetId: id })
  const end = Date.now()
  expect(instants()).toEqual([
    [start, pause],
    [pause, end],
  ])
  const { checkIn, checkOut } = worker.platform.world
    .of('ridgeline')
    .allocations.need(allocation!.trackingAllocationId)
  expect([checkIn, checkOut].map((check) => Date.parse(check!.at))).toEqual([start, end])

  // The server may write the times in the zone of the site; an edit of the comment alone leaves the hours as they are.
  const inSydney = (time: string | null) =>
    time && DateTime.fromISO(time, { zone: 'Australia/Sydney' }).toISO()
  // Changes the arrived entries in place, so that the next fetch brings them to the app. Only the
  // offset in the text differs; the instants stay.
  for (const entry of worker.arrived().at(-1)!.entries)
    Object.assign(entry, { startAt: inSydney(entry.startAt), endAt: inSydney(entry.endAt) })
  await app.fetchDay()
  const [fetched] = app.day().timesheets!
  expect(fetched).toMatchObject({ activityCount: 1, breakCount: 1 })
  app.setTimesheetComments(fetched!.id, 'Gate code 4711')
  await app.updateDailyLogTimesheet(fetched!.id)
  expect(worker.arrived().at(-1)!.comments).toBe('Gate code 4711')
  expect(instants()).toEqual([
    [start, pause],
    [pause, end],
  ])

  // An edited time is one on the clock that the worker sees beside it.
  const [work, rest] = fetched!.activities!
  // Read without a zone of its own, the time is turned into the default one, by now Perth, as an
  // edit on the worker's screen would be.
  const longer = DateTime.fromISO(rest!.endAt!).plus({ minutes: 30 }).toISO()
  app.setTimesheetActivities(fetched!.id, [work!, rest!], { ...rest!, endAt: longer })
  await app.updateDailyLogTimesheet(fetched!.id)
  // Only the end moves, by 30 × 60,000 ms; the start of the break has to stay at the same instant.
  expect(instants()[1]).toEqual([pause, end + 30 * 60_000])
})

// In summer the two are an hour apart.
it.each([
  ['Australia/Brisbane', 'Australia/Sydney', 4, false],
  ['Australia/Sydney', 'Australia/Brisbane', 5, false],
  ['Australia/Sydney', 'Australia/Brisbane', 2 / 3, false],
  ['Australia/Sydney', 'Australia/Brisbane', 5, true],
])(
  'a shift in %s ends when the next one begins in %s, %f hours later',
  async (from, to, hours, isCheckedOut) => {
    // This is 08:00 on 13 January in Brisbane and 09:00 in Sydney. After 2/3 of an hour from
    // Sydney it is 09:40 there but 08:40 in Brisbane, earlier than the start by the clock, and
    // still 40 minutes must be counted.
    vi.setSystemTime(Date.parse('2027-01-12T22:00:00Z'))
    Settings.defaultZone = from
    worker.platform.reset()
    worker.platform.world.timeZone = from
    const { app, activity, timesheetId, allocationId } = await begin()
    worker.pass(hours)
    if (isCheckedOut) await app.checkOutTrackingAllocation({ allocationId, timesheetId })
    Settings.defaultZone = to
    // Ten minutes between the shifts: a timesheet that was already checked out must keep its end
    // and not be stretched to the next check-in.
    if (isCheckedOut) worker.pass(1 / 6)
    // Taken before the next check-in, after which the latest arrival is the new timesheet. It is
    // looked up again by id below, since its end may be written only then.
    const first = worker.arrived().at(-1)!
    await app.checkInTrackingAllocation({ allocationId: app.day().trackingAllocations![0]!.id, activity })
    await app.settled()
    const [entry] = worker.platform.world.of('ridgeline').timesheets.need(first.id).entries
    expect((Date.parse(entry!.endAt!) - Date.parse(entry!.startAt!)) / 3_600_000).toBeCloseTo(hours)
    // The latest arrival is now the second shift. It has just begun, so its one entry ends where
    // it starts.
    expect(minutes()).toEqual([0])
  },
)

/** Checked in at this moment to a shift that has just begun. */
async function begin() {
  const work = worker.platform.world.of('ridgeline')
  const now = DateTime.now()
  // The shifts of today are found by the local date in their text, so the zone of the test and
  // that of the world must be set before. At 22:00 UTC on 12 January that date is already the 13th
  // in Brisbane. They are moved before the app fetches the day.
  for (const { id, startAt } of work.shifts.all())
    if (startAt.startsWith(now.toISODate()))
      work.shifts.change(id, { startAt: now.toISO(), endAt: now.plus({ hours: 9 }).toISO() })
  const app = await worker.open()
  await app.fetchDay()
  const [activity] = await app.activities()
  // Read before the check-in, which takes the allocation out of this list; afterwards the first
  // place belongs to another one.
  const allocationId = app.day().trackingAllocations![0]!.id
  await app.checkInTrackingAllocation({ allocationId, activity: activity! })
  return { app, activity: activity!, allocationId, timesheetId: app.day().timesheets![0]!.id }
}
/**
 * The length of each entry in the latest arrival, as elapsed time between instants, so that
 * neither offsets nor summer time enter into it.
 */
const minutes = () =>
  worker
    .arrived()
    .at(-1)!
    .entries.map(({ startAt, endAt }) => (Date.parse(endAt!) - Date.parse(startAt!)) / 60_000)

// Sydney's summer time ends in the first of these nights and begins in the second. In April the
// break starts at 02:40 and ends half an hour later at 02:10, the clock having gone back at 03:00;
// in October the clock skips the hour after 02:00.
it.each(['2027-04-03', '2027-10-02'])(
  'counts the hours of the night of %s right',
  async (date) => {
    Settings.defaultZone = 'Australia/Sydney'
    // The text has no offset and is read in the default zone, which therefore has to be set first.
    vi.setSystemTime(DateTime.fromISO(`${date}T21:00`).toMillis())
    worker.platform.reset()
    worker.platform.world.timeZone = 'Australia/Sydney'
    const { app, activity, timesheetId, allocationId } = await begin()
    worker.pass(5 + 2 / 3)
    await app.trackBreak(timesheetId)
    worker.pass(0.5)
    await app.trackLabour(timesheetId, activity)
    worker.pass(3)
    await app.checkOutTrackingAllocation({ allocationId, timesheetId })
    expect(minutes()).toEqual([340, 30, 180])
    // The device's own totals must agree with what was sent: 340 and 180 minutes of work are 8
    // hours and 40 minutes, and the break is not paid.
    const { payableHours, breakMinutes } = app.readTimesheetOrThrow(timesheetId)
    expect([payableHours, breakMinutes]).toEqual([expect.closeTo(8 + 2 / 3), 30])
  },
  20_000,
)

// In the rows called put right the two figures add up to 0, in the others the clock is right at
// first and wrong after the step.
describe.each([true, false])('with a connection: %s', (isOnline) => {
  it.each([
    ['set wrong', 0, 2],
    ['set wrong', 0, -2],
    ['put right', -2, 2],
    ['put right', 1.5, -1.5],
  ])('counts the hours of a shift in which the clock is %s', async (_how, before, step) => {
    worker.setClock(before)
    const { app, activity, timesheetId, allocationId } = await begin()
    if (!isOnline) app.goOffline()
    worker.pass(1)
    // The step falls within the first entry. Counted by the device's clock, that entry alone would
    // be wrong by the whole step, while the later two would still come out right.
    worker.setClock(step)
    await app.trackBreak(timesheetId)
    worker.pass(0.5)
    await app.trackLabour(timesheetId, activity)
    worker.pass(2)
    await app.checkOutTrackingAllocation({ allocationId, timesheetId })
    app.goOnline()
    await app.settled()
    expect(minutes().map(Math.round)).toEqual([60, 30, 120])
  })
})

it('the minutes chosen for the break of a tracked shift are what its breaks come to', async () => {
  const { app, activity, timesheetId, allocationId } = await begin()
  // Imported here because an import at the top would load the module before the hooks and the
  // opening of the app have run.
  const { setBreakMinutes } = await import('#/timesheets/record/breaks')
  worker.pass(2)
  await app.trackBreak(timesheetId)
  worker.pass(0.25)
  await app.trackLabour(timesheetId, activity)
  worker.pass(2)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId })
  // The choices follow one another on the same timesheet, so each starts from the activities that
  // the last one left. The shift lasts 2 + 0.25 + 2 hours, or 255 minutes, and what is not break
  // is payable: 30 leaves 225, and 0 gives back all 255.
  const totals = [30, 15, 45, 0].map((chosen) => {
    setBreakMinutes(timesheetId, app.readTimesheetOrThrow(timesheetId).activities!, chosen)
    const { breakMinutes, payableHours } = app.readTimesheetOrThrow(timesheetId)
    return [breakMinutes, payableHours! * 60]
  })
  expect(totals).toEqual([
    [30, 225],
    [15, 240],
    [45, 210],
    [0, 255],
  ])
})

it('hours that ended without the worker’s word can be corrected before they are signed', async () => {
  const { app, activity, timesheetId, allocationId } = await begin()
  const { hasDoubtfulEnd } = await import('#/timesheets/sending/endOtherRunningTimesheets')
  worker.pass(3)
  const next = app.day().trackingAllocations![0]!.id
  // Ends the first timesheet, which is still running, at a moment that the worker never confirmed.
  // The check-out an hour later must not take away the doubt, while the second timesheet, ended by
  // its own check-out, has none.
  await app.checkInTrackingAllocation({ allocationId: next, activity })
  const second = app.day().timesheets!.find(({ id }) => id !== timesheetId)!.id
  worker.pass(1)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId })
  await app.checkOutTrackingAllocation({ allocationId: next, timesheetId: second })
  expect([timesheetId, second].map((id) => hasDoubtfulEnd(app.readTimesheetOrThrow(id)))).toEqual([
    true,
    false,
  ])
})

// The shift is planned for 9 hours. A check-out at its planned end is believed, one 14 hours after
// it is not; where between them the limit lies is not tested here.
it.each([
  [9, false],
  [23, true],
])('hours of a shift that was left after %i hours can be corrected: %s', async (hours, canCorrect) => {
  const { app, timesheetId, allocationId } = await begin()
  const { hasDoubtfulEnd } = await import('#/timesheets/sending/endOtherRunningTimesheets')
  worker.pass(hours)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId })
  expect(hasDoubtfulEnd(app.readTimesheetOrThrow(timesheetId))).toBe(canCorrect)
})
