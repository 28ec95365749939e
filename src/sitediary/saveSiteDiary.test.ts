/*
 * Runs the real saving of a diary against the simulated platform of `playOlderWorker` and compares
 * what the supervisor is told with what the server has in the end. Each test opens the app through
 * `openDiary`, sets failures on the platform, saves, and then looks into the server's own records.
 * The platform is shared by the tests, so its settings are put back after each one. The order of
 * set-up matters throughout: a failure that is set for one request is used up by the first request
 * of that name.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { AddTimesheetInput, SupervisorSaveSiteDiaryInput } from '#/data/dashboard/documents'
import { playOlderWorker } from '#/testing/playOlderWorker'
import { encodeGlobalId } from '#/util/globalId'
import { changeTimesheet } from '../../local-platform/world/timesheets'
import type { DiaryAnswer } from './readSiteDiary'

const SAM = 12
const worker = playOlderWorker()

// The platform outlives a test, so a server without write keys would otherwise be left to the next
// one.
afterEach(() => {
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

/** The bridge's diary of today, and what the server has of it. */
async function openDiary({ takesWriteKeys }: { takesWriteKeys: boolean }) {
  // Reads and saves fail here on purpose, and their messages would only fill the test output.
  vi.spyOn(console, 'error').mockReturnValue()
  worker.platform.takesWriteKeys = takesWriteKeys
  // Set before the app is opened and the modules under test are imported, so that whatever reads
  // it while loading finds the right value.
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', takesWriteKeys ? 'yes' : 'no')
  const app = await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
  app.waitForAnswers()
  // Imported only once the app is open. A static import at the top would load the module before
  // there is any session or platform set up by this test.
  const { saveSiteDiary } = await import('./saveSiteDiary')
  const { readSiteDiary } = await import('./readSiteDiary')
  const order = worker.work.orders.find(({ name }) => name.startsWith('Bridge deck'))!
  const date = worker.work.today()
  const identifier = { orderId: encodeGlobalId('Order', order.id)!, date }
  // `network-only` passes over the cache but still writes the answer into it, so the activities
  // are known to the device before a test begins.
  await app.graphClient.query({ query: app.documents.getActivities, fetchPolicy: 'network-only' })
  const answer = await readSiteDiary(identifier)
  return {
    answer,
    identifier,
    // Looked up at each call, so an expectation sees what the server has at that moment and not
    // what it had at opening.
    diary: () => worker.work.diaries.find((one) => one.orderId === order.id && one.date === date)!,
    read: () => readSiteDiary(identifier),
    close: app.close,
    // Without a `draft` each save gets a random one and so stands for a new piece of work; the
    // same `draft` twice is one form sent again. With `newest` the save skips its own look at the
    // diary.
    save: (input: SupervisorSaveSiteDiaryInput, draft?: string, newest?: DiaryAnswer) =>
      saveSiteDiary(identifier, input, { draft, newest }),
  }
}

const servers = [{ takesWriteKeys: true }, { takesWriteKeys: false }]
/**
 * The server carries the operation out and only its answer goes missing. It happens once, so
 * whatever is asked next gets through.
 */
const lose = (operation: string) => worker.platform.fail({ operation, noAnswer: 'lost', times: 1 })

test.each(servers)('finds out at once what became of a lost answer: %o', async (server) => {
  const { save, diary } = await openDiary(server)
  // Each step holds what is saved, how to find it at the server, and what has to be there. The
  // note and the picture are counted, because a second write would show as 2 instead of 1.
  const steps: [SupervisorSaveSiteDiaryInput, () => unknown, unknown][] = [
    [{ manualWeather: 'WINDY' }, () => diary().manualWeather, 'WINDY'],
    [{ addNotes: [{ description: 'Pumps' }] }, () => diary().notes.length, 1],
    [{ quantity: { amount: 5, addImages: ['demo/a.png'] } }, () => diary().quantity?.images.length, 1],
  ]
  for (const [input, there, expected] of steps) {
    // Set anew in each round, since one loss is used up by one save.
    lose('saveSiteDiary')
    expect([await save(input), there()]).toEqual([{ success: true }, expected])
  }
  // A deletion has to be recognised by what is gone: the record's absence is the only sign that it
  // has arrived.
  lose('saveSiteDiary')
  const removeNotes = diary().notes.map(({ id }) => encodeGlobalId('SiteDiaryNote', id)!)
  expect([await save({ removeNotes }), diary().notes]).toEqual([{ success: true }, []])
})

test.each(servers)('signs a diary and mails it once: %o', async (server) => {
  const { identifier, save, diary } = await openDiary(server)
  const { submitSiteDiary } = await import('./signoff/submitSiteDiary')
  await save({ addNotes: [{ description: 'Done' }] })
  // Counted before the answer is lost. Sending the submission again without looking would mail
  // twice and give `before + 2`.
  const before = worker.platform.outbox.length
  lose('submitSiteDiary')
  const { contentOf } = await import('./diaryContent')
  const { readSiteDiary } = await import('./readSiteDiary')
  // Read after the note is saved, so that the content handed over as shown agrees with what the
  // server has when the diary is signed.
  const shown = contentOf(await readSiteDiary(identifier))
  const signOff = { signatures: { signature: 'data:1' }, weather: [], emails: ['voss@example.org'], shown }
  expect(await submitSiteDiary(identifier, signOff, 'form')).toMatchObject({ success: true })
  expect(worker.platform.outbox).toHaveLength(before + 1)
  // The time has to carry its zone: `17:30:00+00:00` and `17:30:00Z` fit the pattern, `17:30:00`
  // alone does not.
  expect(diary().submission).toMatchObject({ userId: SAM, at: expect.stringMatching(/:\d\d[+Z]/) })
})

/** The hours of two whole shifts, as the pages of the diary make them. */
async function shiftHours({ answer }: Awaited<ReturnType<typeof openDiary>>): Promise<AddTimesheetInput[]> {
  // Goes the same way as the pages: allocations that still need hours, a local timesheet from
  // each, then the input for the server. Allocations without a worker are left out first, and at
  // most two are kept.
  const { createLocalTimesheetFromAllocation } = await import('./localSiteDiaryTimesheet')
  const { allocationsToWrite } = await import('./untrackedWorkers')
  const { toSiteDiaryTimesheetInput } = await import('#/timesheets/sending/inputs')
  const trackingAllocations = answer.supervisorTrackingAllocations!.trackingAllocations!
  return allocationsToWrite({ trackingAllocations: trackingAllocations.filter((one) => one.worker) })
    .slice(0, 2)
    .map(({ id }) => createLocalTimesheetFromAllocation({ trackingAllocationId: id }))
    .map((timesheet) => toSiteDiaryTimesheetInput(timesheet, answer.supervisorSiteDiary))
}

test.each(servers)('writes the hours of a shift once, and none over somebody else’s: %o', async (server) => {
  const opened = await openDiary(server)
  const { save } = opened
  const hours = await shiftHours(opened)
  // One entry for each timesheet of today, gathered by worker. Hours that were written twice would
  // give a third entry, and a timesheet without its place shows as `false`.
  const written = () =>
    hours.flatMap(({ workerId }) =>
      worker.work.timesheets
        .where(({ userId, date }) => userId === workerId && date === worker.work.today())
        .map(({ comments, location }) => [comments, !!location]),
    )
  const say = (comments: string) => ({ addTimesheets: hours.map((one) => ({ ...one, comments })) })
  // `slice` would quietly accept fewer, and then neither "1 of your workers" nor the two entries
  // at the end would prove anything.
  expect(hours).toHaveLength(2)

  // The first try never gets there, and one of the crew is quicker than the second.
  worker.platform.fail({ operation: 'saveSiteDiary', status: 503, times: 2 })
  expect(await save(say('Sam'), 'form')).toMatchObject({ success: false })
  const { work } = worker
  const allocation = work.allocations.find(
    ({ id }) => encodeGlobalId('TrackingAllocation', id) === hours[0]!.allocationId,
  )!
  // The id is dropped so that the copy is added as a record of its own.
  const { id: _, ...any } = work.timesheets.all()[0]!
  // Created by the worker and not by the supervisor: that is what sets it apart from hours that an
  // earlier try has written.
  const own = { userId: allocation.userId!, createdBy: allocation.userId!, createdAt: work.stamp() }
  const { id } = work.timesheets.add({
    ...any,
    ...own,
    date: work.today(),
    orderId: opened.diary().orderId,
    allocationId: allocation.id,
    comments: 'Own',
  })
  // The draft is the same as in the failed try, yet the worker's own timesheet must not pass for
  // an arrival of it. One of the two is in the way, hence "1 of your workers".
  expect(await save(say('Sam'), 'form')).toMatchObject({
    success: false,
    error: `1 of your workers has already submitted their timesheet for this schedule: ${work.nameOf(own.userId)}`,
  })
  // With the worker's own timesheet gone, the same hours can be written after all.
  work.timesheets.remove(id)

  // Nobody can tell at once what has become of it, nor what others have done meanwhile.
  const newest = await opened.read()
  // The hours arrive, but both the answer and the reading that would find them fail. `newest` is
  // handed in because the look ahead of the save would otherwise use up the one failed reading.
  lose('saveSiteDiary')
  worker.platform.fail({ operation: 'getSupervisorSiteDiary', status: 503, times: 1 })
  expect(await save(say('Sam'), 'form', newest)).toMatchObject({ success: false })
  // The same draft ties this try to the one before, whose hours are there already. It succeeds
  // without adding any: one entry for each of the two workers, not two.
  expect(await save(say('Sam'), 'form')).toEqual({ success: true })
  expect(written()).toEqual([
    ['Sam', true],
    ['Sam', true],
  ])
})

test('whoever came to a night shift after midnight has one timesheet, in the next day’s diary', async () => {
  const opened = await openDiary({ takesWriteKeys: true })
  const { untrackedAllocations } = await import('./untrackedWorkers')
  const [hours] = await shiftHours(opened)
  const { work } = worker
  // The server counts its allocations with plain numbers while the input has global ids, so they
  // are compared in the encoded form.
  const isTheirs = ({ id }: { id: number }) =>
    encodeGlobalId('TrackingAllocation', id) === hours!.allocationId
  const { id: allocationId, userId } = work.allocations.find(isTheirs)!
  const { id: _, ...any } = work.timesheets.all()[0]!
  // The shift belongs to today's diary but the timesheet is dated tomorrow. A search by today's
  // date alone would miss it; what links the two is the allocation.
  const date = work.now().plus({ days: 1 }).toISODate()!
  const { orderId } = opened.diary()
  work.timesheets.add({
    ...any,
    userId: userId!,
    createdBy: userId!,
    date,
    orderId,
    allocationId,
    entries: [],
  })

  const { supervisorTrackingAllocations: crew } = await opened.read()
  const trackingAllocations = crew!.trackingAllocations!.filter(({ id }) => id === hours!.allocationId)
  // The allocation counts as tracked although its timesheet has another date and no entries, so
  // nobody is asked to write hours for it.
  expect(untrackedAllocations({ trackingAllocations, unlinkedTimesheets: [] })).toEqual([])
  // Nor does she get another one as somebody who helps out.
  for (const allocation of [hours!.allocationId, undefined]) {
    // First as the worker of the shift, then without an allocation, which is how hours of a helper
    // are sent. Both are refused with the worker's name.
    const addTimesheets = [{ ...hours!, allocationId: allocation }]
    expect(await opened.save({ addTimesheets })).toMatchObject({
      success: false,
      error: expect.stringContaining(work.nameOf(userId!)),
    })
  }
})

test('hours for which a worker has a timesheet elsewhere are written only when the supervisor says so', async () => {
  const opened = await openDiary({ takesWriteKeys: true })
  const { DialogStore } = await import('#/state/stores/DialogStore')
  // Without an allocation the hours belong to nobody's shift and can be given to a helper. The
  // cast to a tuple tells the compiler that there is a first one.
  const [{ allocationId: _, ...hours }] = (await shiftHours(opened)) as [AddTimesheetInput]
  const { work } = worker
  const helper = work.users().find(({ firstName }) => firstName === 'Yuki')!
  const { id: __, ...any } = work.timesheets.all()[0]!
  const written = () => work.timesheets.where(({ userId }) => userId === helper.userId)
  // The helper's other timesheet gets the very times that are about to be written, so the two
  // surely overlap.
  const { startAt, endAt } = hours.activityTimes![0]!.timeRange!
  const entries = [{ ...any.entries[0]!, startAt, endAt }]
  const own = { userId: helper.userId, createdBy: helper.userId, date: work.today(), entries }
  // With no order, allocation or diary it lies outside the one being saved: a reason to ask, not
  // to refuse.
  work.timesheets.add({ ...any, ...own, orderId: null, allocationId: null, siteDiaryId: null })
  // Refused first and confirmed afterwards, with the same draft both times. A refusal must leave
  // nothing behind that would answer for the second try.
  for (const isMeant of [false, true]) {
    // Not awaited here: the save waits for the dialog, which is answered further down, so awaiting
    // it would hang.
    const saved = opened.save({ addTimesheets: [{ ...hours, workerId: helper.userId }] }, 'form')
    const dialog = await vi.waitUntil(() => DialogStore.shown)
    expect(dialog.settings.rawBody).toContain('Yuki Sato')
    await DialogStore[isMeant ? 'confirm' : 'cancel'](dialog)
    // After the refusal there is still the 1 timesheet from elsewhere; after the consent there are
    // 2.
    expect([(await saved).success, written().length]).toEqual([isMeant, isMeant ? 2 : 1])
  }
})

test('hours that another supervisor writes while one is asked about a worker are not written twice', async () => {
  const opened = await openDiary({ takesWriteKeys: true })
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const [{ allocationId: _, ...hours }] = (await shiftHours(opened)) as [AddTimesheetInput]
  const { work } = worker
  const helper = work.users().find(({ firstName }) => firstName === 'Yuki')!
  const { id: __, ...any } = work.timesheets.all()[0]!
  const { startAt, endAt } = hours.activityTimes![0]!.timeRange!
  // Both timesheets have the same worker and times. They differ in who wrote them and in the
  // order, which decides whether the supervisor is asked or refused.
  const write = (createdBy: number, orderId: number | null) =>
    work.timesheets.add({
      ...any,
      userId: helper.userId,
      createdBy,
      date: work.today(),
      entries: [{ ...any.entries[0]!, startAt, endAt }],
      orderId,
      allocationId: null,
      siteDiaryId: null,
    })
  // This one, without an order, is what brings up the question.
  write(helper.userId, null)
  const saved = opened.save({ addTimesheets: [{ ...hours, workerId: helper.userId }] }, 'form')
  const dialog = await vi.waitUntil(() => DialogStore.shown)
  // Written while the dialog is open, thus after the save has looked for hours elsewhere. The
  // consent was given without knowing of it and must not cover it.
  write(13, opened.diary().orderId)
  await DialogStore.confirm(dialog)
  expect(await saved).toMatchObject({ success: false, error: expect.stringContaining('Yuki Sato') })
  // One from elsewhere and one by the other supervisor; a third would be the hours written twice.
  expect(work.timesheets.where(({ userId }) => userId === helper.userId)).toHaveLength(2)
})

// The first try writes shifts from 07:00 and from 18:00. Times of 08:00 and 19:00 therefore
// correct both, while the last case repeats them as they were.
test.each([
  { takesWriteKeys: true, times: ['08:00', '19:00'] },
  { takesWriteKeys: false, times: ['08:00', '19:00'] },
  // Only somebody is taken out: all that is sent is there already.
  { takesWriteKeys: false, times: ['07:00', '18:00'] },
])('puts right what has arrived of two shifts, each worker in each: %o', async ({ times, ...server }) => {
  const { save, read, diary } = await openDiary(server)
  const { activities, roles, timesheets } = worker.work
  const activityId = encodeGlobalId('Activity', activities.find(({ isSystem }) => !isSystem)!.id)!
  const hours = (workerId: number, from: string, to: string): AddTimesheetInput => {
    const { date } = diary()
    const timeRange = { startAt: `${date}T${from}:00+00:00`, endAt: `${date}T${to}:00+00:00` }
    return { date, workerId, workerRoleId: roles.all()[0]!.id, activityTimes: [{ activityId, timeRange }] }
  }
  // Characters 11 to 15 of an ISO time are its hour and minute, so a start of `…T07:00:00+00:00`
  // reads `07:00`.
  const written = () =>
    timesheets
      .where(({ siteDiaryId }) => siteDiaryId === diary().id)
      .map(({ userId, entries }) => [userId, entries[0]!.startAt!.slice(11, 16)])
  // Starts the diary, whose date and id `hours` and `written` need.
  await save({ addNotes: [{ description: 'Begun' }] })

  const newest = await read()
  // Both sends and both readings come to nothing for the supervisor although the hours have
  // arrived. `newest` keeps the save from spending one of the failed readings on its look.
  worker.platform.fail({ operation: 'saveSiteDiary', noAnswer: 'lost', times: 2 })
  worker.platform.fail({ operation: 'getSupervisorSiteDiary', status: 503, times: 2 })
  const [wes, noah] = [14, 13]
  // One worker has two shifts, so a worker's id alone can't tell which of the arrived timesheets
  // an input belongs to.
  const first = [hours(wes, '07:00', '12:00'), hours(wes, '18:00', '23:00'), hours(noah, '07:00', '12:00')]
  expect(await save({ addTimesheets: first }, 'form', newest)).toMatchObject({ success: false })
  worker.platform.recover()
  // Unlike the lost ones this request doesn't reach the server, so the save has to get over it by
  // itself and still succeed.
  worker.platform.fail({ operation: 'saveSiteDiary', noAnswer: 'unsent', times: 1 })
  const corrected = [hours(wes, times[0]!, '12:00'), hours(wes, times[1]!, '23:00')]
  expect(await save({ addTimesheets: corrected }, 'form')).toEqual({ success: true })
  // Two timesheets with the corrected starts and none of the second worker, who was in the first
  // try only. Four or five would mean that the correction was added beside what had arrived.
  expect(written()).toEqual(times.map((time) => [wes, time]))
})

test('a worker’s change of hours that a supervisor has corrected stays, though no answer has told of that', async () => {
  const { save, read, identifier } = await openDiary({ takesWriteKeys: false })
  const { toEditTimesheetInput } = await import('#/timesheets/sending/inputs')
  const { work } = worker
  const order = work.orders.find(({ name }) => name.startsWith('Bridge deck'))!
  const { id: _, ...any } = work.timesheets.all()[0]!
  const [mia, date] = [work.needUser(11), identifier.date]
  const own = { userId: mia.userId, createdBy: mia.userId, allocationId: null, siteDiaryId: null }
  // Neither approved nor signed, and written by the worker, who goes on to change it below.
  const open = { ...own, date, orderId: order.id, isApproved: false, clientSignature: null }
  const { id } = work.timesheets.add({ ...any, ...open })
  const there = () => work.timesheets.need(id)
  const { timesheets } = (await read()).supervisorTimesheets!
  const timesheet = timesheets!.find(({ timesheetId }) => timesheetId === id)!
  // The timesheet as the supervisor sees it, with nothing but the comment changed.
  const sent = { ...toEditTimesheetInput(timesheet), comments: 'Gate 7' }

  // She writes as soon as the correction is there.
  const reach = globalThis.fetch
  // Looks at the server's record after each answer, because the worker's change has to fall
  // between the arrival of the correction and the end of the save. The real `fetch` is put back
  // first, so it happens once.
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const response = await reach(...request)
    if (there().comments === 'Gate 7') {
      vi.stubGlobal('fetch', reach)
      changeTimesheet(work, mia, id, { allowanceIds: [] })
    }
    return response
  })
  lose('saveSiteDiary')
  expect(await save({ updateTimesheets: [sent] })).toMatchObject({ success: true })
  // Both have to be there: the supervisor's comment, and the allowances as the worker left them
  // afterwards. Sending the correction over her change is what this would reveal.
  expect(there()).toMatchObject({ comments: 'Gate 7', allowanceIds: [] })
})

test('an equal note that its supervisor says is somebody else’s never counts for a later try', async () => {
  const { save, diary } = await openDiary({ takesWriteKeys: false })
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const notes = () => diary().notes.map(({ description }) => description)
  const addNotes = [{ description: 'Pumps' }]
  // Starts the diary, so that a note can be put into it directly below.
  await save({ manualWeather: 'WINDY' })
  // Neither send reaches the server, so the first try has failed for good and no note is there
  // yet.
  worker.platform.fail({ operation: 'saveSiteDiary', noAnswer: 'unsent', times: 2 })
  expect(await save({ addNotes }, 'form')).toMatchObject({ success: false })
  // Goes straight into the server's records, with the same words as the note that failed: by
  // content alone the two can't be told apart.
  worker.work.diaries.change(diary().id, { notes: [{ id: 1, description: 'Pumps', attachment: null }] })
  worker.platform.fail({ operation: 'saveSiteDiary', status: 503, times: 1 })
  const saved = save({ addNotes }, 'form')
  // Cancelling says that the note found there is somebody else's. From then on it must not be
  // taken for an arrival, even though the send after it fails once more.
  DialogStore.cancel(await vi.waitUntil(() => DialogStore.shown))
  expect([await saved, notes()]).toEqual([{ success: true }, ['Pumps', 'Pumps']])
})

test('what is typed again after a reload is there once, though a slow server has the first one only then', async () => {
  const { materials, activities } = worker.work
  const materialId = encodeGlobalId('Material', materials.all()[0]!.id)!
  const activityId = encodeGlobalId('Activity', activities.all()[0]!.id)!
  const additions: SupervisorSaveSiteDiaryInput[] = [
    { addNotes: [{ description: 'Pumps' }] },
    { addMaterialTransactions: [{ materialId, quantity: 3, rate: 2, comments: '' }] },
    { addOrderActivityActuals: [{ activityId, amount: 6, comment: '' }] },
  ]
  // Counts the rows in the same order as `additions`: notes, chargeable items, progress.
  const there = async ({ read }: Awaited<ReturnType<typeof openDiary>>) => {
    const { notes, materialTransactions, orderActivityActuals } = (await read()).supervisorSiteDiary!
    return [notes, materialTransactions, orderActivityActuals].map((rows) => rows!.length)
  }
  const first = await openDiary({ takesWriteKeys: true })
  await first.save({ manualWeather: 'WINDY' })
  const DELAY = 6000
  const begun = performance.now()
  worker.platform.fail({ operation: 'saveSiteDiary', delay: DELAY, times: additions.length })
  // Not awaited, since no answer comes before the page is closed. Each gets a draft of its own,
  // which the saves after the reload don't know.
  for (const [at, input] of additions.entries()) void first.save(input, `form ${at}`)
  // Gives the requests time to leave the page; closing it at once could stop them before they are
  // sent.
  await new Promise((resolve) => setTimeout(resolve, 500))
  first.close()

  const opened = await openDiary({ takesWriteKeys: true })
  expect(await there(opened)).toEqual([0, 0, 0])
  // Sent without a draft, as from a new form, while the first requests are still held up.
  for (const input of additions) expect(await opened.save(input)).toEqual({ success: true })
  // Waits until 7 seconds after the first requests, when the delayed ones are through. The default
  // timeout of `waitUntil` is 1 second, hence the longer one.
  await vi.waitUntil(() => performance.now() - begun > DELAY + 1000, { timeout: 2 * DELAY })
  expect(await there(opened)).toEqual([1, 1, 1])
  // What is seen there already was written once more on purpose.
  for (const input of additions) expect(await opened.save(input)).toEqual({ success: true })
  // The diary that is read ahead of these saves has the records already, which makes an equal one
  // a new one: 2 of each, where before the late request and its repetition made 1.
  expect(await there(opened)).toEqual([2, 2, 2])
})
