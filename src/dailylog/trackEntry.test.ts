// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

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

it('takes work up again that was ended elsewhere, and finds no fault in that', async () => {
  const app = await worker.open()
  await app.fetchDay()
  const [activity] = await app.activities()
  const [allocation] = app.day().trackingAllocations!
  await app.checkInTrackingAllocation({ allocationId: allocation!.id, activity: activity! })
  const { id } = app.day().timesheets![0]!
  const { endCurrentActivity } = await import('#/timesheets/record/edits')
  worker.pass(1)
  endCurrentActivity(id, DateTime.now().toISO())
  worker.pass(1)
  const logged = vi.spyOn(console, 'error')
  await app.trackLabour(id, activity!)
  expect(logged).not.toHaveBeenCalled()
  const entries = app.day().timesheets![0]!.activities!
  expect(entries.map(({ startAt, endAt }) => startAt === endAt)).toEqual([false, true])
})
