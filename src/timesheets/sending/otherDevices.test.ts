// @vitest-environment node
import { DateTime } from 'luxon'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'
import { checkIn as checkInElsewhere } from '../../../local-platform/world/allocations'
import { addTimesheet, changeTimesheet, type TimesheetFields } from '../../../local-platform/world/timesheets'

const worker = playWorker()
type App = Awaited<ReturnType<typeof worker.open>>
/**
 * User ids at the platform. The app belongs to mia, so a change by that id looks like another
 * device of the same worker, and one by sam like the office.
 */
const [mia, sam] = [11, 12]

beforeEach(() => {
  // The app looks again after some seconds, a test at once.
  const { setTimeout } = globalThis
  // The function is taken out of globalThis before the stub replaces it, so this calls the former
  // one and not itself. Waits from 4000 up to, but not including, 8000 ms shrink to 50; others,
  // such as the 500 ms pause further down, keep their length.
  const sooner = (run: () => void, ms = 0, ...given: []) =>
    setTimeout(run, ms >= 4000 && ms < 8000 ? 50 : ms, ...given)
  vi.stubGlobal('setTimeout', sooner)
})

const work = () => worker.platform.world.of('ridgeline')
/**
 * Luxon reads a bare time as that time on the current day in the local zone, and toISO adds the
 * offset.
 */
const today = (time: string) => DateTime.fromISO(time).toISO()!
const activityId = (name: string) => work().activities.find((activity) => activity.name === name)!.id

/** "Formwork 08:00 12:00, Break 12:00" */
const toEntries = (text: string): TimesheetFields['entries'] =>
  text.split(', ').map((entry) => {
    // The name is whatever has no digit before the first time, so "Steel fixing 09:30 10:00" gives
    // the name with its space, 09:30 and 10:00. Without a second time the end equals the start,
    // which is how an entry that still runs is written: "Break 12:00" starts and ends at 12:00.
    // Text of another form throws here.
    const [, name, start, end = start] = /^(\D+) (\S+)(?: (\S+))?$/.exec(entry)!
    return { activityId: activityId(name!), startAt: today(start!), endAt: today(end!), minutes: null }
  })
/** The app looks again by itself, a busy machine takes a while. */
const soon = (check: () => void) => vi.waitFor(check, { timeout: 10_000 })
/**
 * Looked up afresh on each call. A test that adds a second timesheet must keep the first in a
 * variable beforehand, or it gets the second.
 */
const newest = () => worker.arrived().at(-1)!
/**
 * The reverse of toEntries, for what the server holds: the same notation goes in and comes out, so
 * a test can compare plain strings.
 */
const hours = ({ entries } = newest()) =>
  entries
    .map(({ activityId: id, startAt, endAt }) => {
      // An entry that still runs has its start as its end and is written with one time.
      const times = [startAt, ...(endAt === startAt ? [] : [endAt])]
      return [
        work().activities.need(id).name,
        ...times.map((time) => DateTime.fromISO(time!).toFormat('HH:mm')),
      ]
    })
    .map((entry) => entry.join(' '))
    .join(', ')

/** Somebody else, or the worker by another device, leaves the timesheet like this. */
const elsewhere = (userId: number, entries: string, more: TimesheetFields = {}, { id } = newest()) =>
  changeTimesheet(work(), work().needUser(userId), id, { entries: toEntries(entries), ...more })

/** At work since 8; this device has seen the timesheet as the server has it. */
async function checkIn() {
  // The first fetch brings the allocation to check in to. The second brings back the timesheet as
  // the server has it, so that a later correction can be told from what this device already knew.
  const app = await worker.open()
  await app.fetchDay()
  const activity = (await app.activities()).find(({ name }) => name === 'Formwork')!
  const allocationId = app.day().trackingAllocations![0]!.id
  await app.checkInTrackingAllocation({ allocationId, activity })
  await app.fetchDay()
  return { app, activity, allocationId }
}
/**
 * The id by which the app's cache knows the timesheet. The server's records go by another one,
 * which newest() gives; followToNewDay in the last test takes both.
 */
const timesheetId = (app: App) => app.day().timesheets![0]!.id
/**
 * The device's side in the notation of hours(). The clock time is cut out of the text, so
 * "2024-05-01T08:00:00" gives 08:00 without a conversion between zones.
 */
const shown = (app: App) =>
  app
    .day()
    .timesheets![0]!.activities!.map(({ activity, startAt, endAt }) =>
      [activity!.name, startAt!.slice(11, 16), ...(endAt === startAt ? [] : [endAt!.slice(11, 16)])].join(
        ' ',
      ),
    )
    .join(', ')

describe('a check-out on a screen that is behind', () => {
  it.each([
    ['keeps a break taken by another device', mia, 'Formwork 08:00 10:00, Break 10:00 10:30, Formwork 10:30'],
    ['ends a break that still runs there', mia, 'Formwork 08:00 10:00, Break 10:00'],
    ['keeps what the office has corrected', sam, 'Formwork 08:15'],
  ])('%s', async (_what, userId, entries) => {
    // Checked in at 08:00, changed elsewhere at 11:00, checked out at 16:00, with no fetch by the
    // test in between. The last entry of each case is still open: the check-out has to end that
    // one at 16:00 and leave the rest, so "Formwork 08:15" becomes "Formwork 08:15 16:00".
    const { app, allocationId } = await checkIn()
    worker.pass(3)
    elsewhere(userId, entries, { comments: 'Seen' })
    worker.pass(5)
    await app.checkOutTrackingAllocation({ allocationId, timesheetId: timesheetId(app) })
    expect([hours(), newest().comments]).toEqual([`${entries} 16:00`, 'Seen'])
    await soon(() => expect(shown(app)).toBe(hours()))
  })
})

it.each([
  ['corrected', 'Formwork 08:00 12:15, Break 12:15 12:45, Formwork 12:45'],
  ['deleted', 'Formwork 08:00'],
])('a tapped break that the office has %s stays so', async (_what, entries) => {
  // The worker taps a break at 12:00 and goes on at 12:30. The office then moves that break by a
  // quarter of an hour or removes it. If the device put its own taps in again at the check-out at
  // 16:00, the break from 12:00 to 12:30 would be back.
  const { app, activity, allocationId } = await checkIn()
  const id = timesheetId(app)
  worker.pass(4)
  await app.trackBreak(id)
  worker.pass(0.5)
  await app.trackLabour(id, activity)
  elsewhere(sam, entries)
  await app.fetchDay()
  expect(shown(app)).toBe(entries)
  worker.pass(3.5)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId: id })
  expect(hours()).toBe(`${entries} 16:00`)
})

it('a shift that was begun by two devices without a connection has one timesheet', async () => {
  const app = await worker.open()
  await app.fetchDay()
  const [activity, other] = await app.activities()
  const [allocation] = app.day().trackingAllocations!
  // Counted before either device begins. The other device's timesheet adds one; a second one would
  // mean that the create from offline had not joined it.
  const before = worker.arrived().length
  app.goOffline()
  await app.checkInTrackingAllocation({ allocationId: allocation!.id, activity: activity! })
  worker.pass(2)

  // The server's record needs the database id of the allocation, while the check-in above takes
  // its global id. Both have to mean the same shift, or there would be nothing to join.
  addTimesheet(work(), work().needUser(mia), {
    userId: mia,
    date: work().today(),
    allocationId: allocation!.trackingAllocationId,
    entries: toEntries(`${other!.name} 10:00`),
  })
  worker.pass(2)
  await app.trackBreak(timesheetId(app))
  app.goOnline()
  await app.settled()
  expect(worker.arrived()).toHaveLength(before + 1)
  // This device has 08:00 and the break at 12:00, the other one 10:00. Put together by time, each
  // start ends the entry before it: 08:00 to 10:00, 10:00 to 12:00, and a break that still runs.
  expect(hours()).toBe(`${activity!.name} 08:00 10:00, ${other!.name} 10:00 12:00, Break 12:00`)
  await app.fetchDay()
  expect(shown(app)).toBe(hours())
})

describe('work on two shifts', () => {
  // Runs after the outer beforeEach. The shifts that begin today are stretched to 07:00 until
  // 18:00, so the times used below, from 08:00 to 14:00, lie within them.
  beforeEach(() => {
    const [startAt, endAt] = ['07:00', '18:00'].map(today)
    for (const shift of work().shifts.all())
      if (shift.startAt.startsWith(work().today())) work().shifts.change(shift.id, { startAt, endAt })
  })

  async function checkInToBoth() {
    const { app, activity } = await checkIn()
    const first = newest()
    worker.pass(1)
    // The same index now means the second shift, since the one begun in checkIn no longer heads
    // the list after the fetch there. The first timesheet has to be kept before this, because
    // newest() moves on to the second.
    await app.checkInTrackingAllocation({ allocationId: app.day().trackingAllocations![0]!.id, activity })
    return { app, first, second: newest() }
  }
  /** Whatever is sent, the app looks after the whole day afterwards. */
  async function comment(app: App, { allocationId }: ReturnType<typeof newest>) {
    await app.fetchDay()
    // The two timesheets of the day are told apart by the database id of their allocation, which
    // the server's record and the app's both carry.
    const { id } = app
      .day()
      .timesheets!.find(({ trackingAllocation: is }) => is?.trackingAllocationId === allocationId)!
    app.setTimesheetComments(id, 'Gate 4')
    await app.updateDailyLogTimesheet(id)
  }

  it('ends the first also where the office has corrected it', async () => {
    const { app, activity } = await checkIn()
    const first = newest()
    // Fetched before the second check-in at 09:00, so the app ends a timesheet it knows to be
    // corrected. The result has the office's start and the beginning of the second shift as its
    // end.
    elsewhere(sam, 'Formwork 08:15')
    await app.fetchDay()
    worker.pass(1)
    await app.checkInTrackingAllocation({ allocationId: app.day().trackingAllocations![0]!.id, activity })
    await soon(() => expect(hours(work().timesheets.need(first.id))).toBe('Formwork 08:15 09:00'))
  })

  it('leaves hours that were entered by hand', async () => {
    const { app, first, second } = await checkInToBoth()
    await app.settled()
    expect(hours(work().timesheets.need(first.id))).toBe('Formwork 08:00 09:00')
    // It is 14:00 now. The first timesheet was ended at 09:00 by itself, and is then set by hand
    // to last until 12:00, although the second has run since 09:00. The comment on the second
    // makes the app look at the day, which must not cut the first back to 09:00.
    worker.pass(5)
    elsewhere(mia, 'Formwork 08:00 12:00', {}, first)
    await comment(app, second)
    // Nothing is supposed to change, so there is no result to wait for. The shortened look comes
    // after 50 ms, and 500 leave it time to do harm if it would.
    await new Promise((resolve) => setTimeout(resolve, 500))
    await app.settled()
    expect(hours(work().timesheets.need(first.id))).toBe('Formwork 08:00 12:00')
  })

  it('ends the first when the second was begun on a device that did not know of it', async () => {
    const { app } = await checkIn()
    const first = newest()
    const { trackingAllocationId: allocationId } = app.day().trackingAllocations![0]!
    worker.pass(1)
    const user = work().needUser(mia)
    // Stands for the other device: the shift is checked in to at the server, and the timesheet for
    // it is added separately. The app is told of neither before the break is tapped.
    checkInElsewhere(work(), user, allocationId, { at: today('09:00'), timeZone: '', coordinates: null })
    addTimesheet(work(), user, {
      userId: mia,
      date: work().today(),
      allocationId,
      entries: toEntries('Formwork 09:00'),
    })
    const second = newest()
    worker.pass(1)
    await app.trackBreak(timesheetId(app))
    // The second shift's start at 09:00 ends the work on the first. The break tapped at 10:00
    // belongs to the first and in turn ends the work on the second, so no two entries overlap.
    await soon(() =>
      expect([first, second].map(({ id }) => hours(work().timesheets.need(id)))).toEqual([
        'Formwork 08:00 09:00, Break 10:00',
        'Formwork 09:00 10:00',
      ]),
    )
  })
})

it('what another device has replaced in the same moment is sent again', async () => {
  const { app } = await checkIn()
  worker.pass(2)
  await app.trackBreak(timesheetId(app))
  expect(hours()).toBe('Formwork 08:00 10:00, Break 10:00')
  // The other device writes without having seen the break, so the break is gone from the server.
  // The app notices at its next look and puts it in again: Steel fixing, open since 09:30, then
  // ends at 10:00 where the break begins.
  elsewhere(mia, 'Formwork 08:00 09:30, Steel fixing 09:30')
  const joined = 'Formwork 08:00 09:30, Steel fixing 09:30 10:00, Break 10:00'
  await soon(() => expect(hours()).toBe(joined))
  await soon(() => expect(shown(app)).toBe(joined))
})

it('what a supervisor has replaced in the same moment is sent again, with theirs', async () => {
  const { app } = await checkIn()
  worker.pass(2)
  await app.trackBreak(timesheetId(app))
  // The supervisor's entries lack the break as well, but they also bring a note. Sending the break
  // again must not put the device's empty comments over it.
  elsewhere(sam, 'Formwork 08:00', { comments: 'Crane is late' })
  const joined = 'Formwork 08:00 10:00, Break 10:00'
  await soon(() => expect([hours(), newest().comments]).toEqual([joined, 'Crane is late']))
  await soon(() => expect(shown(app)).toBe(joined))
})

it('what is being typed is not sent by itself, and holds up nothing', async () => {
  const { app } = await checkIn()
  worker.pass(2)
  const id = timesheetId(app)
  await app.trackBreak(id)
  // From here on the typed text goes to the record that editIdOf names, apart from the one that is
  // sent. The break can therefore be sent again while the unfinished note stays behind, and
  // comments at the server are still empty.
  app.beginEditing(id)
  app.setTimesheetComments(app.editIdOf(id), 'Half a wo')
  elsewhere(mia, 'Formwork 08:00 09:30, Steel fixing 09:30')
  const joined = 'Formwork 08:00 09:30, Steel fixing 09:30 10:00, Break 10:00'
  await soon(() => expect(hours()).toBe(joined))
  expect(newest().comments).toBe('')
})

// The entries are given as a function because toEntries looks up activities at the platform, which
// should happen while the test runs and not while the cases are collected.
it.each([
  ['hours', { entries: () => toEntries('Formwork 08:00 15:00') }],
  ['notes', { entries: () => toEntries('Formwork 08:00 16:00'), comments: 'Wall to be torn down' }],
])(
  'a signature that waited on the device comes under no %s that its writer has not seen',
  async (_what, { entries, ...more }) => {
    const { app, allocationId } = await checkIn()
    const id = timesheetId(app)
    worker.pass(8)
    await app.checkOutTrackingAllocation({ allocationId, timesheetId: id })
    await app.fetchDay()
    const signatures = { signature: 'data:image/png;base64,AAAA', signatureName: 'Mia Torres' }
    app.goOffline()
    // Without a connection, success means that the change was taken into the queue. The signature
    // has not arrived yet, and the office changes the timesheet before it can.
    expect(await app.updateDailyLogTimesheet(id, signatures)).toMatchObject({ success: true })
    changeTimesheet(work(), work().needUser(sam), newest().id, { entries: entries(), ...more })
    app.goOnline()
    await app.settled()
    expect(newest()).toMatchObject({ completedAt: null, modifiedBy: sam, ...more })
    const { MessageService } = await import('#/util/MessageService')
    expect(MessageService.takeUnobservedMessages()).toMatchObject([
      { text: expect.stringContaining('It stays as they have left it, and has not been signed') },
    ])
    await soon(() => expect(shown(app)).toBe(hours()))
    // By now the device shows what the office has left, so the same signature is given for
    // something the worker has seen, and it goes through.
    expect(await app.updateDailyLogTimesheet(id, signatures)).toMatchObject({ success: true })
    expect(newest().signatureName).toBe('Mia Torres')
  },
)

it('a signature that has arrived without an answer is not asked for again, whatever the office corrects then', async () => {
  const { app, allocationId } = await checkIn()
  const id = timesheetId(app)
  worker.pass(8)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId: id })
  await app.fetchDay()
  // The server keeps the signature and only the answer gets lost, so the app can't know whether it
  // arrived and tries again. The office's correction comes in between. In the test before, such a
  // correction stops a signature; here it must be recognised as one that is there already, without
  // a message to the worker.
  worker.platform.fail({ operation: 'updateDailyLogTimesheet', noAnswer: 'lost', times: 1 })
  const signatures = { signature: 'data:image/png;base64,AAAA', signatureName: 'Mia Torres' }
  expect(await app.updateDailyLogTimesheet(id, signatures)).toMatchObject({ success: true })
  elsewhere(sam, 'Formwork 08:00 15:00')
  await app.settled()
  expect(newest()).toMatchObject({ signatureName: 'Mia Torres', modifiedBy: sam })
  const { MessageService } = await import('#/util/MessageService')
  expect(MessageService.takeUnobservedMessages()).toEqual([])
  await soon(() => expect(shown(app)).toBe(hours()))
  expect(app.readTimesheet(id)!.signatureName).toBe('Mia Torres')
})

it('hours that the office has corrected count so in those of the day', async () => {
  const { app, allocationId } = await checkIn()
  worker.pass(8)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId: timesheetId(app) })
  // Set directly at the server, so that the hours count as submitted without the worker signing on
  // the device.
  work().timesheets.change(newest().id, { completedAt: work().stamp() })
  const date = work().today()
  const ofDay = { query: app.documents.getDailyWorkerHours, variables: { startAt: date } }
  // Puts the hours of the day into the cache while they are still 08:00 to 16:00. The readQuery
  // below asks the cache alone, so it would still find 8 if the correction to 14:00 had not
  // reached it; 6 is right.
  await app.graphClient.query({ ...ofDay, fetchPolicy: 'network-only' })
  elsewhere(sam, 'Formwork 08:00 14:00')
  const { refetchDay } = await import('./checkOtherDevices')
  await refetchDay(date)
  const days = app.graphClient.cache.readQuery(ofDay)!.dailyWorkerHours!
  expect(days.find((day) => day.date === date)!.submittedHours).toBe(6)
})

it('hours that the office has corrected as well are the worker’s to decide', async () => {
  const { app, allocationId } = await checkIn()
  worker.pass(8)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId: timesheetId(app) })
  await app.fetchDay()
  const id = timesheetId(app)
  const { activities } = app.readTimesheetOrThrow(id)
  app.goOffline()
  // The worker moves the end from 16:00 to 17:30 while the office makes it 16:15. Both have
  // changed the same hours, so neither can be put in without losing the other.
  const endAt = `${work().today()}T17:30:00`
  app.setTimesheetActivities(id, activities!, { ...activities![0]!, endAt })
  await app.updateDailyLogTimesheet(id)
  elsewhere(sam, 'Formwork 08:00 16:15', { comments: 'Seen' })
  app.goOnline()
  await app.settled()
  expect(hours()).toBe('Formwork 08:00 16:15')
  // The change is kept as failed, and its message names the office's hours, so the worker knows
  // what they would replace.
  expect(app.failed()[0]!.getSnapshot().context.errorMessages).toEqual([
    expect.stringContaining('8:00 AM - 4:15 PM'),
  ])
  // A connection that comes and goes decides nothing.
  app.goOffline()
  app.goOnline()
  await app.settled()
  expect([hours(), app.failed()]).toEqual(['Formwork 08:00 16:15', [expect.anything()]])
  // Sent by the worker after the message, this counts as their decision: 17:30 replaces 16:15. The
  // office's note was not in dispute and stays.
  await app.updateDailyLogTimesheet(id)
  await vi.waitFor(() => expect(app.changes()).toEqual([]))
  expect([hours(), newest().comments]).toEqual(['Formwork 08:00 17:30', 'Seen'])
})

/** The day is at the server, a comment on it still on the device. */
async function commentOffline() {
  const { app, allocationId } = await checkIn()
  const id = timesheetId(app)
  worker.pass(8)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId: id })
  await app.fetchDay()
  app.goOffline()
  app.setTimesheetComments(id, 'Rain')
  await app.updateDailyLogTimesheet(id)
  return { app, id }
}

it('a server that stumbles over the look before a change takes back nothing of the office', async () => {
  const { app } = await commentOffline()
  elsewhere(sam, 'Formwork 08:00 13:00')
  // An answer with status 200 whose failure stands in the body alone, so the status doesn't give
  // it away. Empty data must not be taken for "nothing has changed": the comment would then go out
  // with the device's end at 16:00 and undo the office's 13:00. The next look succeeds.
  const stumble = { status: 200, body: { data: null, errors: [{ message: 'Internal server error' }] } }
  worker.platform.fail({ operation: 'getSavedTimesheets', ...stumble, times: 1 })
  app.goOnline()
  await soon(() => expect(newest().comments).toBe('Rain'))
  expect(hours()).toBe('Formwork 08:00 13:00')
})

it('what the client has signed meanwhile is taken back by no connection that comes and goes', async () => {
  const { app, id } = await commentOffline()
  // Sending an edit clears the client's signature, so the waiting comment would remove one that
  // the worker does not know of. It has to wait until the worker sends it again themselves.
  work().timesheets.change(newest().id, { clientSignature: 'ink.png', clientSignatureName: 'Ana Reyes' })
  // Twice, because the first reconnection learns of the signature, and the second must not take
  // that knowledge for the worker's consent.
  for (let times = 0; times < 2; times++) {
    app.goOffline()
    app.goOnline()
    await app.settled()
    expect(newest()).toMatchObject({ clientSignatureName: 'Ana Reyes', comments: '' })
  }
  await app.updateDailyLogTimesheet(id)
  await app.settled()
  expect(newest().comments).toBe('Rain')
})

describe('a shift whose timesheet the office has written meanwhile', () => {
  // Adds a timesheet in the office's name but for the worker, on the shift that the app is about
  // to use. It takes the database id of the allocation, whereas elsewhere() changes a timesheet
  // that exists.
  const write = (allocationId: number, entries: string) =>
    addTimesheet(work(), work().needUser(sam), {
      userId: mia,
      date: work().today(),
      allocationId,
      entries: toEntries(entries),
    })
  async function open() {
    const app = await worker.open()
    await app.fetchDay()
    const activity = (await app.activities()).find(({ name }) => name === 'Formwork')!
    const { id: allocationId, trackingAllocationId } = app.day().trackingAllocations![0]!
    return {
      app,
      activity,
      allocationId,
      write: (entries = 'Formwork 07:00 15:00') => write(trackingAllocationId, entries),
    }
  }

  // The device tracks 08:00 to 16:00. Those hours win where both overlap, and the office's remain
  // around them: 07:00 to 08:00 in both cases, and 16:00 to 17:00 where its entry lasted until
  // 17:00.
  it.each([
    ['15:00', 'Formwork 07:00 08:00, Formwork 08:00 16:00'],
    ['17:00', 'Formwork 07:00 08:00, Formwork 08:00 16:00, Formwork 16:00 17:00'],
  ])('has the hours that were tracked offline, and its own until %s', async (end, joined) => {
    const { app, activity, allocationId, write } = await open()
    app.goOffline()
    await app.checkInTrackingAllocation({ allocationId, activity })
    worker.pass(8)
    await app.checkOutTrackingAllocation({ allocationId, timesheetId: timesheetId(app) })
    write(`Formwork 07:00 ${end}`)
    app.goOnline()
    await app.settled()
    expect(app.failed()).toEqual([])
    expect(hours()).toBe(joined)
  })

  it('has them also when they got lost on their way before', async () => {
    vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', 'no')
    const { app, activity, allocationId, write } = await open()
    app.goOffline()
    await app.checkInTrackingAllocation({ allocationId, activity })
    worker.pass(8)
    await app.checkOutTrackingAllocation({ allocationId, timesheetId: timesheetId(app) })
    // Here the first try never gets to be saved, which the app can't tell from a lost answer. The
    // office's 08:00 to 09:00 then lies within the hours that were sent, and could be mistaken for
    // what that try has left. It was created by somebody else, so the worker's hours still have to
    // go in.
    worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'unsent', times: 1 })
    app.goOnline()
    // The office may write only after the first try has gone out, or the app would meet its
    // timesheet on that try already.
    await soon(() => expect(worker.platform.arrived('saveDailyLogTimesheet')).toHaveLength(1))
    write('Formwork 08:00 09:00')
    app.goOffline()
    app.goOnline()
    await app.settled()
    vi.unstubAllEnvs()
    expect([app.failed(), hours()]).toEqual([[], 'Formwork 08:00 16:00'])
  })

  it('keeps what the office has corrected in hours whose first try had no answer', async () => {
    const { app, allocationId } = await open()
    // The opposite case: the first try did make the timesheet, and the office then shortened it to
    // 13:00. The second try has to know it as its own and may not send the former hours over the
    // correction.
    worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'lost', times: 1 })
    await app.saveDailyLogTimesheet(app.createAllocationTimesheet(allocationId), allocationId)
    elsewhere(sam, 'Formwork 08:00 13:00')
    app.goOffline()
    app.goOnline()
    await app.settled()
    expect([app.failed(), hours()]).toEqual([[], 'Formwork 08:00 13:00'])
  })

  it('can’t be begun, and the worker is told', async () => {
    const { app, activity, allocationId, write } = await open()
    write()
    // The app has not fetched since the office wrote, so the refusal is how the worker learns of
    // it. Unlike hours already tracked offline, a check-in that is just being made is turned down
    // and not joined.
    expect(await app.checkInTrackingAllocation({ allocationId, activity })).toMatchObject({
      success: false,
      error: expect.stringContaining('already written'),
    })
    expect(hours()).toBe('Formwork 07:00 15:00')
    await soon(() => expect(shown(app)).toBe(hours()))
  })

  /** The worker enters their hours by hand, and the office is quicker. */
  async function enterHours() {
    const opened = await open()
    const { app, allocationId, write } = opened
    const { addAllocationTimesheet } = await import('../creation/addTimesheet')
    const { RouteStore } = await import('#/state/navigation/RouteStore')
    addAllocationTimesheet(allocationId)
    // Adding a timesheet opens it in the editor, and the last part of the route is its id on the
    // device.
    const id = RouteStore.currentPath!.split('/').at(-1)!
    const { activities } = app.readTimesheetOrThrow(id)
    const times = { startAt: `${work().today()}T08:00:00`, endAt: `${work().today()}T14:00:00` }
    app.setTimesheetActivities(id, activities!, { ...activities![0]!, ...times })
    app.setTimesheetComments(id, 'Rain')
    // The office's timesheet is written first and then changed once more to give it a location, a
    // field the worker leaves alone. That shows later whether the office's other details survive.
    write('Formwork 06:00 15:00')
    elsewhere(sam, 'Formwork 06:00 15:00', { location: 'Gate 7' })
    return { ...opened, id }
  }
  // The test doesn't choose the activity of the new timesheet, so a name without digits is enough;
  // the times have to be exact.
  const ownHours = expect.stringMatching(/^\D+ 08:00 14:00$/)
  const told = { success: false, error: expect.stringContaining('6:00 AM - 3:00 PM') }

  it('has other hours of the worker’s only once they know of the office’s', async () => {
    const { app, allocationId, id } = await enterHours()
    const save = () =>
      app.sendEdited(id, {
        refresh: () => app.refreshTimesheet(id),
        send: () => app.saveDailyLogTimesheet(id, allocationId),
      })
    // The same save twice. The first is refused and names the office's 6:00 AM to 3:00 PM; after
    // that the worker knows, and the second puts their 08:00 to 14:00 in its place. The location
    // stays, and the day still has one timesheet.
    expect(await save()).toMatchObject(told)
    expect(hours()).toBe('Formwork 06:00 15:00')
    expect(await save()).toMatchObject({ success: true })
    expect([hours(), newest()]).toMatchObject([ownHours, { comments: 'Rain', location: 'Gate 7' }])
    await app.fetchDay()
    expect(app.day().timesheets).toHaveLength(1)
  })

  it('stays the office’s where the worker has begun one, but entered nothing', async () => {
    const { app, allocationId, write } = await open()
    const { addAllocationTimesheet } = await import('../creation/addTimesheet')
    addAllocationTimesheet(allocationId)
    write()
    await app.fetchDay()
    app.beginEditing(timesheetId(app), true)
    // The id leads to itself: no separate copy with the worker's entries was laid over the
    // office's timesheet. In the next test, where hours were entered, it leads to another record.
    expect(app.editIdOf(timesheetId(app))).toBe(timesheetId(app))
  })

  it('shows in its editor what the worker has begun and left', async () => {
    const { app, id } = await enterHours()
    await app.fetchDay()
    const office = timesheetId(app)
    app.beginEditing(office, true)
    // What the worker had begun has moved into the editor of the office's timesheet, and the
    // record under its former id is gone. The day itself still shows the office's hours until the
    // worker saves.
    expect([app.isChanged(office), app.readTimesheet(id)]).toEqual([true, null])
    expect(app.readTimesheetOrThrow(app.editIdOf(office))).toMatchObject({
      comments: 'Rain',
      createdBy: { userId: mia },
      modifiedBy: null,
      startAt: expect.stringContaining('T08:00'),
      endAt: expect.stringContaining('T14:00'),
    })
    expect(shown(app)).toBe('Formwork 06:00 15:00')
    const { MessageService } = await import('#/util/MessageService')
    expect(MessageService.takeUnobservedMessages()).toMatchObject([{ text: told.error }])
    // A change of the location alone doesn't bring the question up again: the worker was told of
    // these hours when the editor opened, so the first save goes through and takes Gate 8 along.
    elsewhere(sam, 'Formwork 06:00 15:00', { location: 'Gate 8' })
    const saved = app.sendEdited(office, {
      refresh: () => app.refreshTimesheet(office),
      send: () => app.updateDailyLogTimesheet(office),
    })
    expect(await saved).toMatchObject({ success: true })
    expect([hours(), newest()]).toMatchObject([ownHours, { comments: 'Rain', location: 'Gate 8' }])
  })
})

it.each(['in its editor', 'without a connection'])(
  'a timesheet that its worker changes %s keeps what the office has corrected, and the day to which it was moved',
  async (where) => {
    const { app, allocationId } = await checkIn()
    const id = timesheetId(app)
    worker.pass(8)
    await app.checkOutTrackingAllocation({ allocationId, timesheetId: id })
    await app.fetchDay()
    const change = (edit: string) => app.setTimesheetComments(edit, 'Rain')
    const send = () => app.updateDailyLogTimesheet(id)
    const yesterday = DateTime.now().minus({ days: 1 }).toISODate()
    // The office changes the hours and the day after the worker has written the note, and before
    // it is sent. The three changes touch different things, so all have to survive.
    const correct = () => {
      elsewhere(sam, 'Formwork 08:00 15:00')
      work().timesheets.change(newest().id, { date: yesterday })
    }
    // In the editor the note goes to the copy under editIdOf, and sendEdited can refresh the
    // timesheet before sending. Without a connection it goes to the record itself, and the queue
    // has to meet the correction when it sends.
    if (where === 'in its editor') {
      app.beginEditing(id)
      change(app.editIdOf(id))
      correct()
      const saved = app.sendEdited(id, { refresh: () => app.refreshTimesheet(id), send })
      expect(await saved).toMatchObject({ success: true })
    } else {
      app.goOffline()
      change(id)
      await send()
      correct()
      app.goOnline()
      await app.settled()
    }
    expect([hours(), newest().comments]).toEqual(['Formwork 08:00 15:00', 'Rain'])
    expect(app.readTimesheetOrThrow(id).date).toBe(yesterday)
    expect(app.day().timesheets).toEqual([])
  },
)

it('hours that were changed without a connection go to the day to which the office has moved them', async () => {
  const { app, allocationId } = await checkIn()
  const id = timesheetId(app)
  worker.pass(8)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId: id })
  await app.fetchDay()
  const [date, yesterday] = [0, 1].map((days) => DateTime.now().minus({ days }).toISODate()) as [
    string,
    string,
  ]
  // The day is read from the record on each call. The first edit is therefore written for today,
  // and the second, after the move, for yesterday; a fixed date would put the end on the wrong
  // day.
  const changeEnd = (time: string) => {
    const { activities, date: day } = app.readTimesheetOrThrow(id)
    app.setTimesheetActivities(id, activities!, { ...activities![0]!, endAt: `${day}T${time}:00` })
    return app.updateDailyLogTimesheet(id)
  }
  app.goOffline()
  await changeEnd('15:30')
  // Moves the times of the entries along with the date, by replacing today's date throughout their
  // text.
  const entries = JSON.parse(JSON.stringify(newest().entries).replaceAll(date, yesterday))
  work().timesheets.change(newest().id, { date: yesterday, entries, modifiedBy: sam })
  // The queued 15:30 is refused once with status 400, so it is left for the worker to correct. The
  // edit to 15:15 then has to replace it, and nothing may remain in the queue.
  worker.platform.fail({ operation: 'updateDailyLogTimesheet', status: 400, times: 1 })
  app.goOnline()
  await app.settled()
  // Refused, it stands on its new day, where the worker corrects it.
  await changeEnd('15:15')
  await vi.waitFor(() => expect(app.changes()).toEqual([]))
  const at = (time: string) => expect.stringContaining(`${yesterday}T${time}`)
  expect(newest().entries).toMatchObject([{ startAt: at('08:00'), endAt: at('15:15') }])
})

it('whoever has searched the former day finds a timesheet that has moved on the device meanwhile', async () => {
  const { app } = await checkIn()
  const record = `Timesheet:${timesheetId(app)}`
  const [today, yesterday] = [0, 1].map((days) => DateTime.now().minus({ days }).toISODate())
  work().timesheets.change(newest().id, { date: yesterday! })
  const { followToNewDay } = await import('./fetchSaved')
  expect(await followToNewDay(record, newest().id, today)).toBe(yesterday)
  // The first call has already moved the record on the device, so its date no longer differs from
  // the server's. A second caller that still asks for today must be told of yesterday all the
  // same.
  expect(await followToNewDay(record, newest().id, today)).toBe(yesterday)
})
