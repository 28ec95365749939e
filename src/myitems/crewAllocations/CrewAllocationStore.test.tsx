import { expect, test } from 'vitest'
import { storageService } from '#/offline/storageService'
import { clearSessionData } from '#/util/sessionEnd'
import { CrewAllocationStore as store, type CrewShift } from './CrewAllocationStore'

const shift = (id: number, more: Partial<CrewShift> = {}) =>
  ({
    id,
    user: { id: id + 100, full_name: 'Jo' },
    order: { id: 9, client: { id: 3, name: 'Water' }, project: null },
    order_task: { task: { id: 5, name: 'Pour' }, description: null },
    my_assets: [{ asset: { id: 7 } }],
    ...more,
  }) as CrewShift

test('one timesheet becomes that of each chosen shift, and waits on the device for its supervisor', async () => {
  const common = { break_time: 30, comments: 'Rain' }
  store.addTimesheet(common)
  expect(store.timesheets).toEqual([])

  store.setSelectedAllocations([shift(1), shift(2, { my_assets: null })])
  store.addTimesheet(common)
  const its = {
    ...common,
    order: { id: 9 },
    client: { id: 3, name: 'Water' },
    project: null,
    task: { id: 5, name: 'Pour' },
  }
  expect(store.timesheets).toEqual([
    { ...its, allocation: { id: 1 }, user: { id: 101 }, assets: [{ id: 7 }] },
    { ...its, allocation: { id: 2 }, user: { id: 102 }, assets: undefined },
  ])
  expect(store.withoutTimesheet([shift(1), shift(3), shift(4, { timesheet: { id: 8 } })])).toEqual([shift(3)])
  store.removeTimesheet(1)
  expect(store.timesheets).toHaveLength(1)

  clearSessionData()
  expect([store.timesheets, store.selectedAllocations]).toEqual([[], []])
  await store.restore()
  const ids = () => store.timesheets.map(({ allocation }) => allocation.id)
  expect(ids()).toEqual([2])

  // Their supervisor writes one in another tab, too, and gives up what they have written here.
  await storageService.changeItem('crew_timesheets', (stored) => [
    ...(stored as object[]),
    { ...common, allocation: { id: 3 } },
  ])
  store.setSelectedAllocations([shift(4)])
  store.addTimesheet(common)
  expect(ids()).toEqual([2, 4])
  store.clear()
  await store.restore()
  expect(ids()).toEqual([3])
  store.clear()
  await store.restore()
  expect(ids()).toEqual([])
})
