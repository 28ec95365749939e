// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { eventually, playOlderWorker, samples } from '#/testing/playOlderWorker'

const worker = playOlderWorker()

async function open() {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const [saving, submission, left, { createSavedId }] = await Promise.all([
    import('./saveFormResult'),
    import('./submitFormResult'),
    import('./sendLeftForms'),
    import('#/offline/SavedItemsStore'),
  ])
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

const at = (gate: string, more: object = {}) => ({
  form: { id: 605, title: 'Site photos' },
  result_data: [{ field_id: 1, value: gate }],
  ...more,
})

test('a result is made once, changed, and its draft goes when it is submitted', async () => {
  const app = await open()
  const { id } = await app.saveFormResult({ ...at('North'), id: app.newId })
  expect(app.drafts()).toEqual([id])
  await app.saveFormResult({ ...at('South'), id })
  expect(app.made()).toMatchObject([{ id: Number(id), inProgress: true, answers: [{ value: 'South' }] }])
  expect(await app.submitFormResultRecord({ ...at('East'), id })).toEqual({ success: true, id })
  expect(app.made()).toMatchObject([{ inProgress: false, answers: [{ value: 'East' }] }])
  expect(app.drafts()).toEqual([])
})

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
    expect(first).toMatchObject({ success: true, isQueued: true })
    if (!isOnline) app.goOffline()
    worker.platform.recover()
    await app[write]({ ...at('South'), id: first.id })
    app.goOnline()
    for (const change of app.changes()) change.send({ type: 'RETRY' })
    await app.settled()
    expect(app.made()).toMatchObject([{ inProgress, answers: [{ value: 'South' }] }])
  },
)

test('a refusal leaves the answers on the device, and what is corrected is there once', async () => {
  const app = await open()
  worker.platform.fail({ path: '/form-results', status: 409, message: 'The order is closed', times: 1 })
  const refused = await app.saveFormResult({ ...at('North'), id: app.newId }, { isQuiet: true })
  expect(refused).toEqual({ success: false, id: app.newId, reason: 'The order is closed' })
  expect(app.drafts()).toEqual([app.newId])
  const { id } = await app.saveFormResult({ ...at('South'), id: app.newId })
  expect(app.made()).toMatchObject([{ id: Number(id), answers: [{ value: 'South' }] }])
  expect(app.drafts()).toEqual([id])
})

test('nothing is sent without its photos, and none is sent twice', async () => {
  const app = await open()
  const photo = { ...at(''), result_data: samples.answers }
  const stored = new Map<string, string>()
  worker.platform.fail({ path: '/storage/', method: 'PUT', status: 403 })
  expect(await app.saveFormResult({ ...photo, id: app.newId }, { stored })).toMatchObject({ success: false })
  expect(app.made()).toEqual([])
  worker.platform.recover()
  const { id } = await app.saveFormResult({ ...photo, id: app.newId }, { stored })
  await app.saveNewFormResultVersion({ ...photo, id, in_progress: true }, { stored })
  const [result] = app.made()
  const { filepaths } = result!.answers[1] as { filepaths: string[] }
  expect([result!.pastVersions.length, worker.platform.storage.has(filepaths[0]!)]).toEqual([1, true])
  const uploads = worker.platform.arrived('/storage/').filter(({ method }) => method === 'PUT')
  // One refused, one taken.
  expect(uploads).toHaveLength(2)
})

test('a submission without a connection takes the unfinished result with it', async () => {
  const app = await open()
  app.goOffline()
  const { id } = await app.saveFormResult({ ...at('North'), id: app.newId })
  await app.submitFormResultRecord({ ...at('South'), id })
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
  worker.platform.fail({ path: '/form-results', status: 400, message: 'Which gate?', times: 1 })
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(1))
  const failedQueueId = app.failed()[0]!.getSnapshot().context.queueId
  const { id } = await app.submitFormResultRecord({ ...at('Gate 3'), id: app.newId }, { failedQueueId })
  await app.settled()
  expect(app.changes()).toEqual([])
  expect(app.made()).toMatchObject([{ id: Number(id), inProgress: false, answers: [{ value: 'Gate 3' }] }])
})

test('answers of an app that ended before the server had them go out with the next start, once', async () => {
  const app = await open()
  const { saveFormDraft } = await import('#/data/queryapi/offline/formDrafts')
  await saveFormDraft({ ...at('North'), id: app.newId })
  worker.platform.fail({ path: '/form-results', noAnswer: 'lost', times: 1 })
  await app.sendLeftForms()
  await app.sendLeftForms()
  for (const change of app.changes()) change.send({ type: 'RETRY' })
  await app.settled()
  expect(app.made()).toMatchObject([{ inProgress: true, answers: [{ value: 'North' }] }])
  await app.sendLeftForms()
  expect(app.changes()).toEqual([])
})

test('a result whose app ends before it has noted the server’s answer is there once', async () => {
  let app = await open()
  const { storageService } = app
  const write = storageService.changeItem.bind(storageService)
  const closed = new Promise<void>((resolve) => {
    storageService.changeItem = async (key, change) => {
      if (!key.startsWith('offline.data.new.')) return write(key, change)
      app.close()
      resolve()
      return new Promise(() => undefined)
    }
  })
  void app.saveFormResult({ ...at('North'), id: app.newId })
  await closed
  const { made } = app
  expect(made()).toHaveLength(1)
  app = await open()
  await app.sendLeftForms()
  await app.settled()
  expect([made().length, app.failed()]).toEqual([1, []])
})

test('a correction without a connection takes back nothing that others have corrected meanwhile', async () => {
  const app = await open()
  const { toKnown } = await import('#/data/queryapi/offline/formEdits')
  const answer = (field_id: number, value: string) => ({ field_id, value })
  const before = at('', { result_data: [answer(1, 'North'), answer(2, 'Dry')] })
  const { id } = await app.submitFormResultRecord({ ...before, id: app.newId })
  app.goOffline()
  const own = { ...before, id, result_data: [answer(1, 'South'), answer(2, 'Dry')] }
  await app.saveFormResultVersion({ ...own, known: toKnown(before) })
  worker.work.formResults.change(Number(id), { answers: [answer(1, 'North'), answer(2, 'Muddy')] })
  app.goOnline()
  await app.settled()
  expect(app.made()).toMatchObject([{ answers: [{ value: 'South' }, { value: 'Muddy' }] }])
})
