import { beforeEach, expect, test, vi } from 'vitest'
import { storageService } from '#/offline/storageService'

const KEY = 'allocation_timesheets'
const timesheet = (id: number, comments = 'Poured') => ({ allocation: { id }, user: { id: 11 }, comments })

/** A tab of its own, with what it shows. */
async function openTab() {
  vi.resetModules()
  const { shiftCrewTimesheets: prepared } = await import('./CrewTimesheetCache')
  await prepared.loadCached()
  return { prepared, shown: () => prepared.all.map(({ allocation, comments }) => [allocation.id, comments]) }
}
beforeEach(() => storageService.removeItem(KEY))

test('the newest timesheet of each shift waits, and no tab brings back what another one has sent', async () => {
  const [one, other] = [await openTab(), await openTab()]
  await one.prepared.add([timesheet(7, 'first'), timesheet(8)])
  // This one has not looked since.
  await other.prepared.add([timesheet(7, 'second')])
  expect([await one.prepared.loadCached(), await one.prepared.loadCached()]).toEqual([true, false])
  expect(one.shown()).toEqual([
    [8, 'Poured'],
    [7, 'second'],
  ])
  await one.prepared.remove([timesheet(7), timesheet(8)])
  await other.prepared.add([timesheet(9)])
  await other.prepared.loadCached()
  expect(other.shown()).toEqual([[9, 'Poured']])
})

test('a full device takes nothing from the page, and has all of it when there is room', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { prepared, shown } = await openTab()
  const { storageService: storage } = await import('#/offline/storageService')
  vi.spyOn(storage, 'changeItem').mockRejectedValueOnce(new Error('Full'))
  await prepared.add([timesheet(7)])
  expect([await prepared.loadCached(), shown()]).toEqual([false, [[7, 'Poured']]])
  await prepared.add([timesheet(8)])
  expect(await storageService.getItem(KEY)).toHaveLength(2)
})

test('they leave the page with their supervisor, and wait on the device', async () => {
  const { prepared } = await openTab()
  const { clearSessionData } = await import('#/util/sessionEnd')
  await prepared.add([timesheet(7)])
  clearSessionData()
  expect(prepared.all).toEqual([])
  await prepared.loadCached()
  expect(prepared.all).toHaveLength(1)
})
