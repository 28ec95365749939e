/*
 * Tries `useSiteDiaryBulkTimesheets` against answers of the server that change while the
 * supervisor is at work. Each test opens a day under its own name, changes something through the
 * hook's actions, and renders again with other allocations. The first checks that removals and
 * edits outlast a new schedule, the second that an edited shift outlasts the loss of its scheduled
 * workers.
 */
import { ApolloProvider } from '@apollo/client/react'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { beforeAll, expect, test } from 'vitest'
import { createDashboardClient } from '#/data/dashboard/client'
import { AppStore } from '#/state/stores/AppStore'
import type { SiteDiaryData } from '../../useSiteDiary'
import { useSiteDiaryBulkTimesheets } from './useSiteDiaryBulkTimesheets'

beforeAll(async () => {
  AppStore.graphClient = await createDashboardClient()
})

/**
 * The worker's number is the length of the name: Ann is 3, Cleo 4 and Frank 5. `day` moves the
 * shift to another date and so gives it another key.
 */
const scheduled = (id: string, timesheetId?: number, day = '01') => ({
  __typename: 'TrackingAllocation',
  id,
  timesheetId,
  worker: { workerId: id.length, fullName: id },
  shift: { __typename: 'Shift', id, startAt: `2024-05-${day}T07:00:00`, endAt: `2024-05-${day}T15:00:00` },
})
const dayOf = (...trackingAllocations: object[]) =>
  ({
    siteDiary: {},
    linkedTimesheets: [],
    unlinkedTimesheets: [{ timesheetId: 7 }],
    trackingAllocations,
  }) as unknown as SiteDiaryData

/**
 * The name is part of the key under which the hook keeps its state, so two tests with the same
 * name could meet each other's edits. `isSaving` stays false, as a new schedule is not taken up
 * otherwise.
 */
const open = (name: string, initialProps: SiteDiaryData) =>
  renderHook((data: SiteDiaryData) => useSiteDiaryBulkTimesheets(name, data, false), {
    initialProps,
    wrapper: ({ children }: { children: ReactNode }) => (
      <ApolloProvider client={AppStore.graphClient!}>{children}</ApolloProvider>
    ),
  })

test('a fresh answer of the server brings new workers in and takes nothing away', () => {
  const { result, rerender } = open(
    'another day',
    dayOf(scheduled('Ann'), scheduled('Bo'), scheduled('has written one', 7)),
  )
  const names = () => result.current.shifts[0]!.allocations.map(({ id }) => id)
  expect(names()).toEqual(['Ann', 'Bo'])

  const { key } = result.current.shifts[0]!
  const looseWorkers = [{ worker: { id: '9' }, role: { id: 'r' } }] as never
  act(() => {
    result.current.remove('Bo')
    result.current.edit(key, { activities: [], looseWorkers })
  })
  rerender(dayOf(scheduled('Ann'), scheduled('Bo'), scheduled('Cy')))
  expect(names()).toEqual(['Ann', 'Cy'])
  expect(result.current.shifts[0]).toMatchObject({ activities: [], looseWorkers })
  expect(result.current.removedFrom(key)).toMatchObject([{ id: 'Bo' }])
})

test('a shift stays with the workers who were added to it, and nobody is in it twice', () => {
  // The dates differ, so these are two shifts, and the one of the 2nd sorts second.
  const [day, night] = [scheduled('Ann'), scheduled('Cleo', undefined, '02')]
  const { result, rerender } = open('one day', dayOf(day, night))
  const { key } = result.current.shifts[1]!
  const loose = (id: string) => ({ worker: { id }, role: { id: 'r' } })
  act(() => result.current.edit(key, { looseWorkers: [loose('9'), loose('5')] as never }))

  // Everyone now has a timesheet, so no shift is proposed any more. The one of the 1st was never
  // edited and goes; the one of the 2nd has edits and stays, without allocations.
  const now = dayOf(scheduled('Ann', 7), scheduled('Cleo', 7, '02'), scheduled('Frank', 7, '02'))
  rerender(now)
  // Loose worker 5 drops out because Frank, number 5, is now scheduled at the same times; 9
  // matches nobody and stays.
  expect(result.current.shifts).toMatchObject([{ key, allocations: [], looseWorkers: [loose('9')] }])
  expect(result.current.busyIds(result.current.shifts[0]!)).toEqual([4, 5])
})
