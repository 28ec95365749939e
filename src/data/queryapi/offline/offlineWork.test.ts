// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, test, vi } from 'vitest'
import type { TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { isServerId } from '#/offline/isServerId'
import { leftBy } from '#/offline/storageKeys'
import { eventually, minutesAgo, playOlderWorker, samples } from '#/testing/playOlderWorker'

/**
 * The user id of the person whom worker.open signs in when no other is named; records made in
 * these tests carry it as createdBy.
 */
const MIA = 11
const worker = playOlderWorker()

// Each run closes the app right after the first write to one of the three lists once the
// connection is back, which is where a record's id on the device and its id on the server could
// come apart.
test.each(['timesheets', 'formResults', 'digitalDockets'] as const)(
  'an app that is closed while %s take their ids from the server goes on with it, and nothing counts as failed',
  async (list) => {
    let app = await worker.open({ isOnline: false })
    const { id } = (await app.createFormResult(samples.formResult())).body!.data
    app.queueForm('formSubmit', id)
    await app.saveDigitalDocket(samples.docket())
    await app.createTimesheets([samples.timesheet()], 'form')
    const { formResults, digitalDockets, timesheets } = worker.work
    // The server may hold records already, so the tests compare counts before and after instead of
    // expecting fixed numbers.
    const count = () => [formResults, digitalDockets, timesheets].map((records) => records.all().length)
    const before = count()

    const { storageService } = app
    // The original method is kept, bound to its service, because the property is replaced just
    // below and the replacement still has to do the real write.
    const write = storageService.changeItem.bind(storageService)
    const closed = new Promise<void>((resolve) => {
      storageService.changeItem = async (key, change) => {
        await write(key, change)
        if (key !== `offline.data.new.${list}`) return
        app.close()
        resolve()
        // This promise never settles, so the code that waited for the write does not go on, just
        // as in an app that was killed at this moment. The write itself is complete by then.
        await new Promise(() => undefined)
      }
    })
    app.goOnline()
    await closed

    app = await worker.open()
    await app.settled()
    expect(app.failed()).toEqual([])
    // Each kind has grown by exactly one: nothing was lost with the closed app, and nothing was
    // created a second time by the new one.
    expect(count()).toEqual(before.map((records) => records + 1))
    // An id that is not the server's would mean a record that the device still takes for unsent.
    expect((await app.getOfflineList(list))!.filter((record) => !isServerId(record.id))).toEqual([])
  },
)

test('a timesheet that is changed while it takes its id from the server is on the device once', async () => {
  const app = await worker.open({ isOnline: false })
  await app.createTimesheets([samples.timesheet()], 'form')
  const { id } = (await app.getOfflineList('timesheets'))![0]!
  const { noteAdoptedId } = await import('#/offline/adoptedIds')
  // This puts the device between two steps: the new id is already known, but the list still holds
  // the record under the old one.
  noteAdoptedId(String(id), 70099)
  await app.updateTimesheets({ id, comments: 'Rain' })
  // The change names the old id and must still find the record. A list of exactly one entry shows
  // that it did not add a copy under either id.
  expect(await app.getOfflineList('timesheets')).toMatchObject([{ id: 70099, comments: 'Rain' }])
})

test('what was not sent stays through a refresh, and what was refused can be repaired after it', async () => {
  const app = await worker.open()
  await app.refreshLists()
  const shift = await app.runningShift()
  app.goOffline()
  await app.checkinAllocationOffline(shift, minutesAgo(60), { latitude: -27, longitude: 153 })
  const timesheet = {
    user: { id: MIA },
    allocation: { id: shift.id },
    submitted_date: DateTime.now().toISODate(),
    activities: [{ activity: { id: 101, rule: 1 }, start_time: '08:00', end_time: '16:00' }],
    break_time: 30,
  }
  await app.createTimesheets([timesheet], 'form')
  const { id } = (await app.getOfflineList('timesheets'))![0]!
  // A 422 is a refusal and not a missing answer, so both changes end as failed and wait for the
  // worker instead of being sent again by themselves.
  worker.platform.fail({ path: '/allocations/', status: 422, message: 'Too far away' })
  worker.platform.fail({ path: '/timesheets', status: 422, message: 'Overlaps' })
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(2))

  // The server knows neither the check-in nor the timesheet, so lists taken from its answers alone
  // would wipe out both.
  await app.refreshLists()
  const stored = (await app.getOfflineList('allocations'))!.find((one) => one.id === shift.id)
  expect(stored).toMatchObject({ check_in_geolocation: { latitude: -27 }, timesheet: { id } })
  expect((await app.getOfflineList('timesheets'))![0]).toMatchObject({ id, total_time: '7:30' })
  const failed = app.failed().map((change) => change.getSnapshot().context)
  // The failed change must still carry what the worker entered, or there would be nothing to
  // repair.
  expect(failed.find(({ action }) => action === 'timesheetCreate')).toMatchObject({
    failedPayload: { id, submitted_date: timesheet.submitted_date },
  })

  worker.platform.recover()
  // The worker writes the hours anew with a longer break, now with a connection, so this goes to
  // the server as a timesheet of its own.
  expect(await app.createTimesheets([{ ...timesheet, break_time: 60 }], 'form')).toMatchObject({
    success: true,
  })
  const { queueId } = failed.find(({ action }) => action === 'timesheetCreate')!
  // The replaced change is settled first, by its queueId, so that the old hours do not go out as
  // well. Only then is the first of the remaining failures told to go again, which is the
  // check-in, as the last expectation shows.
  app.service.send({ type: 'MANUALLY_FIXED_OPERATION_SERVICE', data: { queueId } })
  app.failed()[0]!.send({ type: 'FIX' })
  await eventually(() => expect(app.changes()).toHaveLength(0))
  expect(worker.work.allocations.need(shift.id).checkIn).toBeTruthy()
})

test('a refresh knows what was sent while it waited for its answer', async () => {
  const app = await worker.open()
  app.goOffline()
  await app.createTimesheets([samples.timesheet()], 'form')
  let answer = () => undefined as void
  const reach = fetch
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) => {
    // The server answers at once, but the answer is handed over only when the test calls answer().
    // In between the timesheet is sent, so the refresh ends with knowledge that is out of date.
    const answered = await reach(address, request)
    if (!String(request.body).includes('offlineTimesheetCache')) return answered
    // Only the first matching request is held back; those after it must pass, or the queue could
    // never settle.
    vi.stubGlobal('fetch', reach)
    await new Promise<void>((resolve) => (answer = resolve))
    return answered
  })
  app.OfflineStore.setConnection('online')
  const refreshed = app.refreshLists()
  await app.settled()
  answer()
  await refreshed
  const sent = worker.work.timesheets.all().at(-1)!
  // The late answer does not replace the list blindly: the timesheet that was sent meanwhile
  // stays, under the server's id.
  expect((await app.getOfflineList('timesheets'))!.map(({ id }) => id)).toContain(sent.id)
})

test('a refresh that a logout cuts short leaves nothing for the next worker', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { formResults } = worker.work
  // The id is left out so that each copy gets one of its own. Twelve more results make the list
  // too long for a single page.
  const { id: _, ...result } = formResults.find(({ createdBy }) => createdBy === MIA)!
  for (let count = 0; count < 12; count++) formResults.add(result)
  const app = await worker.open()
  const { clearSessionData } = await import('#/util/sessionEnd')
  const reach = fetch
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) => {
    const answered = await reach(address, request)
    // The logout falls between the server's answer and its delivery, so the loader gets a second
    // page that belongs to a session already over.
    if (String(request.body).includes('"page":1')) {
      app.AppStore.logoutClear()
      clearSessionData()
    }
    return answered
  })
  await app.refreshLists()
  expect(worker.platform.arrived('offlineFormResultCache')).toHaveLength(2)
  // Null means that no list was stored at all, not even the page that arrived before the logout.
  expect(await app.getOfflineList('formResults')).toBeNull()
})

test('whoever signs in next sees and sends nothing of the first worker, who finds it all again and sends it once', async () => {
  const { allocations, digitalDockets, formResults, timesheets } = worker.work
  const count = () => [formResults, digitalDockets, timesheets].map((records) => records.all().length)
  const before = count()
  const app = await worker.open()
  await app.refreshLists()
  const shift = await app.runningShift()
  app.goOffline()
  await app.checkinAllocationOffline(shift, minutesAgo(10))
  const { id } = (await app.createFormResult(samples.formResult())).body!.data
  app.queueForm('formSubmit', id)
  await app.saveDigitalDocket(samples.docket())
  await app.createTimesheets([samples.timesheet()], 'form')
  const draft = { id: 601, title: 'Draft', item: { result_data: samples.answers } }
  const savedId = await app.FormProgressStore.add(draft)
  await (await import('#/auth/tearDown')).tearDownSession('refused', leftBy.logout)
  app.close()

  const next = await worker.open({ person: { tenantId: 'ridgeline', userId: 12 } })
  // The checks below expect that nothing happens. Without some time for a wrong request to go out,
  // they would pass too early.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(next.changes()).toEqual([])
  expect(next.FormProgressStore.findAll()).toEqual([])
  for (const list of ['allocations', 'formResults', 'digitalDockets', 'timesheets'] as const)
    expect(await next.getOfflineList(list)).toBeNull()
  expect(worker.platform.arrived('/checkin')).toEqual([])
  expect(count()).toEqual(before)
  await (await import('#/auth/tearDown')).tearDownSession('user', leftBy.logout)
  next.close()

  const back = await worker.open()
  await back.settled()
  expect(back.failed()).toEqual([])
  // The work comes back from what was set aside at the logout. One more of each kind shows that it
  // was sent, and sent once.
  expect(count()).toEqual(before.map((records) => records + 1))
  expect(allocations.need(shift.id).checkIn).toBeTruthy()
  // The form's answer must point to a file that the storage really has, so the photo was kept
  // through the change of workers too.
  const photo = (formResults.all().at(-1)!.answers[1] as { filepaths: string[] }).filepaths[0]!
  expect(worker.platform.storage.has(photo)).toBe(true)
  expect(back.FormProgressStore.get(savedId)).toMatchObject(draft)
})

test('a form whose photos are still on their way when its worker has to leave is not sent in the name of the next one', async () => {
  const { formResults } = worker.work
  const before = formResults.all().length
  const app = await worker.open({ isOnline: false })
  const { id } = (await app.createFormResult(samples.formResult())).body!.data
  app.queueForm('formSubmit', id)
  const reach = fetch
  let upload = () => undefined as void
  const isUploading = new Promise<void>((begun) => {
    vi.stubGlobal('fetch', async (address: string, request: RequestInit) => {
      // The function that lets the upload go on is stored in upload and passed to begun in one
      // step, so it can be called as soon as isUploading is done.
      if (request?.method === 'PUT') await new Promise<void>((resolve) => begun((upload = resolve) as never))
      return reach(address, request)
    })
  })
  app.goOnline()
  await isUploading
  const { claimDevice, tearDownSession } = await import('#/auth/tearDown')
  await tearDownSession('refused', leftBy.logout)
  // The same app now holds the next worker's token. A form that simply went on after its upload
  // would be sent in that person's name.
  app.AppStore.rawToken = await worker.platform.tokenOf('ridgeline', 12)
  await claimDevice('ridgeline', 12)
  expect(app.changes()).toEqual([])
  upload()
  await new Promise((resolve) => setTimeout(resolve, 300))
  app.close()

  const back = await worker.open()
  await back.settled()
  const sent = formResults.all().slice(before)
  // Exactly one new result, created by the first worker: the interrupted form was neither lost nor
  // sent by both.
  expect(sent.map(({ createdBy }) => createdBy)).toEqual([MIA])
})

test('an app that is closed while it makes room for the next worker has everything for the first one', async () => {
  let app = await worker.open()
  await app.refreshLists()
  app.goOffline()
  await app.createTimesheets([samples.timesheet()], 'form')
  const before = await app.getOfflineList('timesheets')
  // Only the first half of a change of workers runs here: the work is set aside, but nobody else
  // claims the device before the app closes.
  await (await import('../../leftWork')).setWorkAside(`ridgeline/${MIA}`)
  app.close()
  // Without a connection the list cannot come from the server, so it must have been brought back
  // from the device.
  app = await worker.open({ isOnline: false })
  expect(await app.getOfflineList('timesheets')).toEqual(before)
  // The refreshed records count as well as the new one. A list with a single entry would not show
  // that both kinds came back.
  expect(before!.length).toBeGreaterThan(1)
})

test('a timesheet says the same to the server whether it was written with a connection or without one', async () => {
  // The type check at the end demands every field of the payload except id and utcOffset, so a
  // field added later stops this from compiling until it is covered here as well.
  const timesheet = {
    ...samples.timesheet(),
    allocation: null,
    order: null,
    project: { id: 501 },
    assets: [{ id: 201 }],
    allowances: [{ id: worker.work.allowances.all()[0]!.id }],
    break_time: 30,
    comments: 'Rain',
    location: 'North gate',
    checkin_geolocation: { latitude: -27, longitude: 153 },
    docket: {
      number: '12',
      date: '2024-05-06',
      comments: 'Wet',
      image: { data: btoa('paper'), filename: 'docket.png' },
    },
    digital_docket: { id: worker.work.digitalDockets.all()[0]!.id },
    signature: { name: 'Mia', image: { data: btoa('signature'), filename: 'signature.png' } },
    email_summary: { recipient: 'site@example.com' },
  } satisfies Required<Omit<TimesheetPayload, 'id' | 'utcOffset'>>
  const app = await worker.open()
  expect(await app.createTimesheets([timesheet], 'form')).toMatchObject({ success: true })
  app.goOffline()
  await app.createTimesheets([timesheet], 'form')
  app.goOnline()
  await app.settled()
  const [online, later] = worker.platform.arrived('/timesheets').map(({ body }) => body)
  // The online request sets the standard, with the timesheet unchanged inside items. The one from
  // the queue is then compared with it.
  expect(online).toEqual({ items: [timesheet] })
  expect(later).toEqual(online)
})
