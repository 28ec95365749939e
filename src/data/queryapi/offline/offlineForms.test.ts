// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { eventually, playOlderWorker, samples } from '#/testing/playOlderWorker'

const MIA = 11
const worker = playOlderWorker()
const { answers } = samples

const isPhotoStored = ({ answers: stored }: { answers: object[] }) =>
  worker.platform.storage.has((stored[1] as { filepaths: string[] }).filepaths[0]!)

test('a form and a docket filled in without a connection reach the server with their photos', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  await app.refreshLists()
  expect(vi.mocked(console.error).mock.calls).toEqual([])
  app.goOffline()
  const { id } = (await app.createFormResult(samples.formResult())).body!.data
  app.queueForm('formSubmit', id)
  expect(await app.saveDigitalDocket(samples.docket(), { savedId: '1700000000001' })).toMatchObject({
    success: true,
  })
  expect(await app.getFormResultList()).toContainEqual(expect.objectContaining({ id, past_versions: [] }))
  const { formResults, digitalDockets } = worker.work
  const before = [formResults.all().length, digitalDockets.all().length]

  app.goOnline()
  await app.settled()
  expect(app.failed()).toEqual([])
  expect([formResults.all().length, digitalDockets.all().length]).toEqual(before.map((count) => count + 1))
  const [result, sent] = [formResults.all().at(-1)!, digitalDockets.all().at(-1)!]
  expect(result).toMatchObject({ inProgress: false, createdBy: MIA })
  expect([isPhotoStored(result), isPhotoStored(sent)]).toEqual([true, true])
  // The device knows them by their ids on the server.
  expect((await app.getOfflineList('formResults'))!.map((one) => one.id)).toContain(result.id)
  expect((await app.getOfflineList('digitalDockets'))!.map((one) => one.id)).toContain(sent.id)
})

test('a form reaches the server whenever the connection goes', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { deliver } = await import('#/forms/results/deliver')
  const before = worker.work.formResults.all().length
  const form = { id: '1700000000001', ...samples.formResult({ result_data: [], in_progress: true }) }

  const sent = deliver(form, 'inProgressFormUpdate')
  app.goOffline()
  expect(await sent).toMatchObject({ success: true, isQueued: true })

  const [change] = app.changes()
  let goes = true
  change!.subscribe((snapshot) => {
    if (goes && snapshot.matches('syncing')) app.goOffline()
    goes &&= !snapshot.matches('syncing')
  })
  app.goOnline()
  await eventually(() =>
    expect(change!.getSnapshot()).toMatchObject({ value: 'pending', context: { sent: true } }),
  )
  expect(worker.work.formResults.all()).toHaveLength(before)
  change!.send({ type: 'RETRY' })
  app.goOnline()
  await app.settled()
  expect(worker.work.formResults.all()).toHaveLength(before + 1)
})

test('photos that the storage refuses hold back what they belong to, and the worker is told', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { DialogStore } = await import('#/state/stores/DialogStore')
  const savedId = await app.DocketProgressStore.add({ id: 651, title: 'Docket', item: samples.docket() })
  worker.platform.fail({ path: '/storage/', method: 'PUT', status: 403 })
  expect(await app.createFormResult(samples.formResult())).toMatchObject({ success: false })
  expect(DialogStore.shown?.settings.title).toBe('Unable to upload to S3')
  expect(await app.saveDigitalDocket(samples.docket(), { savedId })).toMatchObject({ success: false })
  expect(worker.platform.arrived('/form-results')).toEqual([])
  expect(worker.platform.arrived('addDigitalDocket')).toEqual([])
  expect(app.DocketProgressStore.get(savedId)!.item).toMatchObject({ result_data: answers })

  app.goOffline()
  const { id } = (await app.createFormResult(samples.formResult())).body!.data
  app.queueForm('formSubmit', id)
  app.goOnline()
  await eventually(() => expect(worker.platform.arrived('createSignedFormFileUrl').length).toBeGreaterThan(1))
  await eventually(() => expect(app.changes()[0]!.getSnapshot().value).toBe('pending'))
  expect((await app.getOfflineList('formResults'))!.find((one) => one.id === id)).toMatchObject({
    result_data: answers,
  })
  worker.platform.recover()
  app.changes()[0]!.send({ type: 'RETRY' })
  await app.settled()
  expect(isPhotoStored(worker.work.formResults.all().at(-1)!)).toBe(true)
})

test('a photo is sent once, also when another of the same form is refused or the form is edited later', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const files = new Map([1, 2, 3].map((place) => [`/_capacitor_file_/${place}.png`, `photo ${place}`]))
  const app = await worker.open()
  app.goOffline()
  const reach = fetch
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) =>
    address.startsWith('/_capacitor_file_/')
      ? new Response(files.get(address), { status: files.has(address) ? 200 : 404 })
      : reach(address, request),
  )
  const [, photos] = answers
  const attachments = [...files.keys()]
  const result = {
    ...samples.formResult(),
    result_data: [{ ...photos, attachments, filenames: ['1.png', '2.png', '3.png'], filepaths: [] }],
  }
  const { id } = (await app.createFormResult(result)).body!.data
  app.queueForm('formSubmit', id)
  worker.platform.fail({ path: '2.png', method: 'PUT', status: 403, times: 1 })
  app.goOnline()
  await eventually(() => expect(app.changes()[0]!.getSnapshot().context.unanswered).toBe(1))
  app.changes()[0]!.send({ type: 'RETRY' })
  await app.settled()
  const isUpload = ({ method }: { method: string }) => method === 'PUT'
  expect(worker.platform.arrived('/storage/').filter(isUpload)).toHaveLength(4)
  const sent = worker.work.formResults.all().at(-1)!
  const paths = (sent.answers[0] as { filepaths: string[] }).filepaths
  expect(paths.map((path) => path.split('/').at(-1))).toEqual(['1.png', '2.png', '3.png'])

  // The phone drops its copies when the server has the form.
  files.clear()
  app.goOffline()
  const stored = (await app.getOfflineList('formResults'))!.find((one) => one.id === sent.id)!
  await app.saveFormResultVersion({
    ...result,
    id: stored.id,
    result_data: [...stored.result_data, { value: 'More' }],
  })
  app.goOnline()
  await app.settled()
  expect(worker.work.formResults.need(sent.id).answers).toMatchObject([
    { filepaths: paths },
    { value: 'More' },
  ])
})

test('an unfinished form goes on under the id that the server gives it', async () => {
  let app = await worker.open({ isOnline: false })
  const item = samples.formResult({ in_progress: true, order_resource_date_id: null })
  const savedId = await app.FormProgressStore.add({ id: item.form.id, title: 'Site photos', item })
  await app.createFormResult({ ...item, id: Number(savedId) })
  app.queueForm('formCreate', Number(savedId))
  const edited = { ...item, id: savedId, result_data: [{ field_id: 1, value: 'South gate' }, answers[1]!] }
  await app.FormProgressStore.update(savedId, { id: item.form.id, item: edited })
  app.queueForm('inProgressFormUpdate', Number(savedId))
  await eventually(async () =>
    expect(await app.storageService.getItem('offline.queue')).toMatchObject([
      { action: 'inProgressFormUpdate' },
    ]),
  )
  app.close()

  const before = worker.work.formResults.all().length
  app = await worker.open({ isOnline: false })
  const { RouteStore } = await import('#/state/navigation/RouteStore')
  RouteStore.push('/formresult/:id/:type?', { id: savedId })
  const renamed: object[] = []
  app.FormProgressStore.listen({ event: 'remove', callback: (removal) => renamed.push(removal) })
  app.goOnline()
  await app.settled()
  const [result, ...others] = worker.work.formResults.all().slice(before)
  expect(others).toEqual([])
  expect(result).toMatchObject({ inProgress: true, answers: [{ value: 'South gate' }, {}] })
  const id = String(result!.id)
  expect(renamed).toEqual([{ old: savedId, new: id }])
  expect(app.FormProgressStore.findAll()).toMatchObject([{ savedId: id, item: { id: result!.id } }])
  expect(RouteStore.getCurrentPath()).toBe(RouteStore.resolveRoute('/formresult/:id/:type?', { id }))
})

test('an edit that was given up does not come back with the next one', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { id } = (await app.createFormResult(samples.formResult({ in_progress: false }))).body!.data
  await app.refreshLists()
  const edit = (field_id: number, value: string) => ({
    ...samples.formResult(),
    id,
    result_data: [{ field_id, value }],
  })
  worker.platform.fail({
    operation: 'addFormResultVersion',
    status: 200,
    body: [{ errors: [{ message: 'Closed' }] }],
  })
  app.goOffline()
  await app.saveFormResultVersion(edit(1, 'Wrong'))
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(1))
  const [failed] = app.failed()
  expect(failed!.getSnapshot().context.errorMessages).toEqual(['Closed'])
  failed!.send({ type: 'MANUALLY_DISCARDED' })
  await eventually(() => expect(app.changes()).toEqual([]))
  const [stored] = (await app.getOfflineList('formResults'))!
  expect(stored).toMatchObject({ id, result_data: [{ value: 'North gate' }, {}] })
})

test('a form of a shift that still waits for the server counts as filled in', async () => {
  const app = await worker.open()
  const shift = await app.runningShift()
  const { unsentFormsOf } = await import('./formResults')
  app.goOffline()
  const result = samples.formResult({ order_resource_date_id: shift.id })
  app.queueForm('formSubmit', (await app.createFormResult(result)).body!.data.id)
  worker.platform.fail({ path: '/form-results', status: 503 })
  app.goOnline()
  await eventually(() => expect(worker.platform.arrived('/form-results')).not.toEqual([]))
  expect(await unsentFormsOf(shift.id)).toEqual(new Set([result.form.id]))
  expect(await unsentFormsOf(shift.id + 1)).toEqual(new Set())
})
