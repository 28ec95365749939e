// @vitest-environment node
import { expect, it } from 'vitest'
import { playWorker } from './workerOnPlatform'

const worker = playWorker()

it('keeps one running entry when the worker changes their mind within a second', async () => {
  const app = await worker.open()
  await app.fetchDay()
  const [first, second] = await app.activities()
  const [allocation] = app.day().trackingAllocations!
  await app.checkInTrackingAllocation({ allocationId: allocation!.id, activity: first! })
  const { id } = app.day().timesheets![0]!
  worker.pass(1)
  await Promise.all([app.trackBreak(id), app.trackLabour(id, second!)])
  const entries = () =>
    app
      .day()
      .timesheets![0]!.activities!.map(({ activity, startAt, endAt }) => [activity!.name, startAt === endAt])
  expect(entries()).toEqual([
    [first!.name, false],
    [second!.name, true],
  ])
})
