// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, test, vi } from 'vitest'
import { eventually, minutesAgo, playOlderWorker, samples } from '#/testing/playOlderWorker'

const worker = playOlderWorker()
/** In the tenant "harbour". */
const [SAM, OLIVE] = [21, 22]

// The queue has to survive two closings of the app. The check-in is made in one opening and the
// check-out in the next, both without a connection, so the third opening has to send what is left
// from what the device has kept.
test('check-in and check-out arrive in order, each once, also when the app is closed in between', async () => {
  let app = await worker.open()
  const shift = await app.runningShift()
  app.goOffline()
  expect(await app.checkinAllocationOffline(shift, minutesAgo(125), null)).toEqual({ success: true })
  app.close()

  app = await worker.open({ isOnline: false })
  expect(await app.checkoutAllocationOffline(shift, samples.checkOut())).toEqual({ success: true })
  // Neither step has reached the server yet, so the hours shown here come from the check-in and
  // check-out that the device holds, although the app was closed between them.
  expect((await app.getTimesheetList())![0]).toMatchObject({ total_time: '01:30', comments: 'Rain' })
  // The server carries the check-in out, and the answer is lost with the app.
  worker.platform.fail({ path: '/checkin', noAnswer: 'lost', times: 1 })
  app.goOnline()
  // Closing before the server's record shows the check-in could cut the request off on its way.
  // The case wanted is the other one, where the server has the check-in and the device does not
  // know it.
  await eventually(() => expect(worker.work.allocations.need(shift.id).checkIn).toBeTruthy())
  app.close()

  app = await worker.open()
  await app.settled()
  expect(app.failed()).toEqual([])
  const paths = worker.platform.arrived('/allocations/').map(({ path }) => path.split('/').at(-1))
  // The check-in arrives twice because its first answer never came and the device has to ask
  // again. The check-out waits for that second answer and goes out once.
  expect(paths).toEqual(['checkin', 'checkin', 'checkout'])
  const timesheets = worker.work.timesheets.where(({ allocationId }) => allocationId === shift.id)
  // An array given to toMatchObject must also match in length, so this proves that the repeated
  // check-in left one timesheet on the shift and not two.
  expect(timesheets).toMatchObject([{ comments: 'Rain', signatureName: 'Mia' }])
  const [listed] = (await app.getOfflineList('timesheets'))!
  // The entry that was made offline must by now go by the server's id, or the device would show
  // the same hours as a second, unsent timesheet.
  expect(listed!.id).toBe(timesheets[0]!.id)
})

test('what a supervisor answers for a worker without a connection is sent, and is no shift of theirs', async () => {
  const app = await worker.open({ person: { tenantId: 'harbour', userId: SAM } })
  const { allocations } = worker.platform.world.of('harbour')
  // The shift is another person's and still pending, so a change of its status is an answer given
  // for that person.
  const { id } = allocations.find(({ userId, status }) => userId === OLIVE && status === 'pending')!
  const shift = (await app.getTeamAllocation(id))!
  await app.refreshLists()
  app.goOffline()
  // Each page is read once.
  const own = async (page: number) =>
    (await app.getAllocationList({ from: '', to: '', page }))!.map((one) => one.id)
  const before = await own(0)
  expect(await app.changeAllocationStatus(shift, 2)).toEqual({ success: true })
  // Offline, page 1 is expected to hold the same shifts as page 0 did before the answer. If the
  // changed shift had been put into the supervisor's own list, its id would appear here.
  expect(await own(1)).toEqual(before)
  app.goOnline()
  await app.settled()
  expect(allocations.need(id).status).toBe('confirmed')
})

test('a timesheet follows the docket that belongs to it', async () => {
  const app = await worker.open()
  app.goOffline()
  await app.saveDigitalDocket(samples.docket())
  // The docket was made offline, so its id comes from the device. The timesheet below refers to it
  // by that id, which the server has not given out.
  const [made] = (await app.getOfflineList('digitalDockets'))!
  await app.createTimesheets([{ ...samples.timesheet(), digital_docket: made }], 'form')
  worker.platform.fail({ operation: 'addDigitalDocket', delay: 200, times: 1 })
  app.goOnline()
  await eventually(() => expect(app.changes()).toHaveLength(1))
  // The change that is left gets a retry by hand while the docket was held up. The link between
  // the two records must be right in spite of it.
  app.changes()[0]!.send({ type: 'RETRY' })
  await app.settled()
  const [sent, timesheet] = [worker.work.digitalDockets.all().at(-1)!, worker.work.timesheets.all().at(-1)!]
  // The timesheet has to arrive with the id that the server gave the docket, so the device's id
  // must have been exchanged before the timesheet was sent.
  expect(timesheet.digitalDocketId).toBe(sent.id)
})

test('a new check-out takes the place of the one before, not of a timesheet that the worker wrote', async () => {
  const app = await worker.open()
  const shift = await app.runningShift()
  app.goOffline()
  await app.checkinAllocationOffline(shift, minutesAgo(60))
  await app.createTimesheets([{ ...samples.timesheet(), allocation: { id: shift.id } }], 'form')
  // Three timesheets are written for one shift, but two remain: "Storm" replaces "Rain", as both
  // come from a check-out, while the one from the form stays although it names the same
  // allocation.
  for (const comments of ['Rain', 'Storm'])
    await app.checkoutAllocationOffline(shift, { ...samples.checkOut(), comments })
  expect(await app.getOfflineList('timesheets')).toMatchObject([
    { comments: 'Storm' },
    { submitted_date: samples.timesheet().submitted_date },
  ])
})

test('a change of a timesheet that was made without a connection changes what it names and nothing else', async () => {
  const app = await worker.open()
  const photo = { number: '7', image: { data: btoa('paper'), filename: 'a.png' } }
  const timesheet = { ...samples.timesheet(), submitted_date: DateTime.now().toISODate(), docket: photo }
  await app.createTimesheets([timesheet], 'form')
  const { timesheets } = worker.work
  const sent = timesheets.all().at(-1)!
  await app.refreshLists()
  // The empty comment is the starting point: "Late" can only show up later through the change made
  // offline.
  expect(await app.getTimesheetList()).toContainEqual(expect.objectContaining({ id: sent.id, comments: '' }))

  app.goOffline()
  // Signing sends the signature alone.
  const signature = { image: { data: btoa('signature') }, name: 'Mia' }
  await app.updateTimesheets({ id: sent.id, comments: 'Late' })
  // Two separate changes wait for the same timesheet, and neither repeats the fields of the other.
  // The second must not undo the first.
  await app.updateTimesheets({ id: sent.id, signature })
  const shown = (await app.getTimesheetList())!.find(({ id }) => id === sent.id)
  // The list merges both changes into the stored record. Hours and client were named by neither
  // change and have to stay as they were.
  expect(shown).toMatchObject({
    comments: 'Late',
    signature_name: 'Mia',
    total_time: '4:00',
    client: { id: 301 },
  })

  app.goOnline()
  await app.settled()
  expect(app.failed()).toEqual([])
  const { signature: stored, signatureName, comments, entries, ...rest } = timesheets.need(sent.id)
  // The record holds only a key for the signature, so the test also asks the storage whether the
  // image itself was uploaded.
  expect([signatureName, comments, worker.platform.storage.has(stored!)]).toEqual(['Mia', 'Late', true])
  expect(entries).toEqual(sent.entries)
  expect(rest).toMatchObject({ roleId: 251, clientId: 301, capturedDocketId: sent.capturedDocketId })
})

test('a timesheet that is kept while the device gets full is sent once, however often its worker tried', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { timesheets } = worker.work
  const before = timesheets.all().length
  const { id } = await app.runningShift()
  await app.refreshLists()
  app.goOffline()
  const put = IDBObjectStore.prototype.put
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
    this: IDBObjectStore,
    ...given
  ) {
    // The second argument of put is the key. Only the write of the allocations list fails, so
    // saving the timesheet breaks off partway while writes under other keys still succeed.
    if (given[1] !== 'offline.data.new.allocations') return put.apply(this, given)
    throw new DOMException('The disk is full', 'QuotaExceededError')
  })
  const write = () => app.createTimesheets([{ ...samples.timesheet(), allocation: { id } }], 'form')
  // The second try runs only if the first one rejects, and its own failure is swallowed, as a
  // worker would simply give up there.
  await write()
    .catch(write)
    .catch(() => undefined)
  // The device must be able to write again before the connection returns, since sending also
  // updates what is stored.
  full.mockRestore()
  app.goOnline()
  await app.settled()
  // One more timesheet on the server and an empty queue: the failed tries neither lost the hours
  // nor sent them twice.
  expect([timesheets.all().length, app.changes()]).toEqual([before + 1, []])
})

test('a change that may have arrived does not hide the one after it', async () => {
  let app = await worker.open()
  await app.createTimesheets([samples.timesheet()], 'form')
  const { id } = worker.work.timesheets.all().at(-1)!
  app.goOffline()
  await app.updateTimesheets({ id, comments: 'Late' })
  worker.platform.fail({ path: '/timesheets', method: 'PUT', noAnswer: 'lost', times: 1 })
  app.goOnline()
  // Once the server shows "Late", the change has been carried out but its answer is lost, so the
  // device still has to treat it as open.
  await eventually(() => expect(worker.work.timesheets.need(id).comments).toBe('Late'))
  app.close()

  app = await worker.open({ isOnline: false })
  await app.updateTimesheets({ id, location: 'Gate 3' })
  app.goOnline()
  await app.settled()
  // Both fields must be there. The location would be missing if the later change were taken for a
  // repeat of the open one.
  expect(worker.work.timesheets.need(id)).toMatchObject({ comments: 'Late', location: 'Gate 3' })
})
