// @vitest-environment node
import { expect, it } from 'vitest'
import { playWorker } from './workerOnPlatform'

const worker = playWorker()

it('sends one timesheet for a day that was tracked without a connection and with a restart in it', async () => {
  let app = await worker.open()
  await app.fetchDay()
  const [first, second] = await app.activities()
  const [allocation] = app.day().trackingAllocations!
  const before = worker.arrived().length
  await app.saveCache()
  app.goOffline()

  await app.checkInTrackingAllocation({ allocationId: allocation!.id, activity: first! })
  const { id } = app.day().timesheets![0]!
  worker.pass(2)
  await app.trackBreak(id)
  worker.pass(0.5)
  await app.trackLabour(id, second!)
  app.close()

  app = await worker.open({ isOnline: false })
  expect(app.day().timesheets).toMatchObject([{ id, statusV2: 'STARTED', activityCount: 2, breakCount: 1 }])
  expect(app.day().trackingAllocations).not.toContainEqual(expect.objectContaining({ id: allocation!.id }))
  worker.pass(3)
  await app.checkOutTrackingAllocation({ allocationId: allocation!.id, timesheetId: id })
  app.goOnline()
  await app.settled()

  const [timesheet, ...others] = worker.arrived().slice(before)
  expect(others).toEqual([])
  const work = worker.platform.world.of('ridgeline')
  const at = (time: string) => new Date(time).toTimeString().slice(0, 5)
  expect(timesheet!.entries.map(({ startAt, endAt }) => [at(startAt!), at(endAt!)])).toEqual([
    ['08:00', '10:00'],
    ['10:00', '10:30'],
    ['10:30', '13:30'],
  ])
  expect(timesheet!.entries[2]!.activityId).toBe(second!.activityId)
  const { checkIn, checkOut } = work.allocations.need(timesheet!.allocationId)
  expect([at(checkIn!.at), at(checkOut!.at)]).toEqual(['08:00', '13:30'])
  expect(timesheet!.allocationId).toBe(allocation!.trackingAllocationId)
}, 20_000)
