/*
 * Follows one round of changes to a shift's workers through to what is tracked when it is saved.
 * The module keeps its lists between calls, so the order of the calls is the test: add, take back,
 * save, and save again.
 */
import { expect, test, vi } from 'vitest'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { shiftAnalytics } from './shiftAnalytics'

test('a saved shift tells whom the supervisor added and removed since the last one', () => {
  // The mock keeps the events from going out and records their arguments.
  const track = vi.spyOn(LegacyAnalytics, 'track').mockReturnValue()
  const add = (id: number, index: number, recommended: boolean) =>
    shiftAnalytics.addWorker({ id, index, recommended, filtered: false })
  add(7, 0, true)
  add(8, 26, false)
  add(8, 26, false)
  add(9, 2, true)
  // Added and taken back, and one who was there before
  shiftAnalytics.removeWorker(8)
  // Worker 8 was added twice and goes from the list entirely, without counting as removed. Worker
  // 5 was never added here, so is the one removal.
  shiftAnalytics.removeWorker(5)
  shiftAnalytics.allocated('2024-05-07T07:00:00')
  shiftAnalytics.allocated('2024-05-07T07:00:00')
  // The properties are the fourth argument of `track`.
  const [first, second] = track.mock.calls.map(([, , , properties]) => properties)
  expect(first).toMatchObject({
    added_worker_ids: [7, 9],
    added_worker_list_indices: [0, 2],
    added_recommended_worker_count: 2,
    removed_worker_count: 1,
  })
  // Saving clears both lists, so a second save without changes reports none.
  expect(second).toMatchObject({ added_worker_count: 0, removed_worker_count: 0 })
})
