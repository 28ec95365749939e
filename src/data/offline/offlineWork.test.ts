// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, test, vi } from 'vitest'
import { isServerId } from '#/offline/isServerId'
import { eventually, playOlderWorker } from './playOlderWorker'

const MIA = 11
const worker = playOlderWorker()
/**
 * The app's type is taken from what `open` resolves to, so the helpers below follow it without a
 * declaration of their own.
 */
type App = Awaited<ReturnType<typeof worker.open>>

const picture = `data:image/png;base64,${btoa('a picture')}`
/** Two answers, one of them with a photo that was taken without a connection. */
const answers = [
  { field_id: 1, value: 'North gate' },
  { '$type:imagecapture': true, field_id: 2, attachments: [picture], filenames: ['1.png'], filepaths: [''] },
]
/**
 * Looks at the second answer, where `answers` has its photo, and asks whether the storage holds a
 * file under the path that the record names. A path that was made up or left empty gives false.
 */
const isPhotoStored = ({ answers: stored }: { answers: object[] }) =>
  worker.platform.storage.has((stored[1] as { filepaths: string[] }).filepaths[0]!)

/**
 * The tests call this after saving a form result, because saving alone doesn't put the submission
 * in the queue here. Dockets and timesheets are sent without such a call. The queue takes the id
 * as a string.
 */
const queue = (app: App, action: 'formCreate' | 'formSubmit' | 'inProgressFormUpdate', id: number) =>
  app.service.send({
    type: 'ADD_OPERATION_SERVICE',
    data: { action, entityId: String(id), title: 'Form' },
  })

/**
 * `more` is spread last, so it can override the defaults, such as `in_progress: true` for a draft.
 */
const formResult = (more: object = {}) => {
  const { id, title } = worker.work.forms.find((form) => form.title === 'Site photos')!
  return { form: { id, title }, result_data: answers, in_progress: false, ...more }
}
const docket = () => ({
  docket_template: { id: worker.work.docketTemplates.all()[0]!.id },
  client: { id: 301 },
  result_data: answers,
})

/**
 * Belongs to no allocation. From 08:00 to 12:00 without a break makes a total of 4:00.
 */
const looseTimesheet = () => ({
  user: { id: MIA },
  client: { id: 301 },
  task: { id: 251 },
  submitted_date: '2024-05-06',
  activities: [{ activity: { id: 101 }, start_time: '08:00', end_time: '12:00' }],
})

/** A shift that runs now. */
async function runningShift(app: App) {
  const now = DateTime.now()
  const { id } = worker.work.allocations.find(({ userId, shiftId, status, checkIn }) => {
    const { startAt, endAt } = worker.work.shifts.need(shiftId)
    // The shift is chosen by the clock, so the test data must hold a confirmed shift of this
    // worker that has begun, has not ended and has no check-in; otherwise the `!` below gives way
    // to an error.
    const isNow = DateTime.fromISO(startAt) < now && now < DateTime.fromISO(endAt)
    return userId === MIA && status === 'confirmed' && !checkIn && isNow
  })!
  return (await app.getAllocation(id))!
}
/**
 * Cut to whole seconds and written without milliseconds.
 */
const minutesAgo = (minutes: number) =>
  DateTime.now().minus({ minutes }).startOf('second').toISO({ suppressMilliseconds: true })

/**
 * The check-out lies five minutes back, so it comes after the check-ins of these tests, which are
 * 10 to 125 minutes old.
 */
const checkOut = (userId = MIA) => ({
  check_out_time: minutesAgo(5),
  user: { id: userId },
  break_time: 30,
  comments: 'Rain',
  docket: { number: '12', date: '2024-05-06', comments: '', image: { data: btoa('paper') } },
  signature: { name: 'Mia', image: { data: btoa('signature') } },
})

test('a form and a docket filled in without a connection reach the server with their photos', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  await app.refreshLists()
  // The spy silences errors, so a refresh that went wrong has to be looked for explicitly.
  expect(vi.mocked(console.error).mock.calls).toEqual([])
  app.goOffline()
  const { id } = (await app.createFormResult(formResult())).body!.data
  queue(app, 'formSubmit', id)
  expect(await app.saveDigitalDocket(docket(), '1700000000001')).toMatchObject({ success: true })
  expect((await app.getFormResultList())!.map((result) => result.id)).toContain(id)
  const { formResults, digitalDockets } = worker.work
  // Counted while still offline; each count must grow by exactly one, which rules out both a lost
  // record and a double one.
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
  // The lists were filled under local ids. Finding the server's ids here shows that the records
  // were renamed, not just sent.
  expect((await app.getOfflineList('digitalDockets'))!.map((one) => one.id)).toContain(sent.id)
})

test('photos that the storage refuses hold back what they belong to, and the worker is told', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { DialogStore } = await import('#/app/stores/DialogStore')
  const savedId = await app.DocketProgressStore.add({ id: 651, title: 'Docket', item: docket() })
  // Only the PUT to the storage fails. Signed addresses are still handed out, so the refusal comes
  // at the upload itself.
  worker.platform.fail({ path: '/storage/', method: 'PUT', status: 403 })
  expect(await app.createFormResult(formResult())).toMatchObject({ success: false })
  expect(DialogStore.shown?.settings.title).toBe('Unable to upload to S3')
  expect(await app.saveDigitalDocket(docket(), savedId)).toMatchObject({ success: false })
  // The upload comes before the record: without a stored photo neither request may go out.
  expect(worker.platform.arrived('/form-results')).toEqual([])
  expect(worker.platform.arrived('addDigitalDocket')).toEqual([])
  // The draft still has the picture's content, so the worker can try again without taking it anew.
  expect(app.DocketProgressStore.get(savedId)!.item).toMatchObject({ result_data: answers })

  app.goOffline()
  const { id } = (await app.createFormResult(formResult())).body!.data
  queue(app, 'formSubmit', id)
  app.goOnline()
  // The attempt made online above already asked for a signed address once, so only a second
  // request shows that the queue has tried as well.
  await eventually(() => expect(worker.platform.arrived('createSignedFormFileUrl').length).toBeGreaterThan(1))
  await eventually(() => expect(app.changes()[0]!.getSnapshot().value).toBe('pending'))
  // The local record still has its picture after the queue's failed attempt, which the retry below
  // depends on.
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
  // These photos are named by device addresses instead of data addresses, so their content has to
  // be fetched before it can be uploaded.
  const files = new Map([1, 2, 3].map((place) => [`/_capacitor_file_/${place}.png`, `photo ${place}`]))
  const app = await worker.open()
  app.goOffline()
  const reach = fetch
  // Answers for the device's files and passes everything else to the played server. A file that is
  // no longer in the map gives a 404, as a deleted one would.
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) =>
    address.startsWith('/_capacitor_file_/')
      ? new Response(files.get(address), { status: files.has(address) ? 200 : 404 })
      : reach(address, request),
  )
  const [, photos] = answers
  const attachments = [...files.keys()]
  const result = {
    ...formResult(),
    result_data: [{ ...photos, attachments, filenames: ['1.png', '2.png', '3.png'], filepaths: [] }],
  }
  const { id } = (await app.createFormResult(result)).body!.data
  queue(app, 'formSubmit', id)
  // Fails once only, so the retry gets through without a call to `recover`.
  worker.platform.fail({ path: '2.png', method: 'PUT', status: 403, times: 1 })
  app.goOnline()
  // Waits until the refusal has been counted as one attempt without an answer; a retry sent sooner
  // would not test the second round.
  await eventually(() => expect(app.changes()[0]!.getSnapshot().context.unanswered).toBe(1))
  app.changes()[0]!.send({ type: 'RETRY' })
  await app.settled()
  const isUpload = ({ method }: { method: string }) => method === 'PUT'
  // Three photos and one repeat of `2.png` make four. Six would mean that the retry had sent the
  // other two again.
  expect(worker.platform.arrived('/storage/').filter(isUpload)).toHaveLength(4)
  const sent = worker.work.formResults.all().at(-1)!
  const paths = (sent.answers[0] as { filepaths: string[] }).filepaths
  // The paths keep the order of the file names, although the second photo was stored last.
  expect(paths.map((path) => path.split('/').at(-1))).toEqual(['1.png', '2.png', '3.png'])

  // The phone drops its copies when the server has the form.
  files.clear()
  app.goOffline()
  const stored = (await app.getOfflineList('formResults'))!.find((one) => one.id === sent.id)!
  // `result` still lists the device addresses, but its answers are replaced by the stored ones.
  // With the files gone, an attempt to read a photo again would fail, so the new version has to
  // live on the stored paths.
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

test('check-in and check-out arrive in order, each once, also when the app is closed in between', async () => {
  let app = await worker.open()
  const shift = await runningShift(app)
  app.goOffline()
  expect(await app.checkinAllocationOffline(shift, minutesAgo(125), null)).toEqual({ success: true })
  // Gives the queue time to be written before the app closes, since the next one has only the
  // storage to go by.
  await new Promise((resolve) => setTimeout(resolve, 50))
  app.close()

  app = await worker.open({ isOnline: false })
  expect(await app.checkoutAllocationOffline(shift, checkOut())).toEqual({ success: true })
  // From 125 to 5 minutes ago is 120 minutes; less the break of 30 that leaves 01:30.
  expect((await app.getTimesheetList())![0]).toMatchObject({ total_time: '01:30', comments: 'Rain' })
  // The server carries the check-in out, and the answer is lost with the app.
  worker.platform.fail({ path: '/checkin', noAnswer: 'lost', times: 1 })
  app.goOnline()
  // Closes only once the server has the check-in, so the app goes down not knowing that it
  // arrived.
  await eventually(() => expect(worker.work.allocations.need(shift.id).checkIn).toBeTruthy())
  app.close()

  app = await worker.open()
  await app.settled()
  expect(app.failed()).toEqual([])
  const paths = worker.platform.arrived('/allocations/').map(({ path }) => path.split('/').at(-1))
  // The check-in goes out twice because its first answer was lost, and the check-out waits until
  // one has been answered. The server must still end up with a single timesheet.
  expect(paths).toEqual(['checkin', 'checkin', 'checkout'])
  const timesheets = worker.work.timesheets.where(({ allocationId }) => allocationId === shift.id)
  expect(timesheets).toMatchObject([{ comments: 'Rain', signatureName: 'Mia' }])
  const [listed] = (await app.getOfflineList('timesheets'))!
  expect(listed!.id).toBe(timesheets[0]!.id)
})

test.each(['timesheets', 'formResults', 'digitalDockets'] as const)(
  'an app that is closed while %s take their ids from the server goes on with it, and nothing counts as failed',
  async (list) => {
    let app = await worker.open({ isOnline: false })
    const { id } = (await app.createFormResult(formResult())).body!.data
    queue(app, 'formSubmit', id)
    await app.saveDigitalDocket(docket())
    await app.createTimesheets([looseTimesheet()])
    const { formResults, digitalDockets, timesheets } = worker.work
    const count = () => [formResults, digitalDockets, timesheets].map((records) => records.all().length)
    const before = count()

    const { storageService } = app
    const write = storageService.setItem.bind(storageService)
    // Replaced only after the records were made offline, so the first write of this list that
    // follows belongs to the sending.
    const closed = new Promise<void>((resolve) => {
      storageService.setItem = async (key, value) => {
        await write(key, value)
        if (key !== `offline.data.new.${list}`) return
        app.close()
        resolve()
        // The write never comes to its end for the caller. Nothing after it can run, as if the app
        // had been killed right after the list was stored and before the next step.
        await new Promise(() => undefined)
      }
    })
    app.goOnline()
    await closed

    app = await worker.open()
    await app.settled()
    expect(app.failed()).toEqual([])
    // All three kinds are counted in each run, since the interruption at one list must not double
    // or lose records of the others.
    expect(count()).toEqual(before.map((records) => records + 1))
    expect((await app.getOfflineList(list))!.filter((record) => !isServerId(record.id))).toEqual([])
  },
)

test('a new check-out takes the place of the one before, not of a timesheet that the worker wrote', async () => {
  const app = await worker.open()
  const shift = await runningShift(app)
  app.goOffline()
  await app.checkinAllocationOffline(shift, minutesAgo(60))
  // This timesheet names the same shift as the check-outs do, so the allocation alone can't tell
  // which one to replace.
  await app.createTimesheets([{ ...looseTimesheet(), allocation: { id: shift.id } }])
  for (const comments of ['Rain', 'Storm'])
    await app.checkoutAllocationOffline(shift, { ...checkOut(), comments })
  // Matching needs the same length, so "Rain" must be gone and the worker's own timesheet must
  // still be there.
  expect(await app.getOfflineList('timesheets')).toMatchObject([
    { comments: 'Storm' },
    { submitted_date: looseTimesheet().submitted_date },
  ])
})

test('a change of a timesheet that was made without a connection changes what it names and nothing else', async () => {
  const app = await worker.open()
  const photo = { number: '7', image: { data: btoa('paper'), filename: 'a.png' } }
  // Sent online, so the server's record is there to compare with before anything is changed.
  await app.createTimesheets([
    { ...looseTimesheet(), submitted_date: DateTime.now().toISODate(), docket: photo },
  ])
  const { timesheets } = worker.work
  const sent = timesheets.all().at(-1)!
  await app.refreshLists()
  expect(await app.getTimesheetList()).toContainEqual(expect.objectContaining({ id: sent.id, comments: '' }))

  app.goOffline()
  // Signing sends the signature alone.
  const signature = { image: { data: btoa('signature') }, name: 'Mia' }
  // Two partial changes in a row: the second has no comments and must not wipe out those of the
  // first.
  await app.updateTimesheets({ id: sent.id, comments: 'Late' })
  await app.updateTimesheets({ id: sent.id, signature })
  const shown = (await app.getTimesheetList())!.find(({ id }) => id === sent.id)
  // Client and hours were in neither change. They must come from the stored record, with 08:00 to
  // 12:00 still shown as 4:00.
  expect(shown).toMatchObject({
    comments: 'Late',
    signature_name: 'Mia',
    total_time: '4:00',
    client: { id: 301 },
  })

  app.goOnline()
  await app.settled()
  expect(app.failed()).toEqual([])
  // Sets apart the fields that were meant to change, so that `rest` can be held against the
  // original.
  const { signature: stored, signatureName, comments, entries, ...rest } = timesheets.need(sent.id)
  expect([signatureName, comments, worker.platform.storage.has(stored!)]).toEqual(['Mia', 'Late', true])
  expect(entries).toEqual(sent.entries)
  expect(rest).toMatchObject({ roleId: 251, clientId: 301, capturedDocketId: sent.capturedDocketId })
})

test('what was not sent stays through a refresh, and what was refused can be repaired after it', async () => {
  const app = await worker.open()
  await app.refreshLists()
  const shift = await runningShift(app)
  app.goOffline()
  await app.checkinAllocationOffline(shift, minutesAgo(60), { latitude: -27, longitude: 153 })
  const timesheet = {
    user: { id: MIA },
    allocation: { id: shift.id },
    submitted_date: DateTime.now().toISODate(),
    activities: [{ activity: { id: 101, rule: 1 }, start_time: '08:00', end_time: '16:00' }],
    break_time: 30,
  }
  await app.createTimesheets([timesheet])
  const { id } = (await app.getOfflineList('timesheets'))![0]!
  // Both requests are answered with a refusal, so they end up as failed, unlike a lost connection,
  // after which the queue tries again.
  worker.platform.fail({ path: '/allocations/', status: 422, message: 'Too far away' })
  worker.platform.fail({ path: '/timesheets', status: 422, message: 'Overlaps' })
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(2))

  await app.refreshLists()
  const stored = (await app.getOfflineList('allocations'))!.find((one) => one.id === shift.id)
  // The server has neither the position nor the timesheet, since it refused both. A refresh that
  // simply took over its answer would drop them from the allocation.
  expect(stored).toMatchObject({ check_in_geolocation: { latitude: -27 }, timesheet: { id } })
  // Eight hours from 08:00 to 16:00, less a break of 30 minutes.
  expect((await app.getOfflineList('timesheets'))![0]).toMatchObject({ id, total_time: '7:30' })
  const failed = app.failed().map((change) => change.getSnapshot().context)
  expect(failed.find(({ action }) => action === 'timesheetCreate')).toMatchObject({
    failedPayload: { id, submitted_date: timesheet.submitted_date },
  })

  worker.platform.recover()
  // The worker's correction goes straight to the server as a new timesheet. The failed entry stays
  // in the queue until it is told.
  expect(await app.createTimesheets([{ ...timesheet, break_time: 60 }])).toMatchObject({ success: true })
  const { queueId } = failed.find(({ action }) => action === 'timesheetCreate')!
  // Marks the refused timesheet as dealt with, so it isn't sent a second time. What is left is the
  // check-in, which `FIX` sends again.
  app.service.send({ type: 'MANUALLY_FIXED_OPERATION_SERVICE', data: { queueId } })
  app.failed()[0]!.send({ type: 'FIX' })
  await eventually(() => expect(app.changes()).toHaveLength(0))
  expect(worker.work.allocations.need(shift.id).checkIn).toBeTruthy()
})

test('a refresh knows what was sent while it waited for its answer', async () => {
  const app = await worker.open()
  app.goOffline()
  await app.createTimesheets([looseTimesheet()])
  let answer = () => undefined as void
  const reach = fetch
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) => {
    // The server answers first and the answer is held back afterwards, so it describes the time
    // before the timesheet arrived.
    const answered = await reach(address, request)
    if (!String(request.body).includes('offlineTimesheetCache')) return answered
    // Takes the stub away at once, so only this one answer is held and the queue can send freely.
    vi.stubGlobal('fetch', reach)
    await new Promise<void>((resolve) => (answer = resolve))
    return answered
  })
  app.OfflineStore.setConnection('online')
  const refreshed = app.refreshLists()
  await app.settled()
  // Released only after the queue has settled. The outdated answer now comes in last and must not
  // remove the timesheet that was sent meanwhile.
  answer()
  await refreshed
  const sent = worker.work.timesheets.all().at(-1)!
  expect((await app.getOfflineList('timesheets'))!.map(({ id }) => id)).toContain(sent.id)
})

test('a refresh that a logout cuts short leaves nothing for the next worker', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { formResults } = worker.work
  const { id: _, ...result } = formResults.find(({ createdBy }) => createdBy === MIA)!
  // Twelve more results of the same worker make the list long enough to be fetched in several
  // pages. They are added without an id, which was taken off above.
  for (let count = 0; count < 12; count++) formResults.add(result)
  const app = await worker.open()
  const { clearSessionData } = await import('#/app/util/sessionEnd')
  const reach = fetch
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) => {
    const answered = await reach(address, request)
    // The session ends between the server's answer and its use: the page still reaches the
    // refresh, but the worker is gone.
    if (String(request.body).includes('"page":1')) {
      app.AppStore.logoutClear()
      clearSessionData()
    }
    return answered
  })
  await app.refreshLists()
  // No further page is asked for after the logout, and the pages that had come are not stored
  // either.
  expect(worker.platform.arrived('offlineFormResultCache')).toHaveLength(2)
  expect(await app.getOfflineList('formResults')).toBeNull()
})

test('an unfinished form goes on under the id that the server gives it', async () => {
  let app = await worker.open({ isOnline: false })
  const item = formResult({ in_progress: true, order_resource_date_id: null })
  const savedId = await app.FormProgressStore.add({ id: item.form.id, title: 'Site photos', item })
  // The result gets the draft's own id, which ties the two together until the server gives
  // another.
  await app.createFormResult({ ...item, id: Number(savedId) })
  queue(app, 'formCreate', Number(savedId))
  const edited = { ...item, id: savedId, result_data: [{ field_id: 1, value: 'South gate' }, answers[1]!] }
  await app.FormProgressStore.update(savedId, { id: item.form.id, item: edited })
  queue(app, 'inProgressFormUpdate', Number(savedId))
  // Creation and later edit have become one entry, and it has to be in storage before the app
  // closes. Sent separately they might leave two results.
  await eventually(async () =>
    expect(await app.storageService.getItem('offline.queue')).toMatchObject([
      { action: 'inProgressFormUpdate' },
    ]),
  )
  app.close()

  const before = worker.work.formResults.all().length
  app = await worker.open({ isOnline: false })
  const { RouteStore } = await import('#/app/navigation/RouteStore')
  // The form is open under its local id while it is being sent, so the route has to follow the new
  // id too.
  RouteStore.push('/formresult/:id/:type?', { id: savedId })
  const renamed: object[] = []
  app.FormProgressStore.listen({ event: 'remove', callback: (removal) => renamed.push(removal) })
  app.goOnline()
  await app.settled()
  const [result, ...others] = worker.work.formResults.all().slice(before)
  expect(others).toEqual([])
  expect(result).toMatchObject({ inProgress: true, answers: [{ value: 'South gate' }, {}] })
  const id = String(result!.id)
  // The listener is told both ids, so whoever holds the old one can move on to the new.
  expect(renamed).toEqual([{ old: savedId, new: id }])
  expect(app.FormProgressStore.findAll()).toMatchObject([{ savedId: id, item: { id: result!.id } }])
  expect(RouteStore.getCurrentPath()).toBe(RouteStore.resolveRoute('/formresult/:id/:type?', { id }))
})

test('whoever signs in next on the device sees nothing of the first worker, and sends nothing of theirs', async () => {
  const app = await worker.open()
  await app.refreshLists()
  const shift = await runningShift(app)
  app.goOffline()
  await app.checkinAllocationOffline(shift, minutesAgo(10))
  const { id } = (await app.createFormResult(formResult())).body!.data
  queue(app, 'formSubmit', id)
  await app.FormProgressStore.add({ id: 601, title: 'Draft', item: {} })
  const { tearDownSession } = await import('#/auth/tearDown')
  // Ends the session while a check-in, a submitted form and a draft are all still unsent.
  await tearDownSession('refused', [])
  app.close()

  const next = await worker.open({ person: { tenantId: 'ridgeline', userId: 12 } })
  // The checks below are for things that must not happen, so the queue first gets time in which it
  // could have sent something.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(next.changes()).toEqual([])
  expect(next.FormProgressStore.findAll()).toEqual([])
  // `null` means that the list was never filled for this worker, which is more than an empty list
  // would tell.
  for (const list of ['allocations', 'formResults', 'timesheets'] as const)
    expect(await next.getOfflineList(list)).toBeNull()
  expect(worker.platform.arrived('/checkin')).toEqual([])
  expect(worker.platform.arrived('/form-results')).toEqual([])
})
