/*
 * Renders `useBulkShifts` with a made-up day, removes a worker, edits the shift, and then renders
 * it with a changed schedule. The new schedule makes the hook build its shifts anew, while
 * removals and edits are held apart and laid over the result.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeAll, expect, test } from 'vitest'
import { createDashboardClient } from '#/data/dashboard/client'
import { AppStore } from '#/state/stores/AppStore'
import type { SiteDiaryData } from '../../useSiteDiary'
import { useBulkShifts } from './useBulkShifts'

beforeAll(async () => {
  AppStore.graphClient = await createDashboardClient()
})

/**
 * Each call has the same times, so all workers fall into one shift. A `timesheetId` marks a worker
 * who is not to be written for again.
 */
const scheduled = (id: string, timesheetId?: number) => ({
  __typename: 'TrackingAllocation',
  id,
  timesheetId,
  worker: { workerId: id, fullName: id },
  shift: { __typename: 'Shift', id, startAt: '2024-05-01T07:00:00', endAt: '2024-05-01T15:00:00' },
})
const dayOf = (...trackingAllocations: object[]) =>
  ({
    siteDiary: {},
    linkedTimesheets: [],
    unlinkedTimesheets: [{ timesheetId: 7 }],
    trackingAllocations,
  }) as unknown as SiteDiaryData

test('a fresh answer of the server brings new workers in and takes nothing away', () => {
  const { result, rerender } = renderHook(useBulkShifts, {
    initialProps: dayOf(scheduled('Ann'), scheduled('Bo'), scheduled('has written one', 7)),
  })
  const names = () => result.current.shifts[0]!.allocations.map(({ id }) => id)
  expect(names()).toEqual(['Ann', 'Bo'])

  // Built from the times of the shift, so it still finds the edits after the refresh.
  const { key } = result.current.shifts[0]!
  const looseWorkers = [{ worker: { id: '9' }, role: { id: 'r' } }] as never
  act(() => {
    result.current.remove('Bo')
    result.current.edit(key, { activities: [], looseWorkers })
  })
  // Cy changes the list of ids and so the schedule. Bo is still scheduled here, and stays out only
  // because his id is among the removed.
  rerender(dayOf(scheduled('Ann'), scheduled('Bo'), scheduled('Cy')))
  expect(names()).toEqual(['Ann', 'Cy'])
  expect(result.current.shifts[0]).toMatchObject({ activities: [], looseWorkers })
  expect(result.current.removedFrom(key)).toMatchObject([{ id: 'Bo' }])
})
