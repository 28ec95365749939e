// @vitest-environment node
import { DateTime } from 'luxon'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'
import type { Allocation, Timesheet } from '../../../local-platform/world'

const worker = playWorker()
const work = () => worker.platform.world.of('ridgeline')

// Undoes both halves of openWithoutWriteKeys, so that the next test starts with a server that
// takes write keys.
afterEach(() => {
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

/**
 * Both sides have to be told: the variable is for the app, the flag for the platform that plays
 * the server.
 */
async function openWithoutWriteKeys() {
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', 'no')
  worker.platform.takesWriteKeys = false
  return worker.open()
}

type App = Awaited<ReturnType<typeof worker.open>>

/** What has got no answer goes out again. */
async function goOn(app: App) {
  // Going offline and online again sets off the next try without waiting for a timer. The tests
  // arm their failures for a limited number of tries, so this one gets through.
  app.goOffline()
  app.goOnline()
  await app.settled()
}

/**
 * Looks up site and role once and gives a function that makes and saves one timesheet. Timesheets
 * made for the same date differ in nothing but their comments, so the tests can tell them apart
 * while the app gets no help from the hours. The promise of the save is handed on, so that a test
 * can step in before it is settled.
 */
async function makeTimesheet(app: App) {
  const [site, role] = [await app.site(), await app.role()]
  return (comments: string, date = '2020-01-01') => {
    const id = app.createLooseTimesheet(date)
    app.setTimesheetSite(id, site)
    app.setTimesheetWorkerRole(id, role)
    app.setTimesheetComments(id, comments)
    return app.saveDailyLogTimesheet(id)
  }
}

// With "lost" the server has stored the timesheet and only the answer is missing; with "unsent"
// nothing has reached it. The app can't tell these apart, yet must send again in the second case
// only. Two failures are armed, one for the first try of each timesheet: sending both again
// blindly would leave four after "lost".
it.each(['lost', 'unsent'] as const)(
  'has timesheets once whose first try was %s, at servers that know no write keys',
  async (noAnswer) => {
    const app = await openWithoutWriteKeys()
    const make = await makeTimesheet(app)
    const before = worker.arrived().length
    worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer, times: 2 })
    await Promise.all([make('Morning'), make('Evening')])
    await goOn(app)
    const arrived = worker.arrived().slice(before)
    // Sorted, because the two saves run at the same time and may arrive in either order.
    expect(arrived.map(({ comments }) => comments).sort()).toEqual(['Evening', 'Morning'])
  },
  20_000,
)

it('takes no timesheet for another one of the same hours, and knows one again whose hours the office has corrected', async () => {
  const app = await openWithoutWriteKeys()
  const make = await makeTimesheet(app)
  const before = worker.arrived().length
  // Notes and end hour of what has arrived since: characters 11 to 13 of an ISO time are its hour,
  // so an end at 15:00 reads "First 15".
  const ends = () =>
    worker
      .arrived()
      .slice(before)
      .map(({ comments, entries }) => `${comments} ${entries[0]!.endAt!.slice(11, 13)}`)
      .sort()
  worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'unsent', times: 1 })
  const first = make('First')
  // The single failure must be used up by the first timesheet before the second one is made, or it
  // could hit the wrong one.
  await vi.waitFor(() => expect(worker.platform.arrived('saveDailyLogTimesheet').length).toBeGreaterThan(0))
  await make('Second')
  await goOn(app)
  await first
  // When the first goes out again, the server already has one with the same day, site, role and
  // hours. Taking that for its own would lose the first.
  expect(ends()).toEqual(['First 15', 'Second 15'])

  // Clears the server of both, so that ends() tells of the next timesheet alone.
  for (const { id } of worker.arrived().slice(before)) work().timesheets.remove(id)
  worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'lost', times: 1 })
  const long = make('Long')
  await vi.waitFor(() => expect(ends()).toEqual(['Long 15']))
  const { id, entries } = worker.arrived().at(-1)!
  // The office shortens the stored timesheet from 15 to 13 while the device still waits for its
  // answer. The next try carries 15 and has to know it again all the same: "Long 13" alone means
  // that it was neither added twice nor set back to the old hours.
  const endAt = entries[0]!.endAt!.replace('T15', 'T13')
  work().timesheets.change(id, { entries: [{ ...entries[0]!, endAt }] })
  await goOn(app)
  await long
  expect(ends()).toEqual(['Long 13'])
}, 20_000)

/** Tells what has arrived since, with its days. */
function fromNowOn() {
  const before = worker.arrived().length
  return () =>
    worker
      .arrived()
      .slice(before)
      .map(({ date, comments }) => `${date} ${comments}`)
}

/**
 * Replaces the date throughout the text of the record, in the day and in each time of its entries
 * alike. It works only for timesheets of 2020-01-01, the default day of makeTimesheet; others come
 * back unchanged.
 */
const onNextDay = ({ date, entries }: Pick<Timesheet, 'date' | 'entries'>) =>
  JSON.parse(JSON.stringify({ date, entries }).replaceAll('2020-01-01', '2020-01-02')) as Pick<
    Timesheet,
    'date' | 'entries'
  >

// The end "T15" leaves the hours as they were, "T13" shortens them by two hours.
it.each([
  { what: 'moved to another day', end: 'T15' },
  { what: 'corrected on another day', end: 'T13' },
])(
  'knows a timesheet again that the office has $what, and no other one of that day',
  async ({ end }) => {
    const app = await openWithoutWriteKeys()
    const make = await makeTimesheet(app)
    const arrived = fromNowOn()
    worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'lost', times: 1 })
    const made = make('Mine')
    await vi.waitFor(() => expect(arrived()).toEqual(['2020-01-01 Mine']))
    const { id, ...more } = worker.arrived().at(-1)!
    const there = onNextDay(more)
    const [entry] = there.entries
    const entries = [{ ...entry!, endAt: entry!.endAt!.replace('T15', end) }]
    // Changed on the server only, so the device goes on looking for a timesheet of the first day
    // with its old hours.
    work().timesheets.change(id, { ...there, entries, modifiedBy: 12 })
    // By another device of the worker's.
    work().timesheets.add({ ...more, ...there, comments: 'Another' })
    // "Another" has kept the full hours on the new day. In the case with T13 it therefore
    // resembles the unanswered save more closely than the right timesheet does, so hours alone
    // must not decide.
    await goOn(app)
    await made
    expect(arrived()).toEqual(['2020-01-02 Mine', '2020-01-02 Another'])
    // Asks past the cache, to see that the device shows both once and keeps no copy of its own
    // beside them.
    const { data } = await app.graphClient.query({
      query: app.documents.getWorkerDayByDate,
      variables: { date: '2020-01-02' },
      fetchPolicy: 'network-only',
    })
    expect(data!.workerDay!.timesheets!.map(({ comments }) => comments)).toEqual(['Mine', 'Another'])
  },
  20_000,
)

// The timesheet of 8 January never arrives at first, while the one of 1 January does and is then
// touched by the office. On the next try the later one must not be matched with that changed
// timesheet, or its day would be lost. If the first was answered, the device knows whose it is; if
// not, two saves are open at once and either could claim it.
it.each([
  { isAnswered: true, isMoved: false, notes: ['First', 'Second'] },
  { isAnswered: false, isMoved: false, notes: ['First', 'Second'] },
  { isAnswered: false, isMoved: true, notes: ['First', 'Second'] },
  { isAnswered: false, isMoved: true, notes: ['', ''] },
])(
  'takes no corrected timesheet of another day for one that has not arrived, its answer known: $isAnswered, moved: $isMoved, notes: $notes',
  async ({ isAnswered, isMoved, notes: [one, other] }) => {
    const app = await openWithoutWriteKeys()
    const make = await makeTimesheet(app)
    const arrived = fromNowOn()
    worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'unsent', times: 1 })
    const second = make(other!, '2020-01-08')
    // The order matters: the failure armed above has to hit this save before the next one is armed
    // or the other timesheet is made.
    await vi.waitFor(() => expect(worker.platform.arrived('saveDailyLogTimesheet').length).toBeGreaterThan(0))
    if (!isAnswered) worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'lost', times: 1 })
    const first = make(one!)
    await vi.waitFor(() => expect(arrived()).toEqual([`2020-01-01 ${one}`]))
    if (isAnswered) await first
    const there = worker.arrived().at(-1)!
    // Spreading false adds nothing, so without a move only modifiedBy changes, and day and hours
    // stay the same.
    work().timesheets.change(there.id, { ...(isMoved && onNextDay(there)), modifiedBy: 12 })
    await goOn(app)
    await Promise.all([first, second])
    const expected = [`2020-01-0${isMoved ? 2 : 1} ${one}`, `2020-01-08 ${other}`]
    // Without notes the first may be there twice, but none is lost.
    expect(arrived()).toEqual(one ? expected : expect.arrayContaining(expected))
  },
  20_000,
)

it('shows what was changed in a timesheet that was made here, until the server has it', async () => {
  const app = await worker.open()
  const make = await makeTimesheet(app)
  await make('Mine')
  const query = app.documents.getWorkerDayByDate
  const shown = (date = '2020-01-01') =>
    app.graphClient.cache.readQuery({ query, variables: { date } })!.workerDay!.timesheets!
  const { id } = shown()[0]!
  // Editing works on a copy with an id of its own, which editIdOf gives; sendEdited is then called
  // with the id of the timesheet itself.
  app.beginEditing(id)
  app.setTimesheetComments(app.editIdOf(id), 'Mine, with rain')
  worker.platform.fail({ operation: 'updateDailyLogTimesheet', noAnswer: 'unsent', times: 1 })
  const saved = app.sendEdited(id, {
    refresh: () => app.refreshTimesheet(id),
    send: () => app.updateDailyLogTimesheet(id),
  })
  // The save counts as successful for the worker although the server has not got it yet: the
  // change waits on the device.
  expect(await saved).toMatchObject({ success: true })
  expect(shown().map(({ comments }) => comments)).toEqual(['Mine, with rain'])
  // Also on the day to which the office has moved it.
  const date = '2020-01-02'
  work().timesheets.change(worker.arrived().at(-1)!.id, { date, modifiedBy: 12 })
  // The server answers with the old notes, "Mine", under the new day. Writing that answer to the
  // cache must not cover the change that still waits.
  await app.graphClient.query({ query, variables: { date }, fetchPolicy: 'network-only' })
  expect(shown(date).map(({ comments }) => comments)).toEqual(['Mine, with rain'])
  await goOn(app)
  expect(worker.arrived().at(-1)!.comments).toBe('Mine, with rain')
}, 20_000)

// The order makes the case: the server has the timesheet, but its number is unknown here when the
// edit begins. The number comes only with the second try of the first save, while the edit is
// already waiting.
it('keeps the number that the server has given it while an edit was on its way that the server refuses', async () => {
  const app = await worker.open()
  const make = await makeTimesheet(app)
  worker.platform.fail({ operation: 'saveDailyLogTimesheet', noAnswer: 'lost', times: 1 })
  await make('Mine')
  const query = app.documents.getWorkerDayByDate
  const variables = { date: '2020-01-01' }
  const { id } = app.graphClient.cache.readQuery({ query, variables })!.workerDay!.timesheets![0]!
  const { id: timesheetId } = worker.arrived().at(-1)!
  work().timesheets.change(timesheetId, { isApproved: true })
  app.beginEditing(id)
  app.setTimesheetComments(app.editIdOf(id), 'Mine, with rain')
  const saved = app.sendEdited(id, {
    refresh: () => app.refreshTimesheet(id),
    send: () => app.updateDailyLogTimesheet(id),
  })
  // The unanswered save and the edit. Only the first is told to try again; the edit has to wait
  // for it, as it needs the number.
  await vi.waitFor(() => expect(app.changes()).toHaveLength(2))
  app.changes()[0]!.send({ type: 'RETRY' })
  expect(await saved).toMatchObject({ success: false, error: expect.stringContaining('approved') })
  // Taking back the refused edit restores the notes, but not the state without a number, which was
  // true when the edit began. Without its number the timesheet would look as if the server had
  // never had it.
  expect(app.readTimesheetOrThrow(id)).toMatchObject({ timesheetId, comments: 'Mine' })
}, 20_000)

/** Sam has written down a day of the worker's, at the same site. */
function writeDown(written: Timesheet, to: string) {
  const { id: _, ...timesheet } = written
  const { timesheets } = work()
  const entries = timesheet.entries.map((entry) => ({
    ...entry,
    endAt: entry.endAt!.replace(/T\d\d/, `T${to}`),
  }))
  return timesheets.add({ ...timesheet, entries, createdBy: 12, modifiedBy: null, comments: 'Sam' })
}

it('has hours once that a supervisor has written down as well', async () => {
  const app = await worker.open()
  const make = await makeTimesheet(app)
  await make('Sample')
  // The sample only shows what the server stores for such a timesheet. It is removed before the
  // real case begins, so that nothing but Sam's copy can be met.
  const sample = worker.arrived().at(-1)!
  const { timesheets } = work()
  const arrived = () =>
    worker
      .arrived()
      .filter(({ date }) => date === sample.date)
      .map(({ comments, entries }) => [comments, entries[0]!.endAt!.slice(11, 13)])
  const end = sample.entries[0]!.endAt!.slice(11, 13)
  timesheets.remove(sample.id)

  app.goOffline()
  await make('Mine')
  const { id } = writeDown(sample, end)
  app.goOnline()
  await app.settled()
  // One timesheet with both notes in it and no failed change: equal hours are joined without
  // asking. Comparing both in one go shows the failures, too, when the hours are wrong.
  expect([app.failed(), arrived()]).toEqual([[], [[expect.stringContaining('Mine'), end]]])

  // Of other hours the worker hears first.
  timesheets.remove(id)
  writeDown(sample, '13')
  // Sam's end at 13:00 differs from the 15:00 of the new timesheet, so the save is refused with
  // Sam's time in the message, and Sam's timesheet stays as it was.
  expect(await make('Longer')).toMatchObject({ success: false, error: expect.stringContaining('1:00 PM') })
  expect(arrived()).toEqual([['Sam', '13']])
}, 20_000)

// Joining is sent as an update of the supervisor's timesheet, so here that update is the one
// without an answer. After "lost" the notes are joined already and must not be added again; after
// "unsent" they still have to be.
it.each([
  { noAnswer: 'lost', takesWriteKeys: false },
  { noAnswer: 'unsent', takesWriteKeys: false },
  { noAnswer: 'lost', takesWriteKeys: true },
] as const)(
  'knows the hours of a supervisor again that were joined with the worker’s own, on the day to which they were moved: %o',
  async ({ noAnswer, takesWriteKeys }) => {
    const app = await (takesWriteKeys ? worker.open() : openWithoutWriteKeys())
    const make = await makeTimesheet(app)
    await make('Sample')
    const sample = worker.arrived().at(-1)!
    const { timesheets } = work()
    timesheets.remove(sample.id)
    const arrived = fromNowOn()
    const { id } = writeDown(sample, '15')
    worker.platform.fail({ operation: 'updateDailyLogTimesheet', noAnswer, times: 1 })
    const made = make('Mine')
    await vi.waitFor(() => expect(worker.platform.arrived('updateDailyLogTimesheet')).toHaveLength(1))
    // Reads the timesheet as it is by now, joined or not, and moves only its day and times, so the
    // notes remain as the update left them.
    timesheets.change(id, { ...onNextDay(timesheets.need(id)), modifiedBy: 12 })
    await goOn(app)
    await made
    expect([app.failed(), arrived()]).toEqual([[], ['2020-01-02 Sam\nMine']])
    const { startAt, endAt } = onNextDay(sample).entries[0]!
    // The hours must be those of the new day: a repeated update with the times of 1 January would
    // undo the move.
    expect(timesheets.need(id).entries).toMatchObject([{ startAt, endAt }])
  },
  20_000,
)

it('tells who has written the hours of their shift that a supervisor has written them down without it', async () => {
  // Leaves the worker a single place among today's shifts, so that the first allocation of the day
  // in the app is surely the one whose id is compared at the end.
  const [{ id }, ...others] = work().allocations.where(
    ({ userId, shiftId }) => userId === 11 && work().shifts.need(shiftId).startAt.startsWith(work().today()),
  ) as [Allocation, ...Allocation[]]
  others.forEach((other) => work().allocations.remove(other.id))
  const app = await worker.open()
  await app.fetchDay()
  const { id: allocationId } = app.day().trackingAllocations![0]!
  const before = worker.arrived().length
  const arrived = () =>
    worker
      .arrived()
      .slice(before)
      .map((one) => one.allocationId)
  // Saved once just to get the server's form of these hours. It is then removed and the day
  // fetched again, so that the device no longer counts it as there.
  await app.saveDailyLogTimesheet(app.createAllocationTimesheet(allocationId), allocationId)
  const { id: made, ...written } = worker.arrived().at(-1)!
  work().timesheets.remove(made)
  await app.fetchDay()

  const timesheet = app.createAllocationTimesheet(allocationId)
  app.goOffline()
  await app.saveDailyLogTimesheet(timesheet, allocationId)
  // The same hours, but with no allocation: the server has nothing that ties them to the shift.
  work().timesheets.add({ ...written, allocationId: null, createdBy: 12, modifiedBy: null })
  app.goOnline()
  await app.settled()
  // The worker's save has failed and only the supervisor's timesheet is there: hours without the
  // shift are not joined silently.
  expect([app.failed().length, arrived()]).toEqual([1, [null]])
  // Saving once more after the failure is the worker's answer, and now the timesheet of the shift
  // is added beside the other.
  await app.updateDailyLogTimesheet(timesheet)
  await app.settled()
  expect(arrived()).toEqual([null, id])
}, 30_000)

describe('hours that the worker has written by another device as well', () => {
  /** "Add Timesheet" is open here while the other device saves. */
  async function begin() {
    const app = await worker.open()
    const make = await makeTimesheet(app)
    await make('Sample')
    const { id: sample, ...written } = worker.arrived().at(-1)!
    work().timesheets.remove(sample)
    await app.fetchDay()
    const { addLooseTimesheet } = await import('../creation/addTimesheet')
    const { RouteStore } = await import('#/state/navigation/RouteStore')
    // The form's id is taken from the end of the route to which addLooseTimesheet leads.
    const open = async (comments: string) => {
      addLooseTimesheet(DateTime.fromISO(written.date))
      const id = RouteStore.currentPath!.split('/').at(-1)!
      app.setTimesheetSite(id, await app.site())
      app.setTimesheetWorkerRole(id, await app.role())
      app.setTimesheetComments(id, comments)
      return id
    }
    // Still the worker's own, since createdBy is not changed, but created at the moment of the
    // call. Whether a test calls this before or after open() decides if the worker could have seen
    // it.
    const elsewhere = (to = '15') => {
      const entries = written.entries.map((entry) => ({
        ...entry,
        endAt: entry.endAt!.replace(/T\d\d/, `T${to}`),
      }))
      work().timesheets.add({
        ...written,
        entries,
        comments: 'Elsewhere',
        createdAt: new Date().toISOString(),
      })
    }
    const arrived = () =>
      worker
        .arrived()
        .filter(({ date }) => date === written.date)
        .map(({ comments, entries }) => `${comments} ${entries[0]!.endAt!.slice(11, 13)}`)
    const readDay = () =>
      app.graphClient.query({
        query: app.documents.getWorkerDayByDate,
        variables: { date: written.date },
        fetchPolicy: 'network-only',
      })
    return { app, open, elsewhere, arrived, readDay }
  }

  // The form was opened before the other device saved. Reading the day afterwards puts that
  // timesheet in the cache, but must not count as the worker having known of it while writing.
  it.each([{ isRead: false }, { isRead: true }])(
    'are there once, also when this one has read the day meanwhile: $isRead',
    async ({ isRead }) => {
      const { app, open, elsewhere, arrived, readDay } = await begin()
      const id = await open('Here')
      elsewhere()
      if (isRead) await readDay()
      expect(await app.saveDailyLogTimesheet(id)).toMatchObject({ success: true })
      expect(arrived()).toEqual(['Elsewhere\nHere 15'])
    },
  )

  // The first save only tells of the other end, 13:00, and changes nothing. Saving the same form
  // again is the decision: the two are joined, and the end of this device, 15:00, replaces the
  // other.
  it('are the worker’s to decide when they differ', async () => {
    const { app, open, elsewhere, arrived } = await begin()
    const id = await open('Here')
    elsewhere('13')
    const told = { success: false, error: expect.stringContaining('1:00 PM') }
    expect(await app.saveDailyLogTimesheet(id)).toMatchObject(told)
    expect(arrived()).toEqual(['Elsewhere 13'])
    expect(await app.saveDailyLogTimesheet(id)).toMatchObject({ success: true })
    expect(arrived()).toEqual(['Elsewhere\nHere 15'])
  })

  // Here the other timesheet is read before the form is opened, so equal hours are meant as a
  // second timesheet and nothing is joined.
  it('are others when the worker has seen those before', async () => {
    const { app, open, elsewhere, arrived, readDay } = await begin()
    elsewhere()
    await readDay()
    expect(await app.saveDailyLogTimesheet(await open('Here'))).toMatchObject({ success: true })
    expect(arrived()).toEqual(['Elsewhere 15', 'Here 15'])
  })
})
