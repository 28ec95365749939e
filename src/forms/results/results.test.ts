// @vitest-environment node
import { expect, onTestFinished, test, vi } from 'vitest'
import { eventually, playOlderWorker, samples } from '#/testing/playOlderWorker'

/**
 * The tests share this one worker and its server, so a test that changes a lasting setting such as
 * `takesWriteKeys` puts it back itself. A fault with `times: 1` is used up by one request; one
 * without `times` holds until `recover()`.
 */
const worker = playOlderWorker()

/**
 * Starts the app and gathers its writing functions in one object. They are imported here, not at
 * the top of the file, so that they load after the worker has opened the app. A test that opens
 * twice must use the functions of the second app from then on.
 */
async function open(isOnline = true) {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open({ isOnline })
  const [saving, submission, left, { createSavedId }] = await Promise.all([
    import('./saveFormResult'),
    import('./submitFormResult'),
    import('./sendLeftForms'),
    import('#/offline/SavedItemsStore'),
  ])
  // What was there before is left out by position: with 5 results now and 6 later, `made()` gives
  // the one at index 5. A test that opens again therefore keeps the `made` of its first app, as a
  // new one would count the first result among the old.
  const before = worker.work.formResults.all().length
  return {
    ...app,
    ...saving,
    ...submission,
    ...left,
    newId: createSavedId(),
    /** What has come to the server since. */
    made: () => worker.work.formResults.all().slice(before),
    drafts: () => app.FormProgressStore.findAll().map(({ savedId }) => savedId),
  }
}

/**
 * `more` is spread last, so it can replace the answers or add to the record. Where it brings its
 * own `result_data`, the gate is not used and stands empty.
 */
const at = (gate: string, more: object = {}) => ({
  form: { id: 605, title: 'Site photos' },
  result_data: [{ field_id: 1, value: gate }],
  ...more,
})

test('a result is made once, changed, and its draft goes when it is submitted', async () => {
  const app = await open()
  const { id } = await app.saveFormResult({ ...at('North'), id: app.newId })
  // The draft stands under the id that came back, no longer under `newId`, so the following writes
  // go on with `id`.
  expect(app.drafts()).toEqual([id])
  await app.saveFormResult({ ...at('South'), id })
  // `toMatchObject` wants lists of equal length, so a list of one also proves that no second
  // result was made. The same holds for the other checks on `made()`.
  expect(app.made()).toMatchObject([{ id: Number(id), inProgress: true, answers: [{ value: 'South' }] }])
  // `toEqual` passes over keys that are undefined, so an outcome may carry `isOld: undefined`, but
  // neither a reason nor a place in the queue.
  expect(await app.submitFormResultRecord({ ...at('East'), id })).toEqual({ success: true, id })
  expect(app.made()).toMatchObject([{ inProgress: false, answers: [{ value: 'East' }] }])
  expect(app.drafts()).toEqual([])
})

// The columns are the words for the title, the function of the second write, whether there is a
// connection during it, and whether the result should still be in progress at the end.
test.each([
  ['saved again', 'saveFormResult', true, true],
  ['submitted', 'submitFormResultRecord', true, false],
  ['saved again without a connection', 'saveFormResult', false, true],
  ['submitted without a connection', 'submitFormResultRecord', false, false],
] as const)(
  'a result whose answer was lost and that is then %s is there once, as it was left',
  async (_, write, isOnline, inProgress) => {
    const app = await open()
    worker.platform.fail({ noAnswer: 'lost' })
    const first = await app.saveFormResult({ ...at('North'), id: app.newId })
    // No answer is not a refusal: the save counts as a success, because the queue has taken it
    // over. The second write then meets a change that still waits, and must not overtake it or
    // make a second result.
    expect(first).toMatchObject({ success: true, isQueued: true })
    if (!isOnline) app.goOffline()
    worker.platform.recover()
    await app[write]({ ...at('South'), id: first.id })
    app.goOnline()
    // Whatever still waits is told to try now, so that the test does not depend on when it would
    // try again by itself.
    for (const change of app.changes()) change.send({ type: 'RETRY' })
    await app.settled()
    expect(app.made()).toMatchObject([{ inProgress, answers: [{ value: 'South' }] }])
  },
)

test('a refusal leaves the answers on the device, and what is corrected is there once', async () => {
  const app = await open()
  worker.platform.fail({ path: '/form-results', status: 409, message: 'The order is closed', times: 1 })
  const refused = await app.saveFormResult({ ...at('North'), id: app.newId }, { isQuiet: true })
  // A 409 is an answer, so nothing goes to the queue and there is no `isQueued`. The id is still
  // the one from the device, since the server has given none, and the draft keeps the answers
  // under it.
  expect(refused).toEqual({ success: false, id: app.newId, reason: 'The order is closed' })
  expect(app.drafts()).toEqual([app.newId])
  const { id } = await app.saveFormResult({ ...at('South'), id: app.newId })
  expect(app.made()).toMatchObject([{ id: Number(id), answers: [{ value: 'South' }] }])
  expect(app.drafts()).toEqual([id])
})

test('nothing is sent without its photos, and none is sent twice', async () => {
  const app = await open()
  const photo = { ...at(''), result_data: samples.answers }
  // The same map goes into all three writes, so a later one can know which files an earlier one
  // has already stored.
  const stored = new Map<string, string>()
  worker.platform.fail({ path: '/storage/', method: 'PUT', status: 403 })
  expect(await app.saveFormResult({ ...photo, id: app.newId }, { stored })).toMatchObject({ success: false })
  // The refused file holds back the whole result: a record without its photo would be worse than
  // none.
  expect(app.made()).toEqual([])
  worker.platform.recover()
  const { id } = await app.saveFormResult({ ...photo, id: app.newId }, { stored })
  await app.saveNewFormResultVersion({ ...photo, id, in_progress: true }, { stored })
  const [result] = app.made()
  const { filepaths } = result!.answers[1] as { filepaths: string[] }
  expect([result!.pastVersions.length, worker.platform.storage.has(filepaths[0]!)]).toEqual([1, true])
  // Refused requests count as arrived too. The first save gives one PUT and the second save
  // another; a third would mean that the new version had uploaded the same photo again.
  const uploads = worker.platform.arrived('/storage/').filter(({ method }) => method === 'PUT')
  // One refused, one taken.
  expect(uploads).toHaveLength(2)
})

test('a submission without a connection takes the unfinished result with it', async () => {
  const app = await open()
  app.goOffline()
  const { id } = await app.saveFormResult({ ...at('North'), id: app.newId })
  await app.submitFormResultRecord({ ...at('South'), id })
  // The draft is gone before there is a connection, because from here on the queue holds the
  // submission. The check at the end shows that the earlier save did not arrive as a result of its
  // own.
  expect(app.drafts()).toEqual([])
  app.goOnline()
  await app.settled()
  expect(app.made()).toMatchObject([{ inProgress: false, answers: [{ value: 'South' }] }])
  expect(app.failed()).toEqual([])
})

test('what the server has refused is repaired under its own name', async () => {
  const app = await open()
  app.goOffline()
  await app.submitFormResultRecord({ ...at('North'), id: app.newId })
  // The fault is set before the connection returns, or the queue could bring the submission there
  // unhindered.
  worker.platform.fail({ path: '/form-results', status: 400, message: 'Which gate?', times: 1 })
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(1))
  // The queue's id can only be read once the change has failed. Given as `failedQueueId`, it keeps
  // `deliver` from taking the refused change for one that is still waiting, so the repair goes out
  // at once, and the refused change is marked as fixed when the server has taken it.
  const failedQueueId = app.failed()[0]!.getSnapshot().context.queueId
  const { id } = await app.submitFormResultRecord({ ...at('Gate 3'), id: app.newId }, { failedQueueId })
  await app.settled()
  expect(app.changes()).toEqual([])
  expect(app.made()).toMatchObject([{ id: Number(id), inProgress: false, answers: [{ value: 'Gate 3' }] }])
})

test('answers of an app that ended before the server had them go out with the next start, once', async () => {
  const app = await open()
  const { saveFormDraft } = await import('#/data/queryapi/offline/formDrafts')
  // A draft alone, with nothing in the queue, is what an app leaves that ended before it could
  // send.
  await saveFormDraft({ ...at('North'), id: app.newId })
  worker.platform.fail({ path: '/form-results', noAnswer: 'lost', times: 1 })
  await app.sendLeftForms()
  // The second run meets a form whose first sending got no answer. It must not start another one
  // beside it.
  await app.sendLeftForms()
  for (const change of app.changes()) change.send({ type: 'RETRY' })
  await app.settled()
  expect(app.made()).toMatchObject([{ inProgress: true, answers: [{ value: 'North' }] }])
  // Once the server has it, a further run finds nothing left to send, so the queue stays empty.
  await app.sendLeftForms()
  expect(app.changes()).toEqual([])
})

test('a form that is gone on with before the connection is back is there once, though its first answer is lost', async () => {
  worker.platform.takesWriteKeys = false
  vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', 'no')
  // Registered before anything can fail, so the setting and the environment are put back however
  // the test ends.
  onTestFinished(() => {
    worker.platform.takesWriteKeys = true
    vi.unstubAllEnvs()
  })
  const app = await open()
  const { saveFormDraft } = await import('#/data/queryapi/offline/formDrafts')
  const filledIn = (gate: string) => ({ ...at(gate), id: app.newId, created_time: undefined })
  app.goOffline()
  await app.saveFormResult(filledIn('North'))
  // This goes into the draft only, while the queue still holds the older answer. The device thus
  // has something newer than what is about to be sent.
  await saveFormDraft(filledIn('South'))
  worker.platform.fail({ path: '/form-results', noAnswer: 'lost', times: 1 })
  app.goOnline()
  // The result has arrived although its answer is lost. Only from this moment could the next save
  // make a second one.
  await eventually(() => expect(app.made()).toHaveLength(1))
  await app.saveFormResult(filledIn('East'))
  for (const change of app.changes()) change.send({ type: 'RETRY' })
  await app.settled()
  expect(app.made()).toMatchObject([{ answers: [{ value: 'East' }] }])
})

test.each([
  { what: 'a new result', isLost: false },
  { what: 'what was corrected after a lost answer', isLost: true },
])(
  '$what is there once, as it was left, when the app ends before it has noted the server’s answer',
  async ({ isLost }) => {
    let app = await open()
    // Taken from the first app and kept, since `app` is replaced below. `made` must go on counting
    // from before the first result, and `id` must stay the same form.
    const { made, newId: id } = app
    if (isLost) {
      worker.platform.fail({ path: '/form-results', noAnswer: 'lost' })
      // Not awaited, because the app is closed while the answer is still outstanding and this
      // promise may never settle.
      void app.saveFormResult({ ...at('North'), id })
      await eventually(() => expect(made()).toHaveLength(1))
      app.close()
      worker.platform.recover()
      app = await open()
    }
    const { storageService } = app
    // The original is kept and bound before the method is replaced on the same object; otherwise
    // the replacement would call itself.
    const write = storageService.changeItem.bind(storageService)
    const closed = new Promise<void>((resolve) => {
      storageService.changeItem = async (key, change) => {
        // Only the writes that note new ids are caught. Here the app ends before the write, so the
        // server has the result and the device does not know it.
        if (!key.startsWith('offline.data.new.')) return write(key, change)
        app.close()
        resolve()
        // A promise that never settles stops the caller at this very point, as the end of an app
        // would. Were it to resolve, the code behind it would run on in a closed app.
        return new Promise(() => undefined)
      }
    })
    void app.saveFormResult({ ...at('South'), id })
    await closed
    expect(made()).toHaveLength(1)
    app = await open()
    await app.sendLeftForms()
    await app.settled()
    expect(made()).toMatchObject([{ answers: [{ value: 'South' }] }])
    expect(app.failed()).toEqual([])
  },
)

test('what is corrected and handed in while the queue brings it there is there once', async () => {
  const app = await open()
  // The rows are numbered from 0 by their place: 'Jon' is 0 and 'Ann' is 1. The correction has
  // only row 0, so a merge that kept the older row 1 would show up as a second entry.
  const names = (...values: string[]) => ({
    '$type:array': 1,
    field_id: 1,
    results: values.map((value, field_id) => ({ field_id, value })),
  })
  const crew = (...values: string[]) => at('', { result_data: [names(...values)] })
  app.goOffline()
  const { id } = await app.saveFormResult({ ...crew('Jon', 'Ann'), id: app.newId })
  worker.platform.fail({ path: '/form-results', method: 'POST', delay: 300, times: 1 })
  app.goOnline()
  // The submission must fall between the arrival of the POST and its delayed answer. Without this
  // wait it could come first and be sent in place of the older answers.
  await eventually(() => expect(worker.platform.arrived('/form-results')).not.toEqual([]))
  await app.submitFormResultRecord({ ...crew('John'), id })
  await app.settled()
  expect(app.made()).toMatchObject([{ inProgress: false, answers: [{ results: [{ value: 'John' }] }] }])
})

test('a submission whose app ends while its form takes the server’s id waits under that id, also without a connection', async () => {
  let app = await open()
  app.goOffline()
  await app.submitFormResultRecord({ ...at('North'), id: app.newId })
  const { storageService, made } = app
  const write = storageService.changeItem.bind(storageService)
  const closed = new Promise<void>((resolve) => {
    storageService.changeItem = async (key, change) => {
      // Unlike in the test above, the write is carried out before the app ends: the new id is on
      // the device, but nothing that should follow it has happened. Other keys are written as
      // usual.
      await write(key, change)
      if (key !== 'offline.data.new.formResults') return
      app.close()
      resolve()
      await new Promise(() => undefined)
    }
  })
  app.goOnline()
  await closed
  // Opened without a connection, so the waiting submission has to be found from what the device
  // holds.
  app = await open(false)
  await app.sendLeftForms()
  const { isSubmissionWaiting } = await import('./repairOf')
  expect(isSubmissionWaiting(made()[0]!.id)).toBe(true)
})

test('a correction without a connection takes back nothing that others have corrected meanwhile', async () => {
  const app = await open()
  const { toKnown } = await import('#/data/queryapi/offline/formEdits')
  const answer = (field_id: number, value: string) => ({ field_id, value })
  const before = at('', { result_data: [answer(1, 'North'), answer(2, 'Dry')] })
  const { id } = await app.submitFormResultRecord({ ...before, id: app.newId })
  app.goOffline()
  const own = { ...before, id, result_data: [answer(1, 'South'), answer(2, 'Dry')] }
  // `known` is what the worker saw when they began. Question 1 went from North to South, so it is
  // their own change; question 2 is still Dry as before, so they said nothing about it and the
  // Muddy of others stands.
  await app.saveFormResultVersion({ ...own, known: toKnown(before) })
  worker.work.formResults.change(Number(id), { answers: [answer(1, 'North'), answer(2, 'Muddy')] })
  app.goOnline()
  await app.settled()
  expect(app.made()).toMatchObject([{ answers: [{ value: 'South' }, { value: 'Muddy' }] }])
})

const answer = (field_id: number, value: string) => ({ field_id, value })
/**
 * Questions are numbered from 1 by their place: `said('North', 'Dry')` answers question 1 with
 * North and question 2 with Dry.
 */
const said = (...values: string[]) => at('', { result_data: values.map((value, i) => answer(i + 1, value)) })

test('a second correction without a connection keeps the first, and a new file takes the place of one with its name', async () => {
  const app = await open()
  const { toKnown } = await import('#/data/queryapi/offline/formEdits')
  // Everything but the content comes from the sample, so two files made here differ in their bytes
  // and not in their name.
  const file = (content: string) => ({
    ...samples.answers[1],
    attachments: [`data:image/png;base64,${btoa(content)}`],
  })
  const before = at('', { result_data: [answer(1, 'North'), file('old')] })
  const { id } = await app.submitFormResultRecord({ ...before, id: app.newId })
  const result = (await app.getFormResult(id))!
  app.goOffline()
  // `shown` is the record that the correction started from. Its answers become `known`, against
  // which the user's own changes are told apart.
  const correct = (shown: object, result_data: object[]) =>
    app.saveFormResultVersion({ ...before, id, result_data, known: toKnown(shown as typeof before) })
  await correct(result, [answer(1, 'South'), result.result_data[1]!])
  // Read without a connection, this already has the first correction in it, and the second one is
  // built on it. Built on `result` instead, it would say North again.
  const corrected = (await app.getFormResult(id))!
  expect(corrected.result_data[0]).toMatchObject({ value: 'South' })
  await correct(corrected, [corrected.result_data[0]!, file('new')])
  app.goOnline()
  await app.settled()
  const answers = app.made()[0]!.answers as { value?: string; filepaths?: string[] }[]
  expect(answers[0]!.value).toBe('South')
  expect(answers[1]!.filepaths).toHaveLength(1)
  // One path, and not the former one: the new file has replaced the old, neither standing beside
  // it nor being passed over for its equal name.
  expect(answers[1]!.filepaths).not.toEqual(Reflect.get(result.result_data[1]!, 'filepaths'))
})

test('what was submitted stays so when the app ends before the answer has come, and when it was refused and is corrected', async () => {
  let app = await open()
  const { made } = app
  worker.platform.fail({ path: '/form-results', delay: 200, noAnswer: 'lost' })
  const begun = { ...at('North'), id: app.newId, created_time: '2024-05-06T08:00:00Z' }
  // The app is closed during the delay, so this promise may be rejected; the catch keeps that from
  // failing the test.
  app.submitFormResultRecord(begun).catch(() => undefined)
  await eventually(() => expect(made()).toHaveLength(1))
  app.close()
  worker.platform.recover()
  app = await open()
  await app.sendLeftForms()
  await app.settled()
  expect(made()).toMatchObject([{ inProgress: false }])

  app.goOffline()
  const { id } = await app.submitFormResultRecord({ ...at('South'), id: app.newId })
  worker.platform.fail({ path: '/form-results', status: 400, message: 'Which gate?', times: 1 })
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(1))
  app.goOffline()
  const { repairOf } = await import('./repairOf')
  const { restoreRefused } = await import('./restoreRefused')
  await restoreRefused(id)
  const draft = app.FormProgressStore.get(id)!.item as never as Parameters<typeof app.saveFormResult>[0]
  const repair = { failedQueueId: repairOf(id)!.queueId }
  // This is a save, not a submission, and neither the new answer nor `repair` says otherwise. That
  // the result is handed in can only come from the restored draft, which is why it is spread first
  // and only its answers are replaced.
  await app.saveFormResult({ ...draft, ...at('Gate 3') }, repair)
  app.goOnline()
  await app.settled()
  // The first `made` counts both results. The empty object stands for the one from the first half,
  // which was checked above.
  expect(made()).toMatchObject([{}, { inProgress: false, answers: [{ value: 'Gate 3' }] }])
})

test('a device without room hinders no submission, and nothing of it goes out again', async () => {
  const app = await open()
  // Put in after the start, on the prototype, so that from here on a `put` into any store of the
  // database fails. `deliver` only keeps the problem in mind and sends all the same; it would
  // matter only if the queue were needed.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('The disk is full', 'QuotaExceededError')
  })
  expect(await app.submitFormResultRecord({ ...at('North'), id: app.newId })).toMatchObject({ success: true })
  await app.sendLeftForms()
  expect([app.made().length, app.drafts(), app.changes()]).toEqual([1, [], []])
})

test('what another device of the same user has written from an older copy takes nothing back, and opens nothing again', async () => {
  const app = await open()
  const { id } = await app.saveFormResult({ ...said('North', 'Dry'), id: app.newId })
  await app.submitFormResultRecord({ ...said('South', 'Dry'), id })
  worker.work.formResults.change(Number(id), {
    answers: said('North', 'Muddy').result_data,
    inProgress: true,
  })
  // The test writes nothing itself after this. The clock is a minute on, and the reading alone has
  // to set off the repair, which arrives some time later, hence `eventually`.
  const aMinuteLater = performance.now() + 60_000
  vi.spyOn(performance, 'now').mockReturnValue(aMinuteLater)
  await app.getFormResult(id)
  await eventually(() =>
    expect(app.made()).toMatchObject([
      { inProgress: false, answers: [{ value: 'South' }, { value: 'Muddy' }] },
    ]),
  )
})

test('a server that leaves out an answer is sent it once more, not for ever', async () => {
  const app = await open()
  const { id } = await app.saveFormResult({ ...said('North'), id: app.newId })
  const leaveOut = () => worker.work.formResults.change(Number(id), { answers: said('North').result_data })
  // Only PUTs count, so the POST that made the result is left out. South goes once with the save
  // and once after the first look, which makes 2; sending after every look would make 4.
  const sent = () => worker.platform.arrived('/form-results/').filter(({ method }) => method === 'PUT').length
  await app.saveFormResult({ ...said('South'), id })
  let passed = 0
  const clock = performance.now.bind(performance)
  // The clock keeps running and is only moved ahead, by 60,000 more in each round. The timer below
  // is not touched by this.
  vi.spyOn(performance, 'now').mockImplementation(() => clock() + passed)
  for (let look = 0; look < 3; look++) {
    leaveOut()
    passed += 60_000
    await app.getFormResult.anew(id)
    // Half a second of real time, so that a sending too many would have arrived before it is
    // counted.
    await new Promise((resolve) => setTimeout(resolve, 500))
  }
  expect(sent()).toBe(2)
})

test('a form that is deleted while its last answers are on their way is gone, and nobody hears of them', async () => {
  const app = await open()
  const { id } = await app.saveFormResult({ ...at('North'), id: app.newId })
  worker.platform.fail({ path: '/form-results', method: 'PUT', delay: 500, times: 1 })
  const saving = app.saveFormResult({ ...at('South'), id }, { isQuiet: true })
  await eventually(() => expect(worker.platform.arrived('/form-results/')).not.toEqual([]))
  await app.deleteInProgressForm(Number(id))
  // The form was given up while its answers were on their way, so their fate is no failure: the
  // save reports success and leaves neither a draft nor a change behind.
  expect(await saving).toMatchObject({ success: true })
  expect([app.made(), app.drafts(), app.changes()]).toEqual([[], [], []])
})

test('what others write while the user says whose answer counts is not taken back', async () => {
  const app = await open()
  const { id } = await app.saveFormResult({ ...said('North', 'Dry'), id: app.newId })
  const write = (...values: string[]) =>
    worker.work.formResults.change(Number(id), { answers: said(...values).result_data, modifiedBy: 13 })
  write('West', 'Dry')
  // Called because question 1 was North, is West at the server and South here. False lets the
  // user's own answer count. Meanwhile question 2 turns from Dry to Muddy, so the write has to
  // take in what came during the question, not what it had read before.
  const decide = async () => {
    write('West', 'Muddy')
    return false
  }
  await app.saveFormResult({ ...said('South', 'Dry'), id }, { decide })
  expect(app.made()).toMatchObject([{ answers: [{ value: 'South' }, { value: 'Muddy' }] }])
})

test('an answer stays with its question, also where a form names its questions by texts', async () => {
  const app = await open()
  const { id } = await app.saveFormResult({ ...at('North'), id: app.newId })
  // One id is a number and the other a text. `toEqual` tells them apart, so the answer to '2' must
  // come back with its id unchanged and in its place.
  const answers = [
    { field_id: 1, value: 'North' },
    { field_id: '2', value: 'Muddy' },
  ]
  worker.work.formResults.change(Number(id), { answers, modifiedBy: 13 })
  await app.saveFormResult({ ...at('South'), id })
  expect(app.made()[0]!.answers).toEqual([{ field_id: 1, value: 'South' }, answers[1]])
})

test('a form that is opened while the queue brings its last answers there is shown with them', async () => {
  const app = await open()
  const { readNewest, withOwnAnswers } = await import('./openResult')
  const { saveFormDraft } = await import('#/data/queryapi/offline/formDrafts')
  const { id } = await app.saveFormResult({ ...said('North'), id: app.newId })
  await saveFormDraft({ ...said('South'), id })
  // The order matters: the record is read while the server still has North, and the save then
  // brings South there. `withOwnAnswers` sees that what is known has changed since the record was
  // asked for, and reads again instead of showing North.
  const record = await readNewest(id)
  await app.saveFormResult({ ...said('South'), id })
  expect(await withOwnAnswers(record!, id)).toMatchObject({ result_data: [{ value: 'South' }] })
})

test('a late answer takes nothing back of what the page has read of others meanwhile', async () => {
  const app = await open()
  const drafts = await import('#/data/queryapi/offline/formDrafts')
  const { id } = await app.saveFormResult({ ...said('North', 'Dry'), id: app.newId })
  const read = said('South', 'Muddy')
  await drafts.takeUpInDraft({ ...read, id, known: read })
  // The late answer tells of South and Dry, but the page has since read South and Muddy. Taking
  // over `sent` as it is would set question 2 back to Dry, and Muddy would later pass for a
  // change.
  await drafts.noteDraftAsSent(id, { sent: said('South', 'Dry'), before: said('North', 'Dry') })
  expect(drafts.draftOf(id)!.known).toMatchObject({ result_data: read.result_data })
})

test('what the page has read of others stays theirs, though an earlier answer is found to have arrived since', async () => {
  const app = await open()
  const { takeUpInDraft } = await import('#/data/queryapi/offline/formDrafts')
  const { id } = await app.saveFormResult({ ...said('North', 'Dry'), id: app.newId })
  const { formResults } = worker.work
  const minuteAgo = worker.work.now().minus({ minutes: 1 }).toISO()!
  formResults.change(Number(id), { modifiedBy: 11, modifiedAt: minuteAgo })
  worker.platform.fail({ path: '/form-results/', noAnswer: 'lost', times: 1 })
  await app.saveFormResult({ ...said('North', 'Wet'), id })
  // West is what the page has read of others, as it stands in `known` too; only Wet, against Dry,
  // is the user's own.
  await takeUpInDraft({ ...said('West', 'Wet'), id, known: said('West', 'Dry') })
  // The time of the write whose answer was lost. Listed below as a past version, it shows that the
  // write had arrived before the other person's East. West must then not be sent over East as if
  // the user had said it.
  const { modifiedAt: createdAt } = formResults.need(Number(id))
  formResults.change(Number(id), {
    answers: said('East', 'Wet').result_data,
    modifiedBy: 13,
    pastVersions: [{ createdAt, createdBy: 11 }],
  })
  for (const change of app.changes()) change.send({ type: 'RETRY' })
  await app.settled()
  expect(app.made()).toMatchObject([{ answers: [{ value: 'East' }, { value: 'Wet' }] }])
})

test('a form that somebody deletes while it is filled in comes back once, when it is handed in', async () => {
  const app = await open()
  const { id } = await app.saveFormResult({ ...at('North'), id: app.newId })
  worker.work.formResults.remove(Number(id))
  const saved = await app.saveFormResult({ ...at('South'), id }, { isQuiet: true })
  // A form still in progress is not made anew when it is gone from the server: the save fails, and
  // the answers stay in the draft under the old id. Handing it in is what brings it back.
  expect([saved.success, app.made(), app.drafts()]).toEqual([false, [], [id]])
  worker.platform.fail({ path: '/form-results', method: 'POST', noAnswer: 'lost', times: 1 })
  await app.submitFormResultRecord({ ...at('East'), id })
  for (const change of app.changes()) change.send({ type: 'RETRY' })
  await app.settled()
  expect(app.made()).toMatchObject([{ inProgress: false, answers: [{ value: 'East' }] }])
  expect([app.drafts(), app.failed()]).toEqual([[], []])
})

test('where a colleague is at the form, the queue waits until they have left, and tells nobody', async () => {
  const app = await open()
  const { id } = await app.saveFormResult({ ...said('North', 'Dry'), id: app.newId })
  app.goOffline()
  await app.saveFormResult({ ...said('South', 'Dry'), id })
  const { formResults } = worker.work
  // Cuts off the milliseconds and the zone: '2030-01-01T12:00:00.000Z' becomes
  // '2030-01-01T12:00:00'. The lock ends a minute from now, so it does not run out during the
  // test.
  const lockedAt = new Date().toISOString().slice(0, 19)
  const expiresAt = new Date(Date.now() + 60_000).toISOString().slice(0, 19)
  formResults.change(Number(id), { lock: { userId: 13, lockedAt, expiresAt } })
  app.goOnline()
  const [change] = app.changes()
  for (let times = 1; times < 6; times++) {
    // Five tries, each only after the one before has put the change back to pending, so that the
    // lock is really met again and again without the change being counted as failed.
    await eventually(() =>
      expect(change!.getSnapshot()).toMatchObject({ value: 'pending', context: { sent: true } }),
    )
    change!.send({ type: 'RETRY' })
  }
  expect(app.failed()).toEqual([])
  formResults.change(Number(id), { lock: null, answers: said('North', 'Muddy').result_data })
  change!.send({ type: 'RETRY' })
  await app.settled()
  expect(app.made()).toMatchObject([{ answers: [{ value: 'South' }, { value: 'Muddy' }] }])
})

test('what its worker goes on with while the forms that were left go out is not taken back', async () => {
  const app = await open()
  const { saveFormDraft } = await import('#/data/queryapi/offline/formDrafts')
  await saveFormDraft({ ...said('North'), id: app.newId })
  const sending = app.sendLeftForms()
  // Lets the sending begin before the draft is changed; without it, the addition could already be
  // part of what is sent.
  await new Promise((resolve) => setTimeout(resolve))
  void saveFormDraft({ ...said('North', 'Dry'), id: app.newId })
  await sending
  await app.settled()
  expect(app.made()).toMatchObject([{ answers: [{ value: 'North' }, { value: 'Dry' }] }])
})

test.each([true, false])(
  'a colleague’s words stay over answers whose arrival nobody heard of; write keys: %s',
  async (hasKeys) => {
    worker.platform.takesWriteKeys = hasKeys
    // Set before the app opens, so that it starts under this setting. Without keys a repeated
    // write must be recognised in another way, and the outcome has to be the same.
    vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', hasKeys ? 'yes' : 'no')
    const app = await open()
    const { id } = await app.saveFormResult({ ...said('North'), id: app.newId })
    const { formResults } = worker.work
    const wasChanged = (seconds: number, modifiedBy = 11) => ({
      modifiedBy,
      modifiedAt: worker.work.now().plus({ seconds }).toISO()!,
    })
    formResults.change(Number(id), wasChanged(-60))
    worker.platform.fail({ path: '/form-results/', noAnswer: 'lost', times: 1 })
    await app.saveFormResult({ ...said('South'), id })
    // The lost save has reached the server, and this is its time. The past version made of it
    // below is the trace by which the retry can tell that South had arrived and was then reworded,
    // so that South is not put over the longer answer.
    const { modifiedAt: createdAt, pastVersions } = formResults.need(Number(id))
    formResults.change(Number(id), {
      ...wasChanged(0, 13),
      answers: said('South gate, east side').result_data,
      inProgress: false,
      pastVersions: [...pastVersions, { createdAt, createdBy: 11 }],
    })
    for (const change of app.changes()) change.send({ type: 'RETRY' })
    await app.settled()
    expect(app.made()).toMatchObject([{ inProgress: false, answers: [{ value: 'South gate, east side' }] }])
    worker.platform.takesWriteKeys = true
    vi.unstubAllEnvs()
  },
)
