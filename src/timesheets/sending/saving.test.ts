// @vitest-environment node
import { expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()

it('sends no timesheet without its work: it waits for the activities, or says that they are missing', async () => {
  const app = await worker.open()
  const id = app.createLooseTimesheet('2024-05-01')
  app.setUntimedBreakMinutes(id, 30)
  app.setTimesheetSite(id, await app.site())
  app.setTimesheetWorkerRole(id, await app.role())
  vi.spyOn(console, 'error').mockReturnValue()
  const missing = { success: false, error: 'An activity is required.' }
  app.goOffline()
  expect(await app.saveDailyLogTimesheet(id)).toEqual(missing)
  expect(await app.updateDailyLogTimesheet(id)).toEqual(missing)
  expect(app.changes()).toEqual([])

  app.goOnline()
  expect(await app.saveDailyLogTimesheet(id)).toMatchObject({ success: true })
  expect(worker.arrived().at(-1)!.entries).toMatchObject([
    { minutes: 30 },
    { startAt: expect.stringContaining('T07:00') },
  ])
})

it('a late answer to a check-out does not end the editing that was begun meanwhile', async () => {
  const app = await worker.open()
  await app.fetchDay()
  const { beginEditing, isBeingEdited } = await import('../editor/editedTimesheet')
  const [activity] = await app.activities()
  const allocationId = app.day().trackingAllocations![0]!.id
  await app.checkInTrackingAllocation({ allocationId, activity: activity! })
  const { id } = app.day().timesheets![0]!
  worker.pass(2)
  worker.platform.fail({ operation: 'updateDailyLogTimesheet', delay: 300, times: 1 })
  const checkOut = app.checkOutTrackingAllocation({ allocationId, timesheetId: id })
  beginEditing(app.readTimesheetOrThrow(id))
  expect(await checkOut).toMatchObject({ success: true })
  expect(isBeingEdited(id)).toBe(true)

  app.patchTimesheet(id, { comments: 'Pump broke' })
  expect(await app.updateDailyLogTimesheet(id)).toMatchObject({ success: true })
  expect(isBeingEdited(id)).toBe(false)
})
