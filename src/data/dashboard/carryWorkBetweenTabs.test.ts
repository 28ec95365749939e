// @vitest-environment node
import { expect, it } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()

it('a break that begins while another tab takes over stays on the screen', async () => {
  const app = await worker.open()
  await app.fetchDay()
  const [activity] = await app.activities()
  const allocationId = app.day().trackingAllocations![0]!.id
  app.goOffline()
  await app.checkInTrackingAllocation({ allocationId, activity: activity! })
  const { id } = app.day().timesheets![0]!
  const { cache } = app.graphClient
  const { readStoredRecords, saveDashboardCache, showStoredRecords } = await import('./cachePersistence')

  // The order matters: what is stored is read before the break begins, so the stored timesheet
  // doesn't name it.
  await app.service.putDown()
  await saveDashboardCache(cache)
  const stored = await readStoredRecords()
  worker.pass(1)
  await app.trackBreak(id)
  // `showStoredRecords` lets stored fields win over known ones, so the older list of activities
  // replaces the one with the break. The break must be there again once the pick-up is done.
  await app.service.pickUp(() => void showStoredRecords(cache, stored))
  const kinds = app.readTimesheet(id)!.activities!.map(({ __typename: type }) => type)
  expect(kinds).toEqual(['Labour', 'Break'])
})
