// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { eventually, minutesAgo, playOlderWorker, samples } from '#/testing/playOlderWorker'

const worker = playOlderWorker()
const timesheetsOf = (id: number) => worker.work.timesheets.where(({ allocationId }) => allocationId === id)

test('a check-in and a check-out count once and from the first tap, though their answers were lost', async () => {
  const app = await worker.open()
  const shift = await app.runningShift()
  const [begun, ended] = [minutesAgo(90), minutesAgo(10)]

  worker.platform.fail({ path: '/checkin', noAnswer: 'lost', times: 1 })
  expect(await app.checkinAllocation(shift, begun)).toMatchObject({ success: false })
  expect(await app.checkinAllocation(shift, minutesAgo(85))).toMatchObject({ success: true })
  expect(worker.work.allocations.need(shift.id).checkIn).toMatchObject({ at: begun })

  worker.platform.fail({ path: '/checkout', noAnswer: 'lost', times: 1 })
  const checkOut = { ...samples.checkOut(), check_out_time: ended }
  expect(await app.checkoutAllocation(shift, checkOut)).toMatchObject({ success: false })
  // The connection is known to be gone by the second tap.
  app.goOffline()
  expect(await app.checkoutAllocation(shift, samples.checkOut())).toEqual({ success: true })
  app.goOnline()
  await app.settled()
  expect(app.failed()).toEqual([])
  expect(worker.work.allocations.need(shift.id).checkOut).toMatchObject({ at: ended })
  expect(timesheetsOf(shift.id)).toHaveLength(1)
})

test('what is corrected of a check-out after a lost answer arrives, and takes back nothing of the office', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const shift = await app.runningShift()
  await app.checkinAllocation(shift, minutesAgo(90))
  const first = { ...samples.checkOut(), allowances: [] }
  worker.platform.fail({ path: '/checkout', noAnswer: 'lost', times: 1 })
  await app.checkoutAllocation(shift, first)
  worker.work.timesheets.change(timesheetsOf(shift.id)[0]!.id, { allowanceIds: [151] })

  const again = () => app.checkoutAllocation(shift, { ...first, comments: 'Dry' })
  worker.platform.fail({ path: '/timesheets', method: 'PUT', noAnswer: 'unsent', times: 1 })
  expect(await again()).toMatchObject({ success: false })
  expect(await again()).toMatchObject({ success: true })
  expect(timesheetsOf(shift.id)).toMatchObject([{ comments: 'Dry', allowanceIds: [151] }])
})

test('whose check-out did not get through and who worked on has all their hours', async () => {
  const app = await worker.open()
  const shift = await app.runningShift()
  await app.checkinAllocation(shift, minutesAgo(90))
  worker.platform.fail({ path: '/checkout', noAnswer: 'unsent', times: 1 })
  const checkOut = (at: string) =>
    app.checkoutAllocation(shift, { ...samples.checkOut(), check_out_time: at })
  expect(await checkOut(minutesAgo(60))).toMatchObject({ success: false })
  const ended = minutesAgo(5)
  expect(await checkOut(ended)).toMatchObject({ success: true })
  expect(worker.work.allocations.need(shift.id).checkOut).toMatchObject({ at: ended })
})

test('what the server has taken still shows when the connection goes', async () => {
  const app = await worker.open()
  await app.refreshLists()
  const shift = await app.runningShift()
  await app.changeAllocationStatus(shift, 2)
  await app.checkinAllocation(shift, minutesAgo(90))
  app.goOffline()
  const stored = (await app.getOfflineList('allocations'))!.find(({ id }) => id === shift.id)
  expect(stored).toMatchObject({ status: { id: 2, name: 'confirmed' }, check_in_time: expect.any(String) })
})

test('a shift that the device did not keep is confirmed without a connection, too', async () => {
  const app = await worker.open()
  const { id } = worker.work.allocations.find((one) => one.userId === 11 && one.status === 'pending')!
  const shift = (await app.getAllocation(id))!
  app.goOffline()
  expect(await app.getOfflineList('allocations')).toBeNull()
  expect(await app.changeAllocationStatus(shift, 2)).toEqual({ success: true })
  app.goOnline()
  await app.settled()
  expect(worker.work.allocations.need(id).status).toBe('confirmed')
})

test('nothing overtakes what still waits for the server, and it shows as the worker left it', async () => {
  const app = await worker.open()
  const { id } = worker.work.allocations.find((one) => one.userId === 11 && one.status === 'pending')!
  const pending = (await app.getAllocation(id))!
  const shift = await app.runningShift()
  app.goOffline()
  await app.changeAllocationStatus(pending, 3)
  await app.checkinAllocation(shift, minutesAgo(90))
  worker.platform.fail({ path: '/command/allocations/', status: 503 })
  app.goOnline()
  await eventually(() => expect(worker.platform.arrived('/checkin')).not.toEqual([]))

  // The page asks anew.
  ;(await import('../stores/DataStore')).DataStore.allocations.flushCache()
  expect(await app.getAllocation(id)).toMatchObject({ status: { name: 'declined' } })
  expect(await app.getAllocation(shift.id)).toMatchObject({ check_in_time: expect.any(String) })
  expect(await app.changeAllocationStatus(pending, 2)).toEqual({ success: true })
  const email_summary = { recipient: 'site@example.com' }
  expect(await app.checkoutAllocation(shift, { ...samples.checkOut(), email_summary })).toEqual({
    success: true,
  })
  worker.platform.recover()
  await app.settled()
  expect(worker.work.allocations.need(id).status).toBe('confirmed')
  expect(timesheetsOf(shift.id)).toHaveLength(1)
  expect(worker.platform.arrived('/checkout').at(-1)!.body).toMatchObject({ email_summary })
})
