// @vitest-environment node
import { DateTime } from 'luxon'
import { autorun, runInAction } from 'mobx'
import { afterEach, expect, test, vi } from 'vitest'
import { eventually, playOlderWorker, samples } from '#/testing/playOlderWorker'
import type { App } from '#/testing/writeRow'

/**
 * The user that `worker.open()` signs in when no person is given, as the checks on `userId` below
 * show.
 */
const MIA = 11
const SAM = 12
const worker = playOlderWorker()

/**
 * Sets the played server and the client's environment together, so that both agree on whether
 * write keys are taken. Tests call it before `worker.open()`. Without keys, a repeated write has
 * to be looked for on the server first, and `false` brings that path under test.
 */
const playServers = ({ takesWriteKeys }: { takesWriteKeys: boolean }) => {
  worker.platform.takesWriteKeys = takesWriteKeys
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', takesWriteKeys ? 'yes' : 'no')
}
// Puts keys back on, so a test that does not call `playServers` runs against servers that take
// them.
afterEach(() => {
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

/**
 * `more` is spread last, so a caller can replace the answers or the client as well as add an id.
 */
const formResult = (more: object) => ({
  form: { id: 601, title: 'Daily prestart' },
  result_data: [{ field_id: 1, value: 'Yes' }],
  client: { id: 301 },
  ...more,
})

// Walks one result through its states: begun, submitted with the answer 'No', then saved as a new
// version, which leaves one past version behind. A second result is begun just to be deleted,
// together with its entry in `FormProgressStore`.
test('a form result is made, changed, given a new version, and an unfinished one deleted', async () => {
  const app = await worker.open()
  const results = worker.work.formResults
  const { id } = (await app.createFormResult(formResult({ in_progress: true }))).body!.data
  const changed = formResult({ id, in_progress: false, result_data: [{ field_id: 1, value: 'No' }] })
  expect(await app.updateFormResult(changed as never)).toMatchObject({ success: true })
  expect(results.need(id)).toMatchObject({ inProgress: false, answers: [{ value: 'No' }] })
  expect(await app.saveFormResultVersion(changed as never)).toEqual({ success: true, id: String(id) })
  expect(results.need(id).pastVersions).toHaveLength(1)

  const unfinished = (await app.createFormResult(formResult({ in_progress: true }))).body!.data
  // Fills the store under the result's id, so that the size of 0 at the end shows that the
  // deletion has cleared it too.
  await app.FormProgressStore.update(String(unfinished.id), { id: 601, item: {} })
  expect(await app.deleteInProgressForm(unfinished.id)).toMatchObject({ success: true })
  expect([results.get(unfinished.id), app.FormProgressStore.size]).toEqual([undefined, 0])
})

// Storage first refuses the photo with 403, and the result has to stay as it was, with its old
// answer and no past version. Once uploads work, the same edit goes through, and the path in the
// stored answer has to exist in storage.
test('a new photo in a submitted form is stored before its new version is, or neither', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { id } = (await app.createFormResult(formResult({ in_progress: false }))).body!.data
  const edited = { ...formResult({ result_data: samples.answers }), id }
  worker.platform.fail({ path: '/storage/', method: 'PUT', status: 403 })
  expect(await app.saveFormResultVersion(edited)).toMatchObject({ success: false })
  expect(worker.work.formResults.need(id)).toMatchObject({ answers: [{ value: 'Yes' }], pastVersions: [] })
  worker.platform.recover()
  expect(await app.saveFormResultVersion(edited)).toMatchObject({ success: true })
  const [, photos] = worker.work.formResults.need(id).answers as { filepaths: string[] }[]
  expect(worker.platform.storage.has(photos!.filepaths[0]!)).toBe(true)
})

// The photo is uploaded before the form itself is sent. The stub swaps the user between those two
// steps, and the form must then be given up: sending it would file it under the next user's token.
test('a form whose photo is on its way when its worker has to leave is not sent as the next one’s', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const before = worker.work.formResults.all().length
  const nextToken = await worker.platform.tokenOf('ridgeline', 13)
  // Taken before the stub is set, or the stub would call itself without end.
  const reach = fetch
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) => {
    const answer = await reach(address, request)
    if (request.method === 'PUT')
      runInAction(() => {
        app.AppStore.logoutClear()
        app.AppStore.rawToken = nextToken
      })
    return answer
  })
  const saved = app.createFormResult(formResult({ result_data: samples.answers }))
  expect(await saved).toMatchObject({ success: false })
  expect(worker.work.formResults.all()).toHaveLength(before)
})

// Two drafts for different days overlap. The first is not delivered; while it is sent again and
// looked for, the hours of the other draft are stored. They must not be taken for the lost ones,
// so both days have to be there at the end.
test('hours that arrive from another draft while an earlier try is looked for are not taken for it', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  playServers({ takesWriteKeys: false })
  const app = await worker.open()
  const { DialogStore } = await import('#/state/stores/DialogStore')
  // Says yes to each question at once. Were the other day's hours offered as the lost ones, they
  // would be accepted, and 2024-05-06 would be missing below.
  const stop = autorun(() => DialogStore.shown && void DialogStore.confirm(DialogStore.shown))
  const send = (submitted_date: string) =>
    app.createTimesheets([{ ...samples.timesheet(), submitted_date }], submitted_date)
  const post = { path: '/timesheets', method: 'POST', times: 1 }
  // With 'unsent' the write does not get into the server's records; with 'lost', used further
  // down, it is stored and just the answer goes missing.
  worker.platform.fail({ ...post, noAnswer: 'unsent' })
  await send('2024-05-06')
  worker.platform.fail({ ...post, delay: 200 })
  const other = send('2024-05-07')
  await eventually(() => expect(worker.platform.arrived('/timesheets')).toHaveLength(2))
  // The lookup is held longer than the other POST, 500 against 200, so that the other hours can be
  // stored while it is still open.
  worker.platform.fail({ operation: 'getArrivedTimesheets', delay: 500, times: 1 })
  await Promise.all([other, send('2024-05-06')])
  stop()
  const days = worker.work.timesheets.all().map(({ date }) => date)
  expect(days).toEqual(expect.arrayContaining(['2024-05-06', '2024-05-07']))
})

// Each row names the calls that make and correct a record, for `platform.fail`, and how to reach
// and send one. `records` and `send` are functions, so `worker.work` is read when the test runs
// and not when the table is built.
test.each([
  {
    kind: 'chargeable item',
    create: { operation: 'createMaterialTransaction' },
    update: { operation: 'updateMaterialTransaction' },
    records: () => worker.work.materialTransactions,
    send(app: App, comments: string) {
      const { orderRoles, materials } = worker.work
      const order_task = { id: orderRoles.find(({ orderId }) => orderId === 4101)!.id }
      const of = { material: { id: materials.all()[0]!.id }, order: { id: 4101 }, order_task }
      return app.createMaterialTransaction({ ...of, quantity: 6, rate: 2, dockets: [], comments }, 'form')
    },
  },
  {
    kind: 'timesheet',
    create: { path: '/timesheets', method: 'POST' },
    update: { path: '/timesheets', method: 'PUT' },
    records: () => worker.work.timesheets,
    send: (app: App, comments: string) =>
      app.createTimesheets([{ ...samples.timesheet(), comments }], 'form'),
  },
])('a $kind is made anew where the office deletes it before its correction is heard of', async (row) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  // 'First' is stored but its answer is lost, so 'Second' goes out as a correction, whose answer
  // is lost too. When the office then deletes the record, the third send has nothing left to
  // correct and must make it again with the latest text.
  worker.platform.fail({ ...row.create, noAnswer: 'lost', times: 1 })
  await row.send(app, 'First')
  worker.platform.fail({ ...row.update, noAnswer: 'lost', times: 1 })
  await row.send(app, 'Second')
  row.records().remove(row.records().all().at(-1)!.id)
  expect(await row.send(app, 'Second')).toMatchObject({ success: true })
  expect(row.records().all().at(-1)).toMatchObject({ comments: 'Second' })
})

// The correction reaches the server, but the body of its answer is null, empty or bare. The write
// must still report success, and the entry in `unanswered_writes` must still tie the draft 'form'
// to the record's id.
test.each([null, '', { success: true }])('a correction has arrived though its answer is %j', async (body) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const send = (comments: string, draft = 'form') =>
    app.createTimesheets([{ ...samples.timesheet(), comments }], draft)
  worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
  await send('First')
  worker.platform.fail({ path: '/timesheets', method: 'PUT', body })
  expect(await send('Second')).toMatchObject({ success: true })
  expect(worker.work.timesheets.all().at(-1)).toMatchObject({ comments: 'Second' })
  const tried = await app.storageService.getItem('unanswered_writes', [])
  expect(tried).toMatchObject([{ draft: 'form', record: [worker.work.timesheets.all().at(-1)!.id] }])
})

// Both texts belong to the draft 'form', and the correction waits for the first try. The user
// changes while that is under way, so the correction has to be dropped, and the first text stays
// with user 11.
test('a correction that waits for the first try is not sent as the next one’s', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const nextToken = await worker.platform.tokenOf('ridgeline', 13)
  const send = (comment: string) =>
    app
      .addOrderJournal({ comment, attachment: null, identifier: 4101, show_in_groundtally_app: true }, 'form')
      .catch(() => undefined)
  worker.platform.fail({ operation: 'addOrderJournal', delay: 200, times: 1 })
  const sent = [send('Mia’s'), send('Mia’s, corrected')]
  // Waits until the first is with the server while its answer is held back, so that the switch
  // falls between the two sends.
  await eventually(() => expect(worker.platform.arrived('addOrderJournal')).toHaveLength(1))
  runInAction(() => {
    app.AppStore.logoutClear()
    app.AppStore.rawToken = nextToken
  })
  await Promise.all(sent)
  // Both texts start the same, so a correction that got through would be a second row here, and
  // the match on a list of one would fail.
  const written = worker.work.messages.where(({ comment }) => comment.startsWith('Mia’s'))
  expect(written).toMatchObject([{ comment: 'Mia’s', userId: MIA }])
})

test.each([true, false])(
  'a docket is there once, also when the app ends before its draft has gone; write keys: %s',
  async (takesWriteKeys) => {
    playServers({ takesWriteKeys })
    const docket = { docket_template: { id: 651 }, result_data: [] }
    const savedId = '1700000000001'
    const { digitalDockets } = worker.work
    const before = digitalDockets.all().length
    const app = await worker.open()
    // Goes on as soon as `forgetDraft` is called, while the save is still waiting for the draft to
    // go.
    await new Promise<void>((resolve) => {
      // This promise does not settle, so the save stays at that step until the app is closed, as
      // if it had ended there.
      const forgetDraft = () => new Promise<never>(() => resolve())
      void app.saveDigitalDocket(docket, { savedId, forgetDraft })
    })
    app.close()
    const back = await worker.open()
    expect(await back.saveDigitalDocket(docket, { savedId })).toMatchObject({ success: true })
    expect(digitalDockets.all()).toHaveLength(before + 1)
  },
)

// Here dropping the draft fails at once instead of hanging. The docket has been taken by then, so
// a full disk must not turn the answer into a failure, and the later repeat from the draft must
// not add a second docket.
test.each([true, false])(
  'a docket that the server has taken is sent, though a full device can’t let go of its draft; write keys: %s',
  async (takesWriteKeys) => {
    vi.spyOn(console, 'error').mockReturnValue()
    playServers({ takesWriteKeys })
    const docket = { docket_template: { id: 651 }, result_data: [] }
    const savedId = '1700000000001'
    const { digitalDockets } = worker.work
    const before = digitalDockets.all().length
    const app = await worker.open()
    const forgetDraft = () => Promise.reject(new DOMException('The disk is full', 'QuotaExceededError'))
    expect(await app.saveDigitalDocket(docket, { savedId, forgetDraft })).toMatchObject({ success: true })
    app.close()
    // The draft is still there, and is sent once more.
    const back = await worker.open()
    expect(await back.saveDigitalDocket(docket, { savedId })).toMatchObject({ success: true })
    expect(digitalDockets.all()).toHaveLength(before + 1)
  },
)

// The server has stored 'Diger' and the office has made it 'Digger'. Comparing answers alone would
// set [[2,"Diger"]] against [[2,"Digger"]] and find nothing, so the docket has to be known by
// something else. One row more than before shows that it is.
test('a docket whose answer was lost is known again, though the office has corrected it', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  playServers({ takesWriteKeys: false })
  const { digitalDockets } = worker.work
  const before = digitalDockets.all().length
  const app = await worker.open()
  const docket = { docket_template: { id: 651 }, result_data: [{ field_id: 2, value: 'Diger' }] }
  const save = () => app.saveDigitalDocket(docket, { savedId: '1700000000001' })
  worker.platform.fail({ operation: 'addDigitalDocket', noAnswer: 'lost', times: 1 })
  expect(await save()).toMatchObject({ success: false })
  const answers = [{ field_id: 2, value: 'Digger' }]
  digitalDockets.change(digitalDockets.all().at(-1)!.id, { answers, modifiedBy: SAM })
  expect(await save()).toMatchObject({ success: true })
  expect(digitalDockets.all()).toHaveLength(before + 1)
})

// Two dockets say the same but have different saved ids. The first is stored without an answer,
// the second normally; sending the first once more must succeed and add nothing, hence two rows
// more and not three.
test('a docket whose answer was lost is there once, though an equal one has been sent since', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  playServers({ takesWriteKeys: false })
  const { digitalDockets } = worker.work
  const before = digitalDockets.all().length
  const app = await worker.open()
  const save = (savedId: string) =>
    app.saveDigitalDocket({ docket_template: { id: 651 }, result_data: [] }, { savedId })
  worker.platform.fail({ operation: 'addDigitalDocket', noAnswer: 'lost', times: 1 })
  expect(await save('1700000000001')).toMatchObject({ success: false })
  expect(await save('1700000000002')).toMatchObject({ success: true })
  const { id, createdAt } = digitalDockets.all().at(-1)!
  // Moves the second five seconds on, so that the creation times tell the two apart.
  digitalDockets.change(id, { createdAt: DateTime.fromISO(createdAt).plus({ seconds: 5 }).toISO()! })
  expect(await save('1700000000001')).toMatchObject({ success: true })
  expect(digitalDockets.all()).toHaveLength(before + 2)
})

// An equal request is on the server already, but declined. When the new one is lost on its way,
// the declined one must not be taken for it: the repeat has to make a request that is PENDING.
test('leave is asked for again after it was declined, though the first request is lost', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  playServers({ takesWriteKeys: false })
  const { leaveRequests, leaveTypes } = worker.work
  const days = { start_datetime: '2030-05-01T00:00:00', end_datetime: '2030-05-01T23:59:59' }
  const leave = { ...days, leave_type: { id: leaveTypes.all()[0]!.id } }
  const ask = async (draft: string) => (await import('./profile')).addLeaveRequest(leave, draft)
  const app = await worker.open()
  await ask('first')
  leaveRequests.change(leaveRequests.all().at(-1)!.id, { status: 'DECLINED' })
  app.close()
  await worker.open()
  worker.platform.fail({ operation: 'addLeaveRequest', noAnswer: 'unsent', times: 1 })
  expect(await ask('second')).toMatchObject({ success: false })
  expect(await ask('second')).toMatchObject({ success: true })
  expect(leaveRequests.all().at(-1)).toMatchObject({ status: 'PENDING' })
})

// The queue delivers the docket, yet the client gets no answer and still holds the change. A save
// by hand under the same id then has to settle it: one docket on the server, no change left in the
// queue and no draft in the offline list.
test('a docket that the server has taken after all is there once, also when the worker repairs and sends it again', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { digitalDockets } = worker.work
  const before = digitalDockets.all().length
  const docket = { docket_template: { id: 651 }, result_data: [] }
  const savedId = '1700000000001'
  // Without `times` the failure lasts until `recover`, so repeats from the queue get no answer
  // either.
  worker.platform.fail({ operation: 'addDigitalDocket', noAnswer: 'lost' })
  app.goOffline()
  await app.saveDigitalDocket(docket, { savedId })
  app.goOnline()
  await eventually(() => expect(digitalDockets.all()).toHaveLength(before + 1))
  worker.platform.recover()
  expect(await app.saveDigitalDocket(docket, { savedId })).toMatchObject({
    success: true,
  })
  expect([digitalDockets.all().length, app.changes()]).toEqual([before + 1, []])
  expect((await app.getOfflineList('digitalDockets'))!.map(({ id }) => String(id))).not.toContain(savedId)
})

// A 409 is a refusal and not a lost answer, so the caller gets the server's reason and one banner
// is shown. The same hours can then be sent again under the same draft, and go through.
test('timesheets: a refusal is told once and gives its reason; a change goes through', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { MessageService } = await import('#/util/MessageService')
  const banner = vi.spyOn(MessageService, 'addMessage')
  const timesheet = {
    user: { id: MIA },
    client: { id: 301 },
    task: { id: 251 },
    submitted_date: '2024-05-06',
    activities: [{ activity: { id: 101 }, start_time: '08:00', end_time: '12:00' }],
  }
  worker.platform.fail({ path: '/timesheets', status: 409, message: 'Overlaps', times: 1 })
  expect(await app.createTimesheets([timesheet], 'form')).toEqual({ message: 'Overlaps' })
  expect(banner.mock.calls).toEqual([
    [{ text: 'Unable to create timesheet. Please try again.', variant: 'error' }],
  ])
  expect(await app.createTimesheets([timesheet], 'form')).toMatchObject({ success: true })
  const { id } = worker.work.timesheets.all().at(-1)!
  expect(await app.updateTimesheets({ ...timesheet, id, comments: 'Late' })).toMatchObject({ success: true })
  expect(worker.work.timesheets.need(id)).toMatchObject({ comments: 'Late', userId: MIA })
})

// A batch of two is stored without an answer. The next batch corrects the first, repeats the
// second and adds a third, so each timesheet has to be judged by itself. Three rows, with 'Last'
// in the place of 'First', show that nothing was doubled.
test.each([
  { isOffline: false, takesWriteKeys: true },
  { isOffline: true, takesWriteKeys: true },
  { isOffline: true, takesWriteKeys: false },
])(
  'timesheets of a crew that went out together are there once, as they were corrected since: %o',
  async ({ isOffline, takesWriteKeys }) => {
    vi.spyOn(console, 'error').mockReturnValue()
    playServers({ takesWriteKeys })
    const app = await worker.open()
    const { timesheets } = worker.work
    const before = timesheets.all().length
    // The day follows from the position, 2024-05-06 for the first and 2024-05-07 for the second,
    // so 'First' and 'Last' are for the same day.
    const written = (...comments: string[]) =>
      comments.map((comment, at) => ({
        ...samples.timesheet(),
        submitted_date: `2024-05-0${6 + at}`,
        comments: comment,
      }))
    worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
    await app.createTimesheets(written('First', 'Same'), 'crew')
    if (isOffline) app.goOffline()
    // Another one has joined them.
    const answer = await app.createTimesheets(written('Last', 'Same', 'New'), 'crew')
    expect(answer).toMatchObject({ success: true })
    if (isOffline) app.goOnline()
    await app.settled()
    const made = timesheets.all().slice(before)
    expect(made.map(({ comments }) => comments)).toEqual(['Last', 'Same', 'New'])
  },
)

// The office wrote 'Rain' in the first timesheet, and its writer now sets a location. The writer
// still sends 'Dry' as before, so just the location is a change of theirs, and both edits have to
// survive.
test.each([{ isOffline: false }, { isOffline: true }])(
  'somebody else corrects timesheets before their writer hears of them: they are there once, as corrected (%o)',
  async ({ isOffline }) => {
    vi.spyOn(console, 'error').mockReturnValue()
    playServers({ takesWriteKeys: false })
    const app = await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
    const { timesheets } = worker.work
    const before = timesheets.all().length
    const crew = (location: string) =>
      [MIA, SAM].map((id) => ({ ...samples.timesheet(), user: { id }, comments: 'Dry', location }))
    worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
    await app.createTimesheets(crew(''), 'form')
    const made = () => timesheets.all().slice(before)
    timesheets.change(made()[0]!.id, { comments: 'Rain' })
    if (isOffline) app.goOffline()
    expect(await app.createTimesheets(crew('North gate'), 'form')).toMatchObject({ success: true })
    if (isOffline) app.goOnline()
    await app.settled()
    expect(made()).toMatchObject(['Rain', 'Dry'].map((comments) => ({ comments, location: 'North gate' })))
  },
)

// Both timesheets have the same day and hours and differ in their comments. 'Morning' has arrived
// and 'Usual hours' has not, so the first must not be taken for the second.
test.each([{ isOffline: false }, { isOffline: true }])(
  'timesheets of a day are there once each, also with the same hours (%o)',
  async ({ isOffline }) => {
    vi.spyOn(console, 'error').mockReturnValue()
    playServers({ takesWriteKeys: false })
    const app = await worker.open()
    const { timesheets } = worker.work
    const before = timesheets.all().length
    // The comments also name the draft, so the two count as separate drafts and not as corrections
    // of one.
    const write = (comments: string) => app.createTimesheets([{ ...samples.timesheet(), comments }], comments)
    const writeAgain = async (comments: string) => {
      if (isOffline) app.goOffline()
      expect(await write(comments)).toMatchObject({ success: true })
      if (isOffline) app.goOnline()
      await app.settled()
    }
    const made = () => timesheets.all().slice(before)
    await write('Morning')
    worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'unsent', times: 1 })
    await write('Usual hours')
    await writeAgain('Usual hours')
    expect(made().map(({ comments }) => comments)).toEqual(['Morning', 'Usual hours'])
  },
)

// The timesheet is there, but the lookup fails. Not knowing is no reason to send, so the first
// repeat ends without success; the next one can ask, finds it and reports success, still with one
// row.
test('a server that stumbles over the question whether a timesheet has arrived gets no second one', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  playServers({ takesWriteKeys: false })
  const app = await worker.open()
  const before = worker.work.timesheets.all().length
  const write = () => app.createTimesheets([samples.timesheet()], 'form')
  worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
  await write()
  // It is also asked for the newest one first.
  worker.platform.fail({ operation: 'getArrivedTimesheets', status: 400, times: 2 })
  expect(await write()).not.toMatchObject({ success: true })
  expect(await write()).toMatchObject({ success: true })
  expect(worker.work.timesheets.all()).toHaveLength(before + 1)
})

// Other hours on the same day may be the writer's own, changed by the office, or a different
// timesheet, so the user is asked. Yes keeps one row with the office's end at 11:00; no adds the
// writer's hours, which end at 12:00.
test.each([
  { isOffline: false, isOwn: true },
  { isOffline: true, isOwn: true },
  { isOffline: false, isOwn: false },
  { isOffline: true, isOwn: false },
])(
  'whoever has no answer says whether other hours at the same time are theirs, corrected by somebody else: %o',
  async ({ isOffline, isOwn }) => {
    vi.spyOn(console, 'error').mockReturnValue()
    playServers({ takesWriteKeys: false })
    const app = await worker.open()
    const { DialogStore } = await import('#/state/stores/DialogStore')
    const { timesheets } = worker.work
    const before = timesheets.all().length
    const write = () => app.createTimesheets([samples.timesheet()], 'form')
    const noAnswer = isOwn ? 'lost' : 'unsent'
    worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer, times: 1 })
    await write()
    DialogStore.cancelAll()
    const known = timesheets.find(({ userId }) => userId === MIA)!
    const { id, entries } = isOwn
      ? timesheets.all().at(-1)!
      : timesheets.add({ ...known, date: '2024-05-06' })
    const [startAt, endAt] = ['2024-05-06T08:00:00+10:00', '2024-05-06T11:00:00+10:00']
    timesheets.change(id, { entries: [{ ...entries[0]!, startAt, endAt }] })

    if (isOffline) app.goOffline()
    // Not awaited here: the write waits for the user's choice, which is made further down.
    const again = write()
    if (isOffline) app.goOnline()
    await eventually(() => expect(DialogStore.shown?.settings.rawBody).toContain('8:00 AM - 11:00 AM'))
    if (isOwn) void DialogStore.confirm(DialogStore.shown!)
    else DialogStore.cancel(DialogStore.shown!)
    expect(await again).toMatchObject({ success: true })
    await app.settled()
    const ends = timesheets
      .all()
      .slice(before)
      .map(({ entries }) => entries[0]!.endAt!.slice(11, 16))
    expect(ends).toEqual(isOwn ? ['11:00'] : ['11:00', '12:00'])
  },
)

// The office has moved the timesheet to 2024-05-07 while its writer still has 2024-05-06. Yes
// keeps the one row on its new day and writes 'Rain' into it; no leaves it alone and makes a row
// for the old day.
test.each([
  { isOffline: false, isOwn: true },
  { isOffline: true, isOwn: true },
  { isOffline: false, isOwn: false },
])(
  'a timesheet that the office has moved to another day before its writer hears of it is there once, if they say so: %o',
  async ({ isOffline, isOwn }) => {
    vi.spyOn(console, 'error').mockReturnValue()
    playServers({ takesWriteKeys: false })
    const app = await worker.open()
    const { DialogStore } = await import('#/state/stores/DialogStore')
    const { timesheets } = worker.work
    const before = timesheets.all().length
    const days = () =>
      timesheets
        .all()
        .slice(before)
        .map(({ date }) => date)
    const write = (comments: string) => app.createTimesheets([{ ...samples.timesheet(), comments }], 'form')
    worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
    await write('Dry')
    DialogStore.cancelAll()
    const { id, entries } = timesheets.all().at(-1)!
    // Going through text changes the date wherever it stands in the entries, and gives a copy, so
    // the stored entries stay as they are until `change`.
    const moved = JSON.parse(JSON.stringify(entries).replaceAll('2024-05-06', '2024-05-07')) as typeof entries
    timesheets.change(id, { date: '2024-05-07', entries: moved })

    if (isOffline) app.goOffline()
    const again = write('Rain')
    if (isOffline) app.goOnline()
    await eventually(() => expect(DialogStore.shown?.settings.rawBody).toContain('May 7, 2024'))
    if (isOwn) void DialogStore.confirm(DialogStore.shown!)
    else DialogStore.cancel(DialogStore.shown!)
    expect(await again).toMatchObject({ success: true })
    await app.settled()
    expect(days()).toEqual(isOwn ? ['2024-05-07'] : ['2024-05-07', '2024-05-06'])
    expect(timesheets.all().at(-1)!.comments).toBe('Rain')
  },
)

// Offsets are in minutes: 600 is +10:00 and 660 is +11:00, so 08:00 on site is two different
// moments. The first timesheet is taken and the second refused, and the repeat must send just the
// second.
test('each timesheet keeps the clock of its site, and what has arrived is not sent again with the rest', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { timesheets } = worker.work
  const before = timesheets.all().length
  let written = [600, 660].map((utcOffset) => ({ ...samples.timesheet(), utcOffset }))
  const send = () =>
    app.createTimesheets(written, 'crew', (taken) => {
      // `includes` compares objects by identity, so `taken` has to hold the same ones that were
      // passed in. Setting the refusal here makes it hit the POST that follows the first success.
      written = written.filter((one) => !taken.includes(one))
      worker.platform.fail({ path: '/timesheets', method: 'POST', status: 422, message: 'Closed', times: 1 })
    })
  expect((await send()).success).not.toBe(true)
  expect(written).toMatchObject([{ utcOffset: 660 }])
  expect(await send()).toMatchObject({ success: true })
  const starts = timesheets
    .all()
    .slice(before)
    .map(({ entries }) => entries[0]!.startAt)
  expect(starts).toEqual(['2024-05-06T08:00:00+10:00', '2024-05-06T08:00:00+11:00'])
})

// User 12 writes for two others under one draft. The first answer is lost, and the next timesheet
// is for another shift, so it must not go out as a correction of the first: each allocation ends
// with one timesheet, for its own user.
test('a timesheet for the next one of a crew leaves the one before it alone, whose answer was lost', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
  const { allocations, timesheets } = worker.work
  // Takes shifts that have no timesheet yet, so that what is found for them at the end was made
  // here.
  const crew = allocations
    .where(({ id, userId }) => userId !== SAM && !timesheets.find(({ allocationId }) => allocationId === id))
    .slice(0, 2)
  const of = ({ id, userId }: (typeof crew)[number]) => ({
    ...samples.timesheet(),
    allocation: { id },
    user: { id: userId! },
  })
  worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
  for (const shift of crew) await app.createTimesheets([of(shift)], 'crew')
  const made = crew.map(({ id }) => timesheets.where(({ allocationId }) => allocationId === id))
  expect(made).toMatchObject(crew.map(({ userId }) => [{ userId }]))
})

// The repeat carries new comments for the docket. One captured docket with 'Two loads' shows that
// the correction reached it and did not make another.
test('what is corrected of a timesheet’s paper docket arrives, though the first answer was lost', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { capturedDockets } = worker.work
  const before = capturedDockets.all().length
  const write = (comments: string) =>
    app.createTimesheets(
      [{ ...samples.timesheet(), docket: { number: '12', comments, image: { data: btoa('paper') } } }],
      'form',
    )
  worker.platform.fail({ path: '/timesheets', method: 'POST', noAnswer: 'lost', times: 1 })
  await write('One load')
  expect(await write('Two loads')).toMatchObject({ success: true })
  expect(capturedDockets.all().slice(before)).toMatchObject([{ comments: 'Two loads' }])
})

// The creation is refused with 422 and stays behind as failed, and the edit names the timesheet by
// its id in the offline list. The creation has to go out first, or there would be nothing to
// change; one row with 'Last' shows that both arrived in order.
test('an edit of a timesheet whose earlier changes still wait goes out after them', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { timesheets } = worker.work
  const before = timesheets.all().length
  app.goOffline()
  await app.createTimesheets([{ ...samples.timesheet(), comments: 'First' }], 'form')
  const { id } = (await app.getOfflineList('timesheets'))![0]!
  worker.platform.fail({ path: '/timesheets', status: 422, message: 'Closed' })
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(1))
  worker.platform.recover()
  expect(await app.updateTimesheets({ id, comments: 'Last' })).toMatchObject({ success: true })
  await app.settled()
  expect(timesheets.all().slice(before)).toMatchObject([{ comments: 'Last' }])
})

test('proofs, e-mailed documents, choices and languages get their answers', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const [documents, { dropahead }, { searchContacts }, { getLanguageBundle }, { applyLanguage }, { t }] =
    await Promise.all([
      import('./documents'),
      import('../autocomplete/dropahead'),
      import('../autocomplete/searchContacts'),
      import('../getLanguageBundle'),
      import('#/foundation/language/applyLanguage'),
      import('#/foundation/texts/translator'),
    ])
  const proofOf = (kind: string) => ({
    compliance: {
      primary: 'White card',
      value: worker.work.qualifications.find((one) => one.kind === kind)!.id,
    },
    issueDate: '2026-05-04',
    expiryDate: '2026-05-04',
    attachment: { url: '', s3Path: 'demo/card.png' },
    email: 'office@example.com',
  })
  await documents.uploadCompetency(proofOf('competency'), 'form')
  await documents.uploadInduction(proofOf('induction'), 'form')
  // One string with a comma has to arrive as two recipients. The three sends are awaited one after
  // another, so the order of the outbox can be compared.
  const email = { recipient: 'a@example.com, b@example.com', subject: 'Plan' }
  expect(await documents.emailDocumentAttachment('1', email, 'form')).toMatchObject({ success: true })
  expect(worker.platform.outbox.map(({ to }) => to)).toEqual([
    ['office@example.com'],
    ['office@example.com'],
    ['a@example.com', 'b@example.com'],
  ])
  // No file is stored under this path, and the upload has to reject, so that its caller hears of
  // it.
  await expect(
    documents.uploadInduction(
      { ...proofOf('induction'), attachment: { url: '', s3Path: 'nowhere' } },
      'form',
    ),
  ).rejects.toBeTruthy()

  for (const type of ['user', 'client', 'project', 'asset', 'supplier', 'task'])
    expect((await dropahead({ type, query: '' })).length).toBeGreaterThan(0)
  // Takes a client whose order has contacts, so that there is something for the search to find.
  const { clientId } = worker.work.orders.find(({ contacts }) => contacts.length > 0)!
  expect((await searchContacts({ query: '', emailContactDetails: { clientId } }))!.length).toBeGreaterThan(0)

  await applyLanguage('fr')
  await getLanguageBundle({ language: 'fr' })
  expect(t('Cancel')).toBe('Annuler')
  // The stored translations are keyed by language, and French is the one key expected.
  expect(Object.keys((await app.storageService.getItem('translations'))!)).toEqual(['fr'])
})
