// @vitest-environment node
import { expect, it } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()

it('keeps what is typed into an open editor from a fresh answer, and nothing once it is closed', async () => {
  const app = await worker.open()
  const { protectRecord } = await import('./ownChanges')
  await app.fetchDay()
  const [first, second] = await app.activities()
  const [allocation] = app.day().trackingAllocations!
  await app.checkInTrackingAllocation({ allocationId: allocation!.id, activity: first! })
  await app.fetchDay()
  const { id, activities } = app.day().timesheets![0]!
  const edited = () => {
    const { comments, activities } = app.readTimesheetOrThrow(id)
    return [comments, ...activities!.map(({ activity }) => activity!.name)]
  }

  const [outer, inner] = [protectRecord(`Timesheet:${id}`), protectRecord(`Timesheet:${id}`)]
  app.setTimesheetComments(id, 'Gate co')
  app.setTimesheetActivities(id, activities!, { ...activities![0]!, activity: second! })
  await app.fetchDay()
  expect(edited()).toEqual(['Gate co', second!.name])
  inner()
  await app.fetchDay()
  expect(edited()).toEqual(['Gate co', second!.name])
  outer()
  await app.fetchDay()
  expect(edited()).toEqual([null, first!.name])
})

it('keeps a shift from coming back while its new timesheet is being filled in', async () => {
  const app = await worker.open()
  const { protectRecord } = await import('./ownChanges')
  await app.fetchDay()
  const [allocation] = app.day().trackingAllocations!
  const id = app.createAllocationTimesheet({
    cacheIdentity: `TrackingAllocation:${allocation!.id}`,
    timesheetId: 'localOnly-1',
    coordinates: null,
  })
  const isOffered = () => app.day().trackingAllocations!.some((other) => other.id === allocation!.id)
  const release = protectRecord(`Timesheet:${id}`)
  await app.fetchDay()
  expect(isOffered()).toBe(false)
  release()
  await app.fetchDay()
  expect(isOffered()).toBe(true)
})
