// @vitest-environment node
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { playOlderWorker } from '#/testing/playOlderWorker'
import { signShownDiary } from '#/testing/signShownDiary'
import { changeTimesheet } from '../../local-platform/world/timesheets'

/* What a supervisor changes in a diary belongs to them, on every way out, and takes back nobody else's work. */
const SAM = 12
/**
 * New diaries are begun for this order, and the tests find the server's record again by this id
 * together with today's date, since a new diary has no id of its own before it arrives there.
 */
const ORDER = 4101
/**
 * The key under which a begun diary is kept on the device. draftedEnd, the reopening by
 * loadSiteDiary and the direct edit of the stored drafts depend on this same key.
 */
const DRAFT = '1798800000001'
/**
 * One simulated world for all tests here: worker.work holds what the server has stored, and
 * worker.platform decides which requests fail, hang or lose their answer. Tests change worker.work
 * directly to play a colleague, so the open app hears nothing of it until it asks.
 */
const worker = playOlderWorker()

/**
 * Opens the app as Sam and returns its modules with a few helpers merged into one object. The
 * stored drafts are initialised before anything else is loaded, so a second open() in the same
 * test can find what the first one kept. With equal names, the later spread wins.
 */
async function open() {
  const app = await worker.open({ person: { tenantId: 'ridgeline', userId: SAM } })
  await app.SiteDiaryProgressStore.initialise()
  const parts = {
    ...(await import('./loading/loadSiteDiary')),
    ...(await import('./loading/newDiary')),
    ...(await import('./loading/drafts')),
    ...(await import('./loading/newest')),
    ...(await import('./models/SiteDiaryStore')),
    ...(await import('./models/SiteDiaryEditState')),
    ...(await import('./overlaps/OrderTaskWarningsStore')),
    ...(await import('./workers/crew')),
    ...(await import('./workers/allowances/workerAllowances')),
    ...(await import('./signing/sendSiteDiary')),
    ...(await import('./parts/backToList')),
    ...(await import('#/state/flags/featureFlags')),
    ...(await import('#/util/MessageService')),
    ...(await import('#/util/fileAt')),
  }
  const { SiteDiaryStore, SiteDiaryProgressStore } = { ...app, ...parts }
  return {
    ...app,
    ...parts,
    // Starts today's diary for ORDER under DRAFT and shows it. It rejects when the allocations
    // can't be loaded, so a test that makes that request fail has to expect the rejection here
    // rather than at signing.
    async begin() {
      const date = worker.work.today()
      await parts.prepareNewSiteDiary((await app.getOrder(ORDER))!, { date, savedId: DRAFT })
    },
    // A getter, so each app.order reads the store anew. After loadSiteDiary or backToList a value
    // taken earlier still belongs to the previous diary; tests that go on after reopening must
    // read app.order again.
    get order() {
      return SiteDiaryStore.selectedOrderStore!
    },
    /** The first worker's time in the first order task. */
    get block() {
      // Read anew at each access like order. It throws when the first task has no crew, so it
      // suits diaries whose first task still has somebody in it.
      return SiteDiaryStore.selectedOrderStore!.orderTasks[0]!.timeBlocks[0]!
    },
    // The end is in minutes since midnight: 840 is 14:00 and 777 is 12:57. An odd minute such as
    // 777 can't be mistaken for an end that the plan proposed. Start and break are not passed.
    setEnd(end: number) {
      const [orderTask] = SiteDiaryStore.selectedOrderStore!.orderTasks
      orderTask!.timeBlockStore.updateWorkerTime({ worker: orderTask!.timeBlocks[0]!.worker, time: { end } })
    },
    // Reads the draft in the progress store, not the page, so it tells what was kept apart from
    // what is shown. Without a draft under DRAFT the optional chain ends at once and gives
    // undefined.
    draftedEnd: () =>
      (SiteDiaryProgressStore.get(DRAFT) as ReturnType<typeof parts.listSiteDiaryDrafts>[0] | null)?.item
        .orderTasks[0]!.timeBlocks[0]!.time.end,
    // Signs as a user would who reads the page again after being told of news. Only a refusal that
    // contains SEEN is followed by a second signing; other refusals are returned as they are. A
    // test about that first refusal therefore has to call signShownDiary itself, because sign()
    // would swallow it.
    async sign() {
      const signature = {
        supervisorName: 'Sam',
        supervisorSignature: ink,
        clientName: '',
        clientSignature: null,
      }
      // The signature has to be in the summary before the diary is sent. Tests that call
      // signShownDiary directly skip this step.
      SiteDiaryStore.setSummary({ signature })
      const signed = await signShownDiary()
      // What others have changed stands on the page by now, to be read and signed.
      return 'isChanged' in signed && signed.error.includes(SEEN) ? signShownDiary() : signed
    },
  }
}
/**
 * Declared below open(), which is fine because sign() reads it, and ink, only when a test runs; by
 * then the whole module has been evaluated.
 */
const SEEN = 'since you opened it'
/**
 * The shape of a refusal because of other people's changes. The text tells the two kinds apart:
 * SEEN for news that only has to be read, or the contested value itself, such as "6:30PM", where
 * both sides changed the same thing.
 */
const contested = (text: string) => ({
  success: false,
  error: expect.stringContaining(text),
  isChanged: true,
})
const ink = 'data:image/png;base64,AAAA'

// The void matters: Vitest treats a function returned from beforeEach as its cleanup, and a mock
// is a function, so returning it would have it called after the test.
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())
// Undoes what the test about servers without write keys sets. Doing it here rather than at the end
// of that test keeps the setting from reaching later tests when one of its assertions fails.
afterEach(() => {
  vi.unstubAllEnvs()
  worker.platform.takesWriteKeys = true
})

/** One that was handed in, with nothing approved in it. */
function signedDiary() {
  // Picks the first submitted diary that has timesheets, so the tests have both a signature and
  // hours to change. The id is returned as a string for loadSiteDiary; lookups in worker.work need
  // Number(id).
  const { diaries, timesheets } = worker.work
  const diary = diaries.find(
    ({ id, submission }) =>
      !!submission && timesheets.where(({ siteDiaryId }) => siteDiaryId === id).length > 0,
  )!
  // A function rather than a list, so that each call sees the timesheets as they are now,
  // including those that signing has added or removed.
  const ofDiary = () => timesheets.where(({ siteDiaryId }) => siteDiaryId === diary.id)
  // Approval is taken off because an approved diary shows what was approved and holds back local
  // changes, which would leave these tests nothing to sign.
  ofDiary().forEach(({ id }) => timesheets.change(id, { isApproved: false }))
  return {
    id: String(diary.id),
    ofDiary,
    notes: () => diaries.need(diary.id).notes.map((note) => note.description),
  }
}
/** Else the workers' own hours would overlap those of a new diary. */
function clearToday() {
  // Removes today's timesheets of all workers, not only of those in the new diary's crew. It has
  // to run before begin(), which loads the hours that the diary starts from.
  const { timesheets } = worker.work
  timesheets.where(({ date }) => date === worker.work.today()).forEach(({ id }) => timesheets.remove(id))
}
/**
 * Replaces hours and minutes in a timestamp and leaves its date, seconds and offset alone:
 * at('2027-05-03T15:00:00', '18:30') gives '2027-05-03T18:30:00'. A text without a time after "T"
 * comes back unchanged.
 */
const at = (time: string, hours: string) => time.replace(/T\d\d:\d\d/, `T${hours}`)

test('signing again sends what was changed here, over what others have written since', async () => {
  const app = await open()
  const { diaries, timesheets, needUser } = worker.work
  const { id, ofDiary, notes } = signedDiary()
  await app.loadSiteDiary(id)
  const [hours] = ofDiary()
  const [entry] = hours!.entries
  // needUser was taken off worker.work by destructuring, so it needs call() to get its object
  // back. The change is made as Sam, but outside the open app, which must treat it as news all the
  // same.
  changeTimesheet(worker.work, needUser.call(worker.work, SAM), hours!.id, {
    entries: [{ ...entry!, endAt: at(entry!.endAt!, '18:30') }],
  })
  const before = notes()
  diaries.change(Number(id), {
    notes: [...diaries.need(Number(id)).notes, { id: 1, description: 'Gate is open', attachment: null }],
  })
  app.order.addNote({ id: '_1', description: 'Crane is late', attachment: null })
  // Signs once on purpose. The refusal is what is tested here, and sign() would go on to the
  // second signing by itself.
  expect(await signShownDiary()).toMatchObject(contested(SEEN))
  const shown = app.order.orderTasks.flatMap(({ timeBlocks }) => timeBlocks.map(({ time }) => time.end))
  // 18:30 is 18 × 60 + 30 = 1110 minutes. The refused signing has already brought the new hours
  // onto the page, so that the next signature is given under them.
  expect(shown).toContain(1110)
  expect(await app.sign()).toEqual({ success: true })
  // Both notes have to survive: sending only the page as it was opened would lose "Gate is open",
  // and taking only the server's list would lose "Crane is late".
  expect(notes()).toEqual([...before, 'Gate is open', 'Crane is late'])
  expect(timesheets.need(hours!.id).entries[0]!.endAt!.slice(11, 16)).toBe('18:30')
})

test('ink that was drawn under other hours signs nothing, also when the page shows the newest since', async () => {
  const app = await open()
  const { id, ofDiary } = signedDiary()
  await app.loadSiteDiary(id)
  // Keeps the content that was on the page when the ink was drawn. After the refresh below the
  // page equals the server again, so this older content is the only sign that the signature
  // belongs to other hours.
  const seen = app.contentOf(app.SiteDiaryStore.open!.diary)
  const [hours] = ofDiary()
  const [entry] = hours!.entries
  worker.work.timesheets.change(hours!.id, { entries: [{ ...entry!, endAt: at(entry!.endAt!, '18:30') }] })
  // Somebody comes back to the window while "Confirm Submission" is open.
  await app.refreshOpenDiary()
  const before = worker.work.diaries.need(Number(id))
  expect(await app.sendSiteDiary([], seen)).toMatchObject(contested(SEEN))
  expect(worker.work.diaries.need(Number(id))).toEqual(before)
})

test('where others have changed the same, its user is told, and decides by signing once more', async () => {
  const app = await open()
  const { id, ofDiary } = signedDiary()
  await app.loadSiteDiary(id)
  const [hours] = ofDiary()
  const [entry] = hours!.entries
  // Finds the block of the very worker whose timesheet is changed on the server below. Both sides
  // must touch the same person's end time, otherwise the changes would simply be joined and nobody
  // would have to decide.
  const isMine = ({ worker: { id: userId } }: { worker: { id: number } }) => userId === hours!.userId
  const orderTask = app.order.orderTasks.find(({ timeBlocks }) => timeBlocks.some(isMine))!
  orderTask.timeBlockStore.updateWorkerTime({
    worker: orderTask.timeBlocks.find(isMine)!.worker,
    time: { end: 840 },
  })
  worker.work.timesheets.change(hours!.id, { entries: [{ ...entry!, endAt: at(entry!.endAt!, '18:30') }] })
  const end = () =>
    ofDiary()
      .find((one) => one.id === hours!.id)!
      .entries[0]!.endAt!.slice(11, 16)

  // Here the page says 14:00 (840) and the server 18:30. The refusal names the other value, and
  // the stored end is still 18:30 afterwards. Only the next, explicit signing puts 14:00 in its
  // place.
  expect(await app.sign()).toMatchObject(contested('6:30PM'))
  expect(end()).toBe('18:30')
  expect(await app.sign()).toEqual({ success: true })
  expect(end()).toBe('14:00')
})

test('what is added is there once, also when the first answer was lost', async () => {
  const app = await open()
  const { id, notes } = signedDiary()
  const { materials, materialTransactions } = worker.work
  const items = () => materialTransactions.where(({ siteDiaryId }) => siteDiaryId === Number(id)).length
  await app.loadSiteDiary(id)
  const before = [items(), notes().length]
  const [material] = materials.all()
  const rest = { rate: 2, asset: null, supplier: null, comments: 'Late', docket: null }
  app.order.addMaterialTransaction({ id: '_1', material: material!, quantity: 5, ...rest })
  app.order.addNote({ id: '_2', description: 'Crane is late', attachment: null })
  // With 'lost' the request is carried out and only its answer goes missing; with 'unsent' the
  // server never gets it. Here the item and the note are stored although both signings report
  // failure, so the third must recognise them instead of adding them again.
  worker.platform.fail({ operation: 'updateSiteDiary', noAnswer: 'lost', times: 2 })
  expect([(await app.sign()).success, (await app.sign()).success]).toEqual([false, false])
  expect(await app.sign()).toEqual({ success: true })
  expect([items(), notes().length]).toEqual(before.map((count) => count + 1))
})

test('what became of a lost answer is found out while its user waits', async () => {
  const app = await open()
  // With this call a single sign() succeeds despite a lost answer, because the app finds out the
  // outcome before it returns. Without it, as in the test above, the same trouble makes sign()
  // report failure and its user has to sign again.
  app.waitForAnswers()
  clearToday()
  await app.begin()
  const signed = () =>
    worker.work.diaries.where(
      ({ orderId, date, submission }) => orderId === ORDER && date === worker.work.today() && !!submission,
    )
  worker.platform.fail({ operation: 'submitSiteDiary', noAnswer: 'lost', times: 1 })
  expect(await app.sign()).toEqual({ success: true })
  // Exactly one record: sending the new diary a second time after the lost answer would show up
  // here as a duplicate or as an error.
  expect(signed()).toHaveLength(1)
  await app.loadSiteDiary(String(signed()[0]!.id))
  app.order.addNote({ id: '_1', description: 'Crane is late', attachment: null })
  worker.platform.fail({ operation: 'updateSiteDiary', noAnswer: 'lost', times: 1 })
  expect(await app.sign()).toEqual({ success: true })
  expect(signed().flatMap(({ notes }) => notes.map(({ description }) => description))).toEqual([
    'Crane is late',
  ])
})

/** By somebody else. */
function addElsewhere(id: string, quantity: number) {
  const { materials, materialTransactions } = worker.work
  // Copies an existing item of the diary, so there has to be one. Its id is dropped for the store
  // to give a new one, and the later spreads replace links and values. Material, rate and comment
  // equal those the tests enter themselves; only the quantity tells a colleague's item from one's
  // own.
  const { id: _id, ...any } = materialTransactions.find(({ siteDiaryId }) => siteDiaryId === Number(id))!
  const links = { assetId: null, supplierId: null, capturedDocketIds: [] }
  const said = { materialId: materials.all()[0]!.id, quantity, rate: 2, comments: 'Late' }
  materialTransactions.add({ ...any, ...links, ...said })
}

test('what was corrected after a lost answer takes the place of what has arrived', async () => {
  const app = await open()
  const { id, notes, ofDiary } = signedDiary()
  const { materials, materialTransactions } = worker.work
  await app.loadSiteDiary(id)
  const [orderTask] = app.order.orderTasks
  // Items, notes and hours as three lists in a fixed order. The expectation at the end relies on
  // that order to append one new row to each.
  const atServer = () => [
    materialTransactions.where(({ siteDiaryId }) => siteDiaryId === Number(id)).map((one) => one.quantity),
    notes(),
    ofDiary().map(({ userId, entries }) => `${userId} ${entries[0]!.endAt!.slice(11, 16)}`),
  ]
  const rest = { rate: 2, asset: null, supplier: null, comments: 'Late', docket: null }
  const item = { id: '_1', material: materials.all()[0]!, quantity: 5, ...rest }
  app.order.addMaterialTransaction(item)
  app.order.addNote({ id: '_2', description: 'Crane is late', attachment: null })
  await app.addToCrew(orderTask!, { id: 14, name: 'Wes', avatar: null })
  const { diaries } = worker.work
  const gate = { id: 1, description: 'Gate is open', attachment: null }
  diaries.change(Number(id), { notes: [...diaries.need(Number(id)).notes, gate] })
  addElsewhere(id, 4)
  // Taken after the colleague's note and item were added, so these count as rows that must remain
  // untouched.
  const before = atServer()
  worker.platform.fail({ operation: 'updateSiteDiary', noAnswer: 'lost', times: 1 })
  expect((await app.sign()).success).toBe(false)
  // The server already holds quantity 5, though the app was told of a failure. The correction must
  // change that row to 7; treating the item as new would leave both 5 and 7.
  app.order.updateMaterialTransaction({ ...item, quantity: 7 })
  const { worker: wes } = orderTask!.getWorkerTimeBlock(14)!
  orderTask!.timeBlockStore.updateWorkerTime({ worker: wes, time: { end: 700 } })
  expect(await app.sign()).toEqual({ success: true })
  // Each list may grow by one row: quantity 7, the note, and worker 14 ending at 11:40, which is
  // 700 minutes. A second row for any of them means that something sent earlier wasn't recognised.
  expect(atServer()).toEqual(before.map((rows, at) => [...rows, [7, 'Crane is late', '14 11:40'][at]]))
})

const picture = { name: 'crane.png', s3Path: 'demo/a.png' }
type OpenDiary = Awaited<ReturnType<typeof open>>
/**
 * One change to try under each trouble. Without correct, the same content is simply signed again.
 * The left part names only what differs from the defaults in the final check: weather "Cold", no
 * answers and no additional notes.
 */
interface Correction {
  /** What goes out with the answers that are lost, and what its user makes of it then. */
  first(app: OpenDiary): void
  correct?(app: OpenDiary): void
  /** Beside what was there before. */
  left: unknown
}
const corrections: Record<string, Correction> = {
  'a note': {
    first: ({ order }) => order.addNote({ id: '_1', description: 'Crane is late', attachment: picture }),
    left: { notes: ['Crane is late'] },
  },
  'a photo for a note that was there': {
    // Needs a diary that already has a note. Nothing is expected to be left over, because the
    // photo belongs to the existing note; a mistaken second copy would appear as an additional
    // one.
    first: ({ order }) => order.updateNote({ ...order.notes[0]!, attachment: picture }),
    left: {},
  },
  'a note in other words': {
    first: ({ order }) => order.addNote({ id: '_1', description: 'Crane is late', attachment: null }),
    // Takes the last note as the page shows it at that moment instead of relying on the id '_1',
    // because in half of the cases the app has been restarted in between.
    correct: ({ order }) => order.updateNote({ ...order.notes.at(-1)!, description: 'Crane came at ten' }),
    left: { notes: ['Crane came at ten'] },
  },
  'an answer': {
    first: ({ order }) => order.setAdditionalAnswers([{ field_id: 1, value: 'Two' }]),
    correct: ({ order }) => order.setAdditionalAnswers([{ field_id: 1, value: 'Three' }]),
    left: { answers: [{ field_id: 1, value: 'Three' }] },
  },
  'what was there before': {
    // The diary starts with "Cold", "Hot" reaches the server without an answer, and then the user
    // goes back to "Cold". Compared with the diary as it was opened nothing has changed, so the
    // app must remember what it sent, or "Hot" would stay on the server.
    first: ({ SiteDiaryStore }) => SiteDiaryStore.setSummary({ weather: 'Hot' }),
    correct: ({ SiteDiaryStore }) => SiteDiaryStore.setSummary({ weather: 'Cold' }),
    left: {},
  },
}

const troubles = [
  { trouble: 'two lost answers', lost: 2, isRestarted: false },
  { trouble: 'a lost answer and a restart', lost: 1, isRestarted: true },
]
// Crosses both troubles with the five corrections, giving ten cases. Spreading the trouble first
// and the correction second is harmless, since they share no keys.
test.each(
  troubles.flatMap((trouble) =>
    Object.entries(corrections).map(([what, correction]) => ({ what, ...trouble, ...correction })),
  ),
)(
  'after $trouble $what is there as it was left, and once',
  async ({ lost, isRestarted, first, correct, left }) => {
    let app = await open()
    const { id, notes } = signedDiary()
    const { diaries } = worker.work
    // Fixes the starting point for all cases, as the final check expects "Cold" and no answers
    // unless a correction says otherwise. It must come before the diary is loaded, or it would
    // count as somebody else's change.
    diaries.change(Number(id), { manualWeather: 'Cold', answers: null })
    await app.loadSiteDiary(id)
    const before = notes()
    // Its upload has said so.
    app.noteSentFile(picture.s3Path)
    first(app)
    worker.platform.fail({ operation: 'updateSiteDiary', noAnswer: 'lost', times: lost })
    for (let time = 0; time < lost; time++) expect((await app.sign()).success).toBe(false)
    // After a restart nothing in memory is left of the first app. The correction is made in the
    // second one, on the diary as it is loaded again.
    if (isRestarted) {
      app.close()
      app = await open()
      await app.loadSiteDiary(id)
    }
    correct?.(app)
    expect(await app.sign()).toEqual({ success: true })
    const { manualWeather: weather, answers } = diaries.need(Number(id))
    // Only notes beyond the number that was there before are compared, so the cases don't depend
    // on the diary's existing notes. A duplicate would lengthen this list.
    expect({
      weather,
      answers: JSON.parse(answers ?? 'null') as unknown,
      notes: notes().slice(before.length),
    }).toEqual({ weather: 'Cold', answers: null, notes: [], ...(left as object) })
  },
)

test('an answer to a question that others have answered meanwhile is not dropped in silence', async () => {
  const app = await open()
  const { id } = signedDiary()
  const { diaries } = worker.work
  const answers = (value: string) => [{ field_id: 1, value }]
  diaries.change(Number(id), { answers: null })
  await app.loadSiteDiary(id)
  app.order.setAdditionalAnswers(answers('Two'))
  diaries.change(Number(id), { answers: JSON.stringify(answers('Three')) })
  // Both sides answered field 1, "Two" here and "Three" there. The first signing has to say so
  // instead of silently keeping either. The second counts as the user's decision, and "Two" is
  // stored.
  expect(await app.sign()).toMatchObject(contested('Additional questions'))
  expect(await app.sign()).toEqual({ success: true })
  expect(diaries.need(Number(id)).answers).toBe(JSON.stringify(answers('Two')))
})

test('an answer in other words than the stored one goes out at once, and as a whole', async () => {
  const app = await open()
  const { id } = signedDiary()
  const { diaries } = worker.work
  // The stored answer has a label and no type, the new one a type and no label. The app must
  // replace it as a whole; merging the two field by field would leave the old label "No" beside
  // the value "Yes".
  diaries.change(Number(id), { answers: JSON.stringify([{ field_id: 1, value: 'No', label: 'No' }]) })
  await app.loadSiteDiary(id)
  const answers = [{ field_id: 1, '$type:radio': 1, value: 'Yes', other: '' }]
  app.order.setAdditionalAnswers(answers)
  // Signed once without the retry of sign(), so a needless refusal over the different form of the
  // answer would fail the test.
  expect(await signShownDiary()).toEqual({ success: true })
  expect(diaries.need(Number(id)).answers).toBe(JSON.stringify(answers))
})

test('what was given up after a lost answer takes nothing back from others later', async () => {
  const app = await open()
  const { id } = signedDiary()
  const { diaries } = worker.work
  const choose = (manualWeather: string) => diaries.change(Number(id), { manualWeather })
  await app.loadSiteDiary(id)
  app.SiteDiaryStore.setSummary({ weather: 'Hot' })
  worker.platform.fail({ operation: 'updateSiteDiary', noAnswer: 'lost', times: 1 })
  expect((await app.sign()).success).toBe(false)
  // Giving up the draft must also forget that "Hot" was sent. Then others choose "Cold", the diary
  // is opened, and others choose "Hot" again. If the old sending were still remembered, this "Hot"
  // could pass for the user's own and be set back to "Cold".
  app.dropDraft(id)
  choose('Cold')
  await app.loadSiteDiary(id)
  choose('Hot')
  expect(await app.sign()).toEqual({ success: true })
  expect(diaries.need(Number(id)).manualWeather).toBe('Hot')
})

test('whoever signs a diary that was deleted meanwhile is told', async () => {
  const app = await open()
  const { id } = signedDiary()
  await app.loadSiteDiary(id)
  worker.work.diaries.remove(Number(id))
  expect(await app.sign()).toMatchObject({ success: false, error: expect.any(String) })
})

test('an equal delivery that somebody else has added is not taken for one that never arrived', async () => {
  const app = await open()
  const { id } = signedDiary()
  const { materials, materialTransactions } = worker.work
  const ofDiary = () => materialTransactions.where(({ siteDiaryId }) => siteDiaryId === Number(id))
  await app.loadSiteDiary(id)
  const before = ofDiary().map(({ quantity }) => quantity)
  const [material] = materials.all()
  const rest = { material: material!, rate: 2, asset: null, supplier: null, comments: 'Late', docket: null }
  app.order.addMaterialTransaction({ id: '_1', quantity: 5, ...rest })
  app.order.addMaterialTransaction({ id: '_2', quantity: 6, ...rest })
  // Unlike a lost answer, this request never gets to the server, so neither item is stored. The
  // colleague's equal item of quantity 5 then appears, and looks just like one's own first item
  // having arrived.
  worker.platform.fail({ operation: 'updateSiteDiary', noAnswer: 'unsent', times: 1 })
  expect((await app.sign()).success).toBe(false)
  addElsewhere(id, 5)
  expect(await app.sign()).toEqual({ success: true })
  // Both fives have to be there, the colleague's and one's own. Matching by content alone would
  // drop the second and give 5, 6.
  expect(ofDiary().map(({ quantity }) => quantity)).toEqual([...before, 5, 5, 6])
})

test('a new diary never takes the place of one that was signed meanwhile', async () => {
  const app = await open()
  clearToday()
  await app.begin()
  const [first, ...others] = app.order.orderTasks
  // Marks only the first task as gone through. That decides what happens once a colleague's diary
  // turns up: this crew is kept, while the merely planned crews of the other tasks are not.
  first!.setIsAllocated(true)
  const crew = first!.timeBlocks.map(({ worker: { name } }) => name)
  // A copy of a signed diary without its id, moved to this order and day. It gets a new id, so no
  // timesheet belongs to it: the colleague has signed the day but told nothing of any crew.
  const { id: _id, ...signed } = worker.work.diaries.find(({ submission }) => !!submission)!
  const diary = worker.work.diaries.add({
    ...signed,
    orderId: ORDER,
    date: worker.work.today(),
    notes: [{ id: 1, description: 'By a colleague', attachment: null }],
  })
  app.order.addNote({ id: '_1', description: 'Crane is late', attachment: null })
  expect(await signShownDiary()).toMatchObject(contested(SEEN))
  expect(worker.work.diaries.need(diary.id).notes).toHaveLength(1)

  const both = ['By a colleague', 'Crane is late']
  const expectBoth = () => {
    expect(app.order.notes.map(({ description }) => description)).toEqual(both)
    expect(app.order.orderTasks[0]!.timeBlocks.map(({ worker: { name } }) => name)).toEqual(crew)
    // Nobody has gone through the hours of the others.
    expect(others.length).toBeGreaterThan(0)
    // The planned hours are gone from the other tasks, because the signed diary has none for them
    // and nobody here confirmed them. Keeping them would add hours to the signed day that no one
    // has vouched for.
    expect(app.order.orderTasks.slice(1).flatMap(({ timeBlocks }) => timeBlocks)).toEqual([])
  }
  expectBoth()
  // The same for whoever opens that one; a look at it takes nothing from the draft.
  await app.saveSiteDiaryDraft()
  app.backToList()
  // Opens the signed diary by its own id instead of the draft's. The draft of the same day has to
  // be found from there as well, and there must still be just one of it.
  await app.loadSiteDiary(String(diary.id))
  expectBoth()
  expect([app.openEditing()!.isDraft, app.listSiteDiaryDrafts().length]).toEqual([true, 1])
  expect(await app.sign()).toEqual({ success: true })
  expect(app.listSiteDiaryDrafts()).toEqual([])
  expect(worker.work.diaries.need(diary.id).notes.map(({ description }) => description)).toEqual(both)
})

test('a new diary that was corrected after a lost answer takes back nobody else’s work', async () => {
  const app = await open()
  clearToday()
  await app.begin()
  app.order.addNote({ id: '_1', description: 'Crane is late', attachment: null })
  // The diary is stored, but the app is told that signing failed. The next signing must recognise
  // that record as its own and change it, without dropping the note that a colleague has added to
  // it since.
  worker.platform.fail({ operation: 'addSiteDiary', noAnswer: 'lost', times: 1 })
  expect((await app.sign()).success).toBe(false)
  const { diaries } = worker.work
  const signed = diaries.find(({ orderId, date }) => orderId === ORDER && date === worker.work.today())!
  const gate = { id: 1, description: 'Gate is open', attachment: null }
  diaries.change(signed.id, { notes: [...signed.notes, gate] })
  // The page still calls the note '_1', whatever id the server gave it, so the correction has to
  // be matched to the stored note. Otherwise both wordings would remain.
  app.order.updateNote({ id: '_1', description: 'Crane came at ten', attachment: null })
  expect(await app.sign()).toEqual({ success: true })
  const notes = diaries.need(signed.id).notes.map(({ description }) => description)
  expect(notes.sort()).toEqual(['Crane came at ten', 'Gate is open'])
})

test('a new diary is still its user’s own when a correction of its hours was lost on the way', async () => {
  const app = await open()
  clearToday()
  await app.begin()
  worker.platform.fail({ operation: 'addSiteDiary', noAnswer: 'lost', times: 1 })
  expect((await app.sign()).success).toBe(false)
  app.setEnd(840)
  // This signing already goes out as an update, because the record from the lost first answer is
  // recognised as the user's own. The update itself never arrives, and the app must not then take
  // the stored hours for a colleague's; the last signing has to bring 14:00 (840).
  worker.platform.fail({ operation: 'updateSiteDiary', noAnswer: 'unsent', times: 1 })
  expect((await app.sign()).success).toBe(false)
  const { worker: person } = app.block
  expect(await app.sign()).toEqual({ success: true })
  const [timesheet] = worker.work.timesheets.where(
    ({ userId, date }) => userId === person.id && date === worker.work.today(),
  )
  expect(timesheet!.entries[0]!.endAt!.slice(11, 16)).toBe('14:00')
})

test('a diary that never arrived is not taken for the one that a colleague has signed in its record', async () => {
  const app = await open()
  vi.spyOn(app.FeatureFlags.appEnableQuantities, 'isEnabled').mockReturnValue(true)
  clearToday()
  await app.begin()
  worker.platform.fail({ operation: 'submitSiteDiary', noAnswer: 'unsent', times: 1 })
  expect((await app.sign()).success).toBe(false)
  const { diaries } = worker.work
  // The record exists although the signing never arrived: with quantities enabled it is begun by a
  // separate request.
  const { id } = diaries.find(({ orderId, date }) => orderId === ORDER && date === worker.work.today())!
  // Who reports work completed begins the record.
  const at = worker.work.stamp()
  // The record was created by Sam but is signed by user 14. Who created it therefore proves
  // nothing about whose signature it carries, and the app must not report its own signing as done.
  diaries.change(id, { createdBy: SAM, modifiedAt: at, submission: { at, userId: 14, signature: ink } })
  expect(await signShownDiary()).toMatchObject(contested(SEEN))
  // The draft has to outlive the refusal, as nothing of it is on the server.
  expect(app.draftedEnd()).toBeDefined()
})

test('a colleague who signs the same hours of workers is not taken for oneself, at servers without write keys', async () => {
  // The setting for the app and the one for the platform belong together, and both are made before
  // open(). Without write keys the app can't ask whether its own request arrived and has to judge
  // by the content of the records.
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', 'no')
  worker.platform.takesWriteKeys = false
  const app = await open()
  vi.spyOn(app.FeatureFlags.siteDiaryAllowWorkerTimesheets, 'isEnabled').mockReturnValue(true)
  await app.begin()
  const { timesheets, diaries } = worker.work
  const crew = app.order.orderTasks.flatMap(({ timeBlocks }) => timeBlocks)
  // Timesheets that workers have written themselves exist before the diary is signed. The crew is
  // then cut down to these people, so a colleague's diary can hold exactly the same timesheets as
  // this one.
  const own = crew.flatMap(({ timesheet }) => timesheet?.id ?? [])
  expect(own.length).toBeGreaterThan(0)
  // Only those who have written their hours themselves.
  for (const orderTask of app.order.orderTasks)
    for (const { timesheet, worker: person } of orderTask.timeBlocks)
      if (!timesheet) orderTask.removeWorkerTime(person.id)
  app.order.addNote({ id: '_1', description: 'Crane is late', attachment: null })
  worker.platform.fail({ operation: 'addSiteDiary', noAnswer: 'unsent', times: 1 })
  expect((await app.sign()).success).toBe(false)
  const { id: _id, ...any } = diaries.find(({ submission }) => !!submission)!
  const submission = { at: worker.work.stamp(), userId: 14, signature: ink }
  const day = { orderId: ORDER, date: worker.work.today(), notes: [] }
  const diary = diaries.add({ ...any, ...day, createdBy: 14, submission })
  // Puts the very same timesheets into the colleague's diary with their hours unchanged. Equal
  // hours must not be read as proof that one's own signing arrived; the missing note shows that it
  // did not.
  for (const id of own) timesheets.change(id, { siteDiaryId: diary.id, modifiedBy: 14 })
  expect(await signShownDiary()).toMatchObject(contested(SEEN))
  expect(await app.sign()).toEqual({ success: true })
  expect(diaries.need(diary.id).notes.map(({ description }) => description)).toEqual(['Crane is late'])
})

test('the hours that a supervisor has corrected stay, until their worker changes them', async () => {
  const app = await open()
  vi.spyOn(app.FeatureFlags.siteDiaryAllowWorkerTimesheets, 'isEnabled').mockReturnValue(true)
  await app.begin()
  const { allocation, worker: person } = app.block
  const known = worker.work.timesheets.where(({ allocationId }) => allocationId === allocation!.id)
  const { startAt } = worker.work.shifts.need(worker.work.allocations.need(allocation!.id).shiftId)
  const activityId = worker.work.activities.all()[0]!.id
  const entries = (end: string) => [
    { id: 1, activityId, startAt: at(startAt, '05:00'), endAt: at(startAt, end), minutes: null },
  ]
  // Uses the worker's own timesheet for this allocation or adds one. The helper is imported only
  // when there is none.
  const own =
    known[0] ??
    (await import('../../local-platform/world/timesheets')).addTimesheet(
      worker.work,
      worker.work.needUser(person.id),
      { userId: person.id, date: worker.work.today(), allocationId: allocation!.id },
    )
  // Saves, leaves and opens the draft again, then returns the end and whether the task still
  // counts as gone through. The block is looked up by worker instead of by position, from the
  // reloaded order.
  const reopen = async () => {
    await app.saveSiteDiaryDraft()
    app.backToList()
    await app.loadSiteDiary(DRAFT)
    const [orderTask] = app.order.orderTasks
    return [orderTask!.getWorkerTimeBlock(person.id)!.time.end, orderTask!.isAllocated]
  }
  const [orderTask] = app.order.orderTasks
  orderTask!.setIsAllocated(true)
  worker.work.timesheets.change(own.id, { entries: entries('09:00') })
  // The worker wrote 09:00, which is 540 minutes, after the task had been marked. The new hours
  // are shown and the mark is taken back, since it was given under other hours.
  expect(await reopen()).toEqual([540, false])
  app.order.orderTasks[0]!.setIsAllocated(true)
  app.order.orderTasks[0]!.timeBlockStore.updateWorkerTime({ worker: person, time: { end: 600 } })
  // The worker's timesheet hasn't changed since, so the supervisor's 600 (10:00) and the mark both
  // stay. The next change by the worker, to 11:00, wins again with 660 and clears the mark.
  expect(await reopen()).toEqual([600, true])
  worker.work.timesheets.change(own.id, { entries: entries('11:00') })
  expect(await reopen()).toEqual([660, false])
  // The same when the diary is open all the while.
  worker.work.timesheets.change(own.id, { entries: entries('12:00') })
  expect(await signShownDiary()).toMatchObject(contested(SEEN))
  const end = () => app.order.orderTasks[0]!.getWorkerTimeBlock(person.id)!.time.end
  expect(end()).toBe(720)
  // And after a first signing that never arrived.
  worker.work.timesheets
    .where(({ date, id }) => date === worker.work.today() && id !== own.id)
    .forEach(({ id }) => worker.work.timesheets.remove(id))
  // Even after a signing that failed, the worker's later change has to come through: 13:00 is 780.
  // Hours from the failed attempt must not pass for something already stored.
  worker.platform.fail({ operation: 'addSiteDiary', noAnswer: 'unsent', times: 1 })
  expect((await app.sign()).success).toBe(false)
  worker.work.timesheets.change(own.id, { entries: entries('13:00') })
  expect(await signShownDiary()).toMatchObject(contested(SEEN))
  expect(end()).toBe(780)
})

test('a failed request makes no empty diary', async () => {
  const app = await open()
  worker.platform.fail({ operation: 'getOrderAllocations', status: 500, times: 1 })
  await expect(app.begin()).rejects.toThrow('Nobody knows who works')
  // A failure while loading must leave neither a stored draft nor a diary on the page; otherwise
  // an empty crew could be signed. The request fails once, so beginning again works.
  expect([app.listSiteDiaryDrafts(), app.SiteDiaryStore.siteDiarySummary.id]).toEqual([[], null])
  await app.begin()
  expect(app.order.orderTasks.length).toBeGreaterThan(0)
})

test('a draft opens without a server, and without a word about it', async () => {
  const app = await open()
  await app.begin()
  app.backToList()
  const tell = vi.spyOn(app.MessageService, 'addMessage')
  app.goOffline()
  await app.loadSiteDiary(DRAFT)
  expect(app.order.orderTasks.length).toBeGreaterThan(0)
  expect(tell).not.toHaveBeenCalled()

  app.backToList()
  app.goOnline()
  // The server is reachable but takes 20 seconds for each of these requests. Opening must not wait
  // for them: the draft has to be shown in under 6 seconds. No count is given here, hence the
  // recover() at the end.
  for (const operation of ['getSettingValue', 'getOrderAllocations', 'getOverlappingActivities'])
    worker.platform.fail({ operation, delay: 20_000 })
  const begun = Date.now()
  await app.loadSiteDiary(DRAFT)
  expect(Date.now() - begun).toBeLessThan(6000)
  worker.platform.recover()
})

test('what was written or signed in another tab shows in this one, once, and what is written afterwards goes out', async () => {
  const app = await open()
  clearToday()
  await app.begin()
  const stop = app.followDraft()
  const { storageService, SiteDiaryProgressStore: drafts } = app
  // Plays the other tab by writing to the storage shared by both. The clone keeps the edit from
  // touching the stored object itself, and reload() then lets this tab read it.
  await storageService.changeItem('crew_timesheets_multisave', (stored) => {
    const { [DRAFT]: draft } = structuredClone(stored) as Record<
      string,
      ReturnType<typeof app.listSiteDiaryDrafts>[0]
    >
    draft!.item.orderTasks[0]!.timeBlocks[0]!.time.end = 777
    return { [DRAFT]: draft }
  })
  await drafts.reload()
  expect(app.block.time.end).toBe(777)
  const addNote = (id: string, description: string) =>
    app.order.addNote({ id, description, attachment: null })
  addNote('_1', 'Crane is late')
  app.order.orderTasks.forEach((orderTask) => orderTask.setIsAllocated(true))
  await app.saveSiteDiaryDraft()
  // A save in this tab must keep the 777 it took over from the other one, not write its earlier
  // end back.
  expect(app.draftedEnd()).toBe(777)

  // Signed there: the draft is gone.
  const { addSiteDiary } = await import('#/data/queryapi/writes/siteDiaries')
  const { buildSiteDiaryCreate } = await import('./models/diaryInput')
  const input = { ...buildSiteDiaryCreate(app.openEditing()!.diary), signature: ink }
  // Signs past the open app, straight through the write function. Emptying the stored drafts
  // afterwards is what the other tab would do on success, and it is the only hint that this tab
  // gets.
  expect(await addSiteDiary(input, app.SiteDiaryStore.utcOffset, 'another tab')).toEqual({ success: true })
  await storageService.changeItem('crew_timesheets_multisave', () => ({}))
  await drafts.reload()
  // Learning that the day was signed takes a request, so it happens some time after reload() has
  // returned. A note added before that would test a different path.
  await vi.waitFor(() => expect(app.openEditing()!.signedId).not.toBeNull())
  addNote('_2', 'Gate is open')
  expect(await app.saveSiteDiaryDraft()).toBe(true)
  expect(app.listSiteDiaryDrafts()).toHaveLength(1)
  expect(await app.sign()).toEqual({ success: true })
  const { notes } = worker.work.diaries.find(
    ({ orderId, date }) => orderId === ORDER && date === worker.work.today(),
  )!
  expect(notes.map(({ description }) => description)).toEqual(['Crane is late', 'Gate is open'])
  stop()
})

test('each change is on the device a moment later, and one that was taken back leaves nothing there', async () => {
  const app = await open()
  const { id } = signedDiary()
  const { SiteDiaryProgressStore: drafts, SiteDiaryStore } = app
  await app.loadSiteDiary(id)
  const stop = app.keepChanges()
  const { weather } = SiteDiaryStore.siteDiarySummary
  SiteDiaryStore.setSummary({ weather: 'Smokey' })
  // No test code saves here: keepChanges has to do it by itself within a second. Setting the
  // earlier weather again makes the diary equal to the opened one, and the draft must then be
  // removed rather than kept without a change.
  await vi.waitFor(() => expect(drafts.get(id)).not.toBeNull(), { timeout: 1000 })
  SiteDiaryStore.setSummary({ weather })
  await vi.waitFor(() => expect(drafts.get(id)).toBeNull(), { timeout: 1000 })
  stop()
})

test('a diary goes out with the weather that is on its way, and a silent service takes nothing from it', async () => {
  const app = await open()
  vi.spyOn(app.FeatureFlags.appEnableSiteDiaryWeather, 'isEnabled').mockReturnValue(true)
  const { findWeather } = await import('./weather/siteWeather')
  clearToday()
  await app.begin()
  // The first request fails, so findWeather must leave the known reading in place instead of
  // clearing it.
  worker.platform.fail({ path: '/weather', status: 500, times: 1 })
  const known = { measuredAt: '2027-01-01T00:00:00Z', temperature: 20, rain: 0, snow: 0 } as never
  app.order.setWeather([known])
  await findWeather(app.order)
  expect(app.order.weather).toEqual([known])

  worker.platform.fail({ path: '/weather', delay: 1500, times: 1 })
  // Deliberately not awaited: the answer takes 1.5 seconds and signing starts at once. More than
  // one stored reading proves that signing waited, because the known one alone would give a length
  // of 1.
  void findWeather(app.order)
  expect(await app.sign()).toEqual({ success: true })
  const { diaries } = worker.work
  const signed = diaries.find(({ orderId, date }) => orderId === ORDER && date === worker.work.today())!
  expect(signed.weather.length).toBeGreaterThan(1)
})

test('a break that is told by its times counts once', async () => {
  const app = await open()
  vi.spyOn(app.FeatureFlags.site_diary_activities, 'isEnabled').mockReturnValue(true)
  clearToday()
  await app.begin()
  const [orderTask] = app.order.orderTasks
  const { worker: person, activities } = app.block
  const date = worker.work.today()
  // Hides the outer at() within this test and builds the start and end of an activity on today's
  // date.
  const at = (start: string, end: string) => ({
    start_datetime: `${date}T${start}`,
    end_datetime: `${date}T${end}`,
  })
  const { defaultActivity, breakActivity } = app.SiteDiaryStore
  expect(activities).toHaveLength(1)
  const entries = [
    { ...at('07:00', '15:30'), activity: defaultActivity! },
    { ...at('12:00', '12:30'), activity: breakActivity! },
  ]
  orderTask!.timeBlockStore.updateActivities({ worker: person }, entries)
  // The same break is told twice, as an activity from 12:00 to 12:30 and as 30 minutes in the
  // time. From 07:00 to 15:30 are 510 minutes, less 30 gives the total of 480. Adding both
  // tellings would store 60 minutes of break.
  orderTask!.timeBlockStore.replaceWorkerTime({ worker: person, time: { break: 30, total: 480 } })
  expect(await app.sign()).toEqual({ success: true })
  const [timesheet] = worker.work.timesheets.where(
    ({ userId, date: day }) => userId === person.id && day === date,
  )
  const { breakMinutes } = await import('../../local-platform/world/hours')
  expect(breakMinutes(worker.work, timesheet!)).toBe(30)
})

test('the end of the session keeps what was typed', async () => {
  const app = await open()
  await app.begin()
  app.setEnd(777)
  const { tearDownSession, claimDevice } = await import('#/auth/tearDown')
  // The test never saves 777 itself, so ending the session has to. Nothing is listed while signed
  // out; the draft comes back once the same user has signed in, claimed the device and initialised
  // the store.
  await tearDownSession('refused', ['device', 'everyones', 'signIn'])
  expect(app.listSiteDiaryDrafts()).toEqual([])
  await app.signIn()
  await claimDevice('ridgeline', SAM)
  await app.SiteDiaryProgressStore.initialise()
  expect(app.draftedEnd()).toBe(777)
})

test('a full device keeps nobody in a diary', async () => {
  const app = await open()
  // Makes each write to IndexedDB fail as on a full disk. The spy sits on the shared prototype, so
  // it is taken off again at the end of the test.
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('The disk is full', 'QuotaExceededError')
  })
  clearToday()
  await app.begin()
  app.setEnd(777)
  // Saving reports false, yet the draft is still in memory with 777. Signing must work from there
  // and not depend on the failed write.
  expect([await app.saveSiteDiaryDraft(), app.draftedEnd()]).toEqual([false, 777])
  expect(await app.sign()).toEqual({ success: true })
  put.mockRestore()
})

test('whoever is taken out leaves no hours behind, and comes back with their timesheet', async () => {
  const app = await open()
  const { id, ofDiary } = signedDiary()
  const [first] = ofDiary()
  const [entry] = first!.entries
  const evening = { ...entry!, startAt: at(entry!.startAt!, '20:00'), endAt: at(entry!.endAt!, '21:00') }
  const { id: _id, ...hours } = first!
  // Gives the worker a second timesheet in the same diary, from 20:00 to 21:00. Taking the worker
  // out must remove both; one that stays behind would keep hours for somebody who is no longer in
  // the crew.
  worker.work.timesheets.add({ ...hours, entries: [evening] })
  const ofWorker = () => ofDiary().filter(({ userId }) => userId === first!.userId)
  await app.loadSiteDiary(id)
  const crewOf = () => app.order.orderTasks.find((one) => one.getWorkerTimeBlock(first!.userId))
  const orderTask = crewOf()!
  const { timesheet, worker: person } = orderTask.getWorkerTimeBlock(first!.userId)!
  orderTask.removeWorkerTime(person.id)
  const other = app.order.orderTasks.find((one) => one !== orderTask) ?? orderTask
  await app.addToCrew(other, person)
  // Coming back, even to another task, picks up the stored timesheet instead of making a new one,
  // which would leave the worker with double hours after signing.
  expect(other.getWorkerTimeBlock(person.id)!.timesheet?.id).toBe(first!.id)
  expect(timesheet).toBeDefined()
  other.removeWorkerTime(person.id)
  expect(await app.sign()).toEqual({ success: true })
  expect(ofWorker()).toEqual([])
})

test('who brings a worker back clashes with nobody, whatever a colleague has signed of them meanwhile', async () => {
  const app = await open()
  clearToday()
  await app.begin()
  const stop = app.followClashes()
  const { worker: person } = app.block
  const orderTask = () => app.order.orderTasks[0]!
  // Brings the worker back and returns the id of the timesheet they came back with; undefined
  // means that a new one will be made.
  const comeBack = async () => {
    await app.addToCrew(orderTask(), person)
    return orderTask().getWorkerTimeBlock(person.id)!.timesheet?.id
  }
  orderTask().removeWorkerTime(person.id)
  await app.saveSiteDiaryDraft()
  const { addSiteDiary } = await import('#/data/queryapi/writes/siteDiaries')
  const { buildSiteDiaryCreate } = await import('./models/diaryInput')
  // Builds the colleague's diary from the state before this user's changes, so the worker who was
  // removed here is still in it and gets a timesheet on the server.
  const input = { ...buildSiteDiaryCreate(app.openEditing()!.before!), signature: ink }
  expect(await addSiteDiary(input, app.SiteDiaryStore.utcOffset, 'another phone')).toEqual({ success: true })
  const theirs = worker.work.timesheets.find(
    ({ userId, date }) => userId === person.id && date === worker.work.today(),
  )!

  const { checkOrderTasksExistingOverlaps } = await import('./overlaps/overlapChecks')
  await checkOrderTasksExistingOverlaps(app.order.orderTasks)
  await vi.waitFor(() => expect(app.openEditing()!.signedId).not.toBeNull())
  // The worker has to come back with the colleague's timesheet. With a new one, their hours would
  // overlap with those just signed, and the clash warning checked next would stay.
  expect(await comeBack()).toBe(theirs.id)
  await vi.waitFor(() => expect(app.OrderTaskWarningsStore.orderWarning).toBeNull())
  expect(await app.sign()).toEqual({ success: true })

  await app.loadSiteDiary(String(theirs.siteDiaryId))
  orderTask().removeWorkerTime(person.id)
  worker.work.timesheets.remove(theirs.id)
  await app.refreshOpenDiary()
  // This time the timesheet was deleted on the server while the worker was out. Its id must not be
  // used again after the refresh, as there is nothing left to update.
  expect(await comeBack()).toBeUndefined()
  expect(await app.sign()).toEqual({ success: true })
  stop()
})

test('a draft that opens before the server has told of its day takes that up as soon as it can', async () => {
  const app = await open()
  clearToday()
  await app.begin()
  app.setEnd(777)
  await app.saveSiteDiaryDraft()
  const { addSiteDiary } = await import('#/data/queryapi/writes/siteDiaries')
  const { buildSiteDiaryCreate } = await import('./models/diaryInput')
  const input = { ...buildSiteDiaryCreate(app.openEditing()!.before!), signature: ink }
  await addSiteDiary(input, app.SiteDiaryStore.utcOffset, 'another phone')
  app.backToList()
  // The one request that tells whether the day is signed fails while the draft opens. The app has
  // to ask again without being prompted, and the user's own 777 must still stand once it knows.
  worker.platform.fail({ operation: 'findSiteDiary', noAnswer: 'unsent', times: 1 })
  await app.loadSiteDiary(DRAFT)
  await vi.waitFor(() => expect(app.openEditing()!.signedId).not.toBeNull())
  expect(app.block.time.end).toBe(777)
})

test('what a colleague writes by the newer design is signed as well, before and after somebody has signed the day', async () => {
  const app = await open()
  clearToday()
  await app.begin()
  for (const orderTask of app.order.orderTasks) orderTask.setIsAllocated(true)
  const { saveSiteDiary } = await import('#/sitediary/saveSiteDiary')
  const { encodeGlobalId } = await import('#/util/globalId')
  const { diaries, today, timesheets } = worker.work
  const date = today.call(worker.work)
  const identifier = { orderId: encodeGlobalId('Order', ORDER)!, date }
  // Looked up by order and day at each call, because the colleague's write creates the record and
  // signing changes it afterwards.
  const diary = () => diaries.find((one) => one.orderId === ORDER && one.date === date)!
  const notes = () => diary().notes.map(({ description }) => description)
  const write = (description: string) => saveSiteDiary(identifier, { addNotes: [{ description }] })
  const crew = app.order.orderTasks.flatMap(({ timeBlocks }) => timeBlocks.map((one) => one.worker.id))

  // Creates the day's record with a note but no signature. The first signing has to go into this
  // record and keep its note, together with the hours of the whole crew.
  await write('Gate')
  app.order.addNote({ id: '_1', description: 'Crane', attachment: null })
  expect(await app.sign()).toEqual({ success: true })
  expect(notes().sort()).toEqual(['Crane', 'Gate'])
  const workers = timesheets.where(({ siteDiaryId }) => siteDiaryId === diary().id)
  // sort() without a comparer orders these ids as text. Both sides are sorted the same way, so the
  // comparison still holds.
  expect(workers.map(({ userId }) => userId).sort()).toEqual(crew.sort())

  await app.loadSiteDiary(String(diary().id))
  // That takes the signature back.
  diaries.change(diary().id, {
    notes: [...diary().notes, { id: 1, description: 'Pumps', attachment: null }],
    submission: null,
  })
  // The record had a signature when the page was opened and has lost it since. Signing must put
  // one on again and keep "Pumps", not just send the difference in content.
  expect(await app.sign()).toEqual({ success: true })
  expect([notes().sort(), !!diary().submission]).toEqual([['Crane', 'Gate', 'Pumps'], true])
})

test('only the newest answer about other hours counts, for who is still there, in the open diary', async () => {
  const app = await open()
  clearToday()
  await app.begin()
  const [orderTask] = app.order.orderTasks
  const { checkOrderTasksExistingOverlaps, checkWorkerExistingOverlaps } =
    await import('./overlaps/overlapChecks')
  const { worker: person, time } = app.block
  const { timesheets } = worker.work
  const sample = timesheets.find(({ entries }) => !!entries[0]?.startAt)!
  // Rounds down to the full hour: 420 becomes "07:00", and 450 would as well.
  const hour = (minutes: number) => `${String(Math.floor(minutes / 60)).padStart(2, '0')}:00`
  const [entry] = sample.entries
  const day = worker.work.today() + entry!.startAt!.slice(10)
  const entries = [{ ...entry!, startAt: at(day, hour(time.start)), endAt: at(day, hour(time.end)) }]
  const { id: _id, ...clash } = { ...sample, entries, userId: person.id, date: worker.work.today() }
  // A timesheet of the same worker and hours that belongs to no allocation and no diary, so it
  // counts as a clash and not as part of the open one.
  timesheets.add({ ...clash, allocationId: null, siteDiaryId: null })
  const warning = () => app.OrderTaskWarningsStore.orderWarning
  await checkOrderTasksExistingOverlaps([orderTask!])
  expect(warning()).toContain('overlapping')

  // Starts a check whose answer takes 300 ms, does something else after 50 ms and returns the
  // warning once the old answer is in. That answer describes a state that has passed, so it must
  // not set the warning again.
  const late = async (meanwhile: () => unknown) => {
    worker.platform.fail({ operation: 'getOverlappingActivities', delay: 300, times: 1 })
    const check = checkOrderTasksExistingOverlaps([orderTask!])
    await new Promise((resolve) => setTimeout(resolve, 50))
    await meanwhile()
    await check
    return warning()
  }
  // Moves the worker to 01:00–02:00 and checks anew. The delay applies to one request only, so
  // this newer answer comes first and the outdated one last.
  const putRight = () => {
    orderTask!.timeBlockStore.updateWorkerTime({ worker: person, time: { start: 60, end: 120 } })
    return checkWorkerExistingOverlaps(orderTask!, person.id)
  }
  expect(await late(putRight)).toBeNull()
  orderTask!.timeBlockStore.updateWorkerTime({ worker: person, time })
  expect(await late(() => orderTask!.removeWorkerTime(person.id))).toBeNull()
  await app.addToCrew(orderTask!, person)
  // The clash still exists on the server, so the warning returns with the worker. This shows that
  // the null before came from the removal and not from checks that had stopped working.
  expect(warning()).not.toBeNull()
  expect(await late(() => app.backToList())).toBeNull()
})

test('what no page shows of a diary is still there when it is signed again', async () => {
  const app = await open()
  const { id, ofDiary } = signedDiary()
  const { assets, materialTransactions, capturedDockets, timesheets } = worker.work
  const item = () => materialTransactions.find(({ siteDiaryId }) => siteDiaryId === Number(id))!
  const { id: _id, ...docket } = capturedDockets.all()[0]!
  const picture = 'demo/a.png'
  // Three dockets for one item: the first has no picture and the other two share the same file. A
  // match by picture would merge or lose some of them, which is why each has its own number.
  const dockets = [null, picture, picture].map((file, at) =>
    capturedDockets.add({ ...docket, picture: file, number: `A-${at}` }),
  )
  materialTransactions.change(item().id, { capturedDocketIds: dockets.map((one) => one.id) })
  const machines = assets.all().slice(0, 2)
  // Two machines without times on the worker's timesheet. Signing sends hours again, so these must
  // be carried along although the test never touches them.
  const assetTimes = machines.map(({ id: assetId }, at) => ({ id: at, assetId, startAt: null, endAt: null }))
  timesheets.change(ofDiary()[0]!.id, { assetTimes })
  await app.loadSiteDiary(id)
  const [material] = app.order.materialTransactions
  app.order.updateMaterialTransaction({ ...material!, quantity: 7 })
  expect(await app.sign()).toEqual({ success: true })
  const numbers = item().capturedDocketIds.map((one) => capturedDockets.need(one).number)
  // The changed quantity shows that the item really was sent again; the three numbers show that
  // its dockets survived this. They are sorted because their order doesn't matter.
  expect([item().quantity, numbers.sort()]).toEqual([7, ['A-0', 'A-1', 'A-2']])
  expect(ofDiary()[0]!.assetTimes).toMatchObject(machines.map(({ id: assetId }) => ({ assetId })))
})
