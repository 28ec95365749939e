// @vitest-environment node
import { autorun } from 'mobx'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { WriteName } from '#/data/writing/writeNames'
import { dashboardWrites, type DiaryAddition } from './dashboardWrites'
import { minutesAgo, playOlderWorker, samples } from './playOlderWorker'
import type { App, WriteRow } from './writeRow'

/**
 * Tests sign in as MIA unless a row has its own `userId`. SAM and WES serve as the authors of
 * entries that aren't the user's.
 */
const MIA = 11
const SAM = 12
const WES = 14
const worker = playOlderWorker()

/** The texts in the order in which they are given to records that hold none. */
const texts = ['First', 'Second']
/**
 * A check-in has no text, so its time stands for one: 'First' is 20 minutes ago, 'Second' 10. Both
 * are worked out once, so that a repeat sends the very same time.
 */
const ended = [minutesAgo(20), minutesAgo(10)]
const begun = minutesAgo(30)
/**
 * Different at each call, so two sends with the same text still differ in their signature.
 */
const ink = () => `data:image/png;base64,${btoa(crypto.randomUUID())}`
/** The shift that is worked, and the form that was filled in, in one test. */
let made: { shift?: Awaited<ReturnType<App['runningShift']>>; result?: number } = {}
// Cleared before each test, since rows fill it with `??=` and a later send in the same test has to
// meet the same shift or form.
beforeEach(() => void (made = {}))
const allocation = () => worker.work.allocations.need(made.shift!.id)

/** An order that Mia sees, too. */
const ORDER = 4101
/**
 * The id of the table's last row. It throws on an empty table, so a `giveAway` that uses it may
 * run only after a try has arrived.
 */
const latest = <Row extends { id: number }>(table: { all(): Row[] }) => table.all().at(-1)!.id

/**
 * `at` picks the request that is made to fail, `send` writes one text, and `there` reads the texts
 * back from the server's tables. `corrected` is what has to be there after 'First' lost its answer
 * and 'Second' was sent. The flags choose which tests run for a row and what they expect.
 */
const rows: Record<Exclude<WriteName, 'siteDiary'> | DiaryAddition, WriteRow> = {
  ...dashboardWrites(worker),
  chargeableItem: {
    at: { operation: 'createMaterialTransaction' },
    send: (app, comments) => {
      const { id } = worker.work.orderRoles.find(({ orderId }) => orderId === ORDER)!
      const material = { id: worker.work.materials.all()[0]!.id }
      const item = { material, order: { id: ORDER }, order_task: { id }, quantity: 6, rate: 285, dockets: [] }
      return app.createMaterialTransaction({ ...item, comments }, 'form')
    },
    there: () => worker.work.materialTransactions.all().map(({ comments }) => comments),
    corrected: ['Second'],
    // The entry that has arrived gets another author, so the user's repeat meets an equal one that
    // isn't their own.
    giveAway: () => {
      const { materialTransactions } = worker.work
      materialTransactions.change(latest(materialTransactions), { createdBy: SAM })
    },
  },
  checkIn: {
    at: { path: '/checkin' },
    async send(app, text) {
      made.shift ??= await app.runningShift()
      return app.checkinAllocation(made.shift, ended[texts.indexOf(text)]!)
    },
    // Translates the time back into its text: a check-in at `ended[0]` reads as 'First'. Without a
    // check-in the list is empty.
    there: () => (allocation().checkIn ? [texts[ended.indexOf(allocation().checkIn!.at)]!] : []),
    // The first tap counts.
    corrected: ['First'],
    isOnly: true,
    waits: true,
  },
  checkOut: {
    at: { path: '/checkout' },
    async send(app, comments) {
      made.shift ??= await app.runningShift()
      const { allocations } = worker.work
      // The check-in is put straight into the table, so that the check-out is the only request
      // this row makes for the shift itself.
      allocations.change(made.shift.id, { checkIn: { at: minutesAgo(60), coordinates: null } as never })
      return app.checkoutAllocation(made.shift, { ...samples.checkOut(), comments })
    },
    there: () =>
      worker.work.timesheets
        .where(({ allocationId }) => allocationId === made.shift!.id)
        .map(({ comments }) => comments),
    corrected: ['Second'],
    isOnly: true,
    waits: true,
  },
  digitalDocket: {
    at: { operation: 'addDigitalDocket' },
    send: (app, value) =>
      app.saveDigitalDocket(
        // Whoever signs again has other ink.
        { docket_template: { id: 651 }, result_data: [{ field_id: 1, value }], signature_image: ink() },
        { savedId: '1700000000001' },
      ),
    there: () => worker.work.digitalDockets.all().map(({ answers }) => String(answers[0]?.value)),
    corrected: ['First', 'Second'],
    isFinal: true,
    waits: true,
    // The order is set along with the author, because Mia sees that order and so can still come
    // across Sam's docket.
    giveAway: () => {
      const { digitalDockets } = worker.work
      digitalDockets.change(latest(digitalDockets), { createdBy: SAM, orderId: ORDER })
    },
  },
  email: {
    at: { operation: 'emailDocumentAttachment' },
    async send(_app, subject) {
      const { emailDocumentAttachment } = await import('#/data/queryapi/writes/documents')
      return emailDocumentAttachment(1, { recipient: 'office@example.com', subject }, 'form')
    },
    // Counts mails that went out. For rows with `isUntold`, two are expected when servers take no
    // write keys and the first answer was lost.
    there: () => worker.platform.outbox.map(({ subject }) => subject),
    corrected: ['First', 'Second'],
    isUntold: true,
  },
  formResult: {
    at: { path: '/form-results', method: 'POST' },
    async send(app, value) {
      // The same for both texts, so a correction goes out under the id of the first try.
      const id = 1700000000002
      const result = {
        ...samples.formResult(),
        id,
        result_data: [{ field_id: 1, value }],
        created_time: begun,
      }
      // Offline the result carries its local id, online it has none yet. The second argument names
      // the saved form in both cases.
      const answer = await app.createFormResult(
        app.OfflineStore.isOffline ? result : { ...result, id: null },
        id,
      )
      // Offline, the form also has to be queued under its id in order to be sent once the
      // connection is back.
      if (app.OfflineStore.isOffline) app.queueForm('formSubmit', id)
      return answer
    },
    there: () => worker.work.formResults.all().map(({ answers }) => String(answers[0]?.value)),
    corrected: ['Second'],
    waits: true,
    giveAway: () => {
      const { formResults } = worker.work
      formResults.change(latest(formResults), { createdBy: SAM, orderId: ORDER })
    },
  },
  formVersion: {
    at: { operation: 'addFormResultVersion' },
    async send(app, value) {
      // The form itself is made without answers and kept for later sends. It goes out by another
      // request than the one in `at`, so the planned fault waits for the version.
      made.result ??= (await app.createFormResult(samples.formResult({ result_data: [] }))).body!.data.id
      const result_data = [{ field_id: 1, value }]
      return app.saveFormResultVersion({ ...samples.formResult({ result_data }), id: made.result })
    },
    /** One for each version, with the answers of the latest. */
    there() {
      // Past versions are counted, but the answers come from the form as it is now. After 'First'
      // and then 'Second' there are two versions, and both read 'Second'.
      const { answers, pastVersions } = worker.work.formResults.need(made.result)
      return pastVersions.map(() => String(answers[0]?.value))
    },
    corrected: ['Second', 'Second'],
    looksFirst: true,
    waits: true,
  },
  journalEntry: {
    at: { operation: 'addOrderJournal' },
    send: (app, comment) =>
      app.addOrderJournal(
        { comment, attachment: null, identifier: ORDER, show_in_groundtally_app: true },
        'form',
      ),
    there: () => worker.work.messages.all().map(({ comment }) => comment),
    corrected: ['First', 'Second'],
    isFinal: true,
    giveAway: () => worker.work.messages.change(latest(worker.work.messages), { userId: SAM }),
  },
  olderLeave: {
    at: { operation: 'addLeaveRequest' },
    async send(_app, text) {
      const { addLeaveRequest } = await import('#/data/queryapi/writes/profile')
      // Leave has no text either, so the day stands for it: 'First' is 2030-05-01 and 'Second'
      // 2030-05-02.
      const day = `2030-05-0${texts.indexOf(text) + 1}`
      const days = { start_datetime: `${day}T00:00:00`, end_datetime: `${day}T23:59:59` }
      const leave_type = { id: worker.work.leaveTypes.all()[0]!.id }
      return addLeaveRequest({ ...days, leave_type }, 'form')
    },
    // Character 9 of the start is the last digit of the day: '2030-05-02' gives 2, and so
    // `texts[1]`, 'Second'.
    there: () =>
      worker.work.leaveRequests
        .where(({ startAt }) => startAt.startsWith('2030-05-0'))
        .map(({ startAt }) => texts[Number(startAt[9]) - 1]!),
    corrected: ['First', 'Second'],
    isFinal: true,
    isOnly: true,
  },
  olderTimesheets: {
    at: { path: '/timesheets', method: 'POST' },
    send: (app, comments) => app.createTimesheets([{ ...samples.timesheet(), comments }], 'form'),
    there: () => worker.work.timesheets.all().map(({ comments }) => comments),
    corrected: ['Second'],
    waits: true,
  },
  order: {
    at: { operation: 'addOrder' },
    async send(_app, description) {
      const { addOrder } = await import('#/data/queryapi/writes/orders')
      // Set before the order is sent, and it replaces whatever modules this user had.
      worker.platform.people.user('ridgeline', MIA)!.modules = ['appordercreate']
      const days = { start_date: '2030-05-06', end_date: '2030-05-07' }
      return addOrder({ client: { id: 301 }, ...days, description }, 'form')
    },
    // The text is sent as the description and read back as the order's name.
    there: () => worker.work.orders.all().map(({ name }) => name),
    corrected: ['First', 'Second'],
    isFinal: true,
    isAnonymous: true,
  },
  orderDiary: {
    at: { operation: 'addSiteDiary' },
    userId: SAM,
    async send(_app, weather) {
      const { addSiteDiary } = await import('#/data/queryapi/writes/siteDiaries')
      const { orderRoles } = worker.work
      const [day, hours] = ['2024-05-06', { break_time: 0, allowances: [], work_items: [], assets: null }]
      const times = { start_time: '08:00', start_datetime: `${day}T08:00`, end_time: '12:00' }
      const task = orderRoles.find(({ orderId }) => orderId === ORDER)!.roleId
      const timesheet = { ...times, ...hours, end_datetime: `${day}T12:00`, user: MIA, task }
      // The signature is new at each send, so a repeated diary isn't the same byte for byte.
      const signatures = { client_signature_name: null, signature: ink(), signature_name: 'Sam' }
      const diary = { client: 301, project: undefined, order: ORDER, site_diary_date: day, weather }
      const rest = { material_transactions: [], notes: [], contact_emails: [], additional_answers: null }
      return addSiteDiary(
        { ...diary, ...signatures, ...rest, client_signature: null, timesheets: [timesheet] },
        600,
        '1700000000003',
      )
    },
    // Diaries without a submission are passed over; the weather carries the text.
    there: () =>
      worker.work.diaries
        .where(({ submission }) => !!submission)
        .map(({ manualWeather }) => manualWeather ?? ''),
    corrected: ['Second'],
    looksFirst: true,
    isOnly: true,
    // It is the timesheet inside the diary that gets another author here, not the diary.
    // `modifiedBy` is emptied too, so that no other name is left on it.
    giveAway: () => {
      const { timesheets } = worker.work
      timesheets.change(latest(timesheets), { createdBy: WES, modifiedBy: null })
    },
  },
  photoDocket: {
    at: { operation: 'addDocket' },
    async send(_app, comments) {
      const { addDocket } = await import('#/data/queryapi/writes/docketDocuments')
      return addDocket({ image: { data: btoa('paper'), filename: '1.png' }, comments }, 'form')
    },
    there: () => worker.work.capturedDockets.all().map(({ comments }) => comments ?? ''),
    corrected: ['First', 'Second'],
    isUntold: true,
  },
  proof: {
    at: { operation: 'uploadCompetency' },
    async send(_app, primary) {
      const { uploadCompetency } = await import('#/data/queryapi/writes/documents')
      const { id: value } = worker.work.qualifications.find(({ kind }) => kind === 'competency')!
      const dates = { issueDate: '2026-05-04', expiryDate: '2027-05-04', email: 'office@example.com' }
      const attachment = { url: '', s3Path: 'demo/card.png' }
      const request = { compliance: { primary, value }, attachment, ...dates }
      // This write resolves or rejects, while the tests look at `success`, so both outcomes are
      // turned into that form.
      return uploadCompetency(request, 'form').then(
        () => ({ success: true }),
        () => ({ success: false }),
      )
    },
    there: () => worker.platform.outbox.map(({ subject }) => subject),
    corrected: ['First', 'Second'],
    isUntold: true,
  },
}

/** What the user is told and asked. They say OK to all of it, but for the entries of others. */
let asked: (string | undefined)[] = []
/**
 * When true, the question about an equal entry is answered with cancel, as by a user who says that
 * it isn't theirs.
 */
let ofOthers = false
let stop = () => {}
async function answerAll() {
  const { DialogStore } = await import('#/state/stores/DialogStore')
  asked = []
  ofOthers = false
  // Runs again whenever another dialog is shown, notes its title and answers it at once, so that a
  // send which waits for the user can go on.
  stop = autorun(() => {
    const { shown } = DialogStore
    if (!shown) return
    asked.push(shown.settings.title)
    if (ofOthers && shown.settings.title === 'sendOnce.equal.title') DialogStore.cancel(shown)
    else void DialogStore.confirm(shown)
  })
}

beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())
afterEach(() => {
  stop()
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

// All rows are played against both kinds of server. The platform's flags and the app's environment
// variable are set together before each test, as app and servers must agree on write keys.
describe.each([{ takesWriteKeys: true }, { takesWriteKeys: false }])('servers: %o', ({ takesWriteKeys }) => {
  beforeEach(() => {
    worker.platform.takesWriteKeys = takesWriteKeys
    worker.platform.isPlain = !takesWriteKeys
    vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', takesWriteKeys ? 'yes' : 'no')
  })

  describe.each(Object.entries(rows))('%s', (_name, row) => {
    // Leaves out records that the tests didn't write, such as those the tables hold from the
    // start.
    const said = () => row.there().filter((text) => texts.includes(text))
    // The fault holds for one matching request, so the next try gets through.
    const fail = (how: object) => worker.platform.fail({ ...row.at, ...how, times: 1 })
    // Signs in, then starts answering dialogs. `asked` begins empty here, so after a second
    // opening it holds only what was asked since.
    const open = async () => {
      const app = await worker.open({ person: { tenantId: 'ridgeline', userId: row.userId ?? MIA } })
      await answerAll()
      return app
    }
    /** After a try that has arrived. */
    const sentAgain = row.isUntold && !takesWriteKeys ? ['First', 'First'] : ['First']

    test.each([
      { trouble: 'the answer is lost', how: { noAnswer: 'lost' }, expected: sentAgain },
      { trouble: 'the request is lost', how: { noAnswer: 'unsent' }, expected: ['First'] },
      { trouble: 'the server is busy', how: { status: 503 }, expected: ['First'] },
      { trouble: 'a hotspot shows its own page', how: { status: 200, body: '<html>' }, expected: ['First'] },
    ])('$trouble, and it is sent again', async ({ how, expected }) => {
      const app = await open()
      fail(how)
      // The first try mustn't pass for a success, even where it has reached the server; the user
      // has to know that it needs sending again.
      expect((await row.send(app, 'First')).success).not.toBe(true)
      expect(await row.send(app, 'First')).toMatchObject({ success: true })
      expect(said()).toEqual(expected)
    })

    test.each([{ body: '' }, { errors: ['Its crew can’t be told'] }])(
      'it has arrived, and its answer says %j',
      async (how) => {
        const app = await open()
        fail(how)
        const { success } = await row.send(app, 'First')
        // The app may take such an answer either way. If it reports success, one entry has to be
        // there; if not, a repeat has to work and leave what any repeat after an arrived try
        // leaves.
        if (!success) expect(await row.send(app, 'First')).toMatchObject({ success: true })
        expect(said()).toEqual(success ? ['First'] : sentAgain)
      },
    )

    // These rows are left out of the next test, which expects a lost answer to be made good within
    // the same send, without a question.
    const isToldAtOnce = row.looksFirst || (row.isUntold && !takesWriteKeys)
    test.skipIf(isToldAtOnce)('the answer is lost, and its user waits', async () => {
      const app = await open()
      app.waitForAnswers()
      fail({ noAnswer: 'lost' })
      expect(await row.send(app, 'First')).toMatchObject({ success: true })
      // Compared together: the entry is there once, and no dialog was shown.
      expect([said(), asked]).toEqual([['First'], []])
    })

    test('the page is loaded anew before it is sent again', async () => {
      const app = await open()
      fail({ noAnswer: 'lost' })
      await row.send(app, 'First')
      app.close()
      // The second send goes through a newly opened app, so nothing that the first one held only
      // in its own variables can help to recognise the repeat.
      expect(await row.send(await open(), 'First')).toMatchObject({ success: true })
      expect(said()).toEqual(sentAgain)
    })

    test.runIf(row.waits)('the connection goes before it is sent again', async () => {
      const app = await open()
      fail({ noAnswer: 'lost' })
      await row.send(app, 'First')
      app.goOffline()
      // Success without a connection means that the write was taken on to be sent later. `settled`
      // is awaited before counting, and nothing may have failed by then.
      expect(await row.send(app, 'First')).toMatchObject({ success: true })
      app.goOnline()
      await app.settled()
      expect([said(), app.failed()]).toEqual([['First'], []])
    })

    test('it is refused, corrected and sent again', async () => {
      const app = await open()
      // A refused write leaves nothing on the server, so only the corrected text is expected,
      // whatever the row's `corrected` says.
      fail({ status: 400 })
      await row.send(app, 'First')
      expect(await row.send(app, 'Second')).toMatchObject({ success: true })
      expect(said()).toEqual(['Second'])
    })

    test('the answer is lost, and it is corrected and sent again', async () => {
      const app = await open()
      fail({ noAnswer: 'lost' })
      await row.send(app, 'First')
      expect(await row.send(app, 'Second')).toMatchObject({ success: true })
      // Only rows with `isFinal` tell the user that the first has arrived. It can't be changed any
      // more there, so the correction becomes a second entry: a journal ends with 'First' and
      // 'Second', an older timesheet with just 'Second'.
      expect(asked.includes('sendOnce.arrived.title')).toBe(!!row.isFinal)
      expect(said()).toEqual(row.corrected)
    })

    // Where servers take write keys, nobody asks.
    const isAsked = (row.giveAway || row.isAnonymous) && !takesWriteKeys
    test.runIf(isAsked)('somebody else has made an equal one meanwhile', async () => {
      const app = await open()
      ofOthers = true
      fail({ noAnswer: 'lost' })
      await row.send(app, 'First')
      row.giveAway?.()
      // The user has said that the equal entry isn't theirs, so their own is made as well: two
      // journal entries. Where there can be only one, as with an order's diary, the send fails and
      // the one stays.
      expect(!!(await row.send(app, 'First')).success).toBe(!row.isOnly)
      expect(said()).toEqual(row.isOnly ? ['First'] : ['First', 'First'])
    })

    test('two taps at once, and another one later', async () => {
      const app = await open()
      // Taps at the same moment count as one. A tap after both have finished is meant as a new
      // entry, so it adds a second, except in rows with `isOnly`.
      await Promise.all([row.send(app, 'First'), row.send(app, 'First')])
      expect(said()).toEqual(['First'])
      await row.send(app, 'First')
      expect(said()).toEqual(row.isOnly ? ['First'] : ['First', 'First'])
    })
  })
})
