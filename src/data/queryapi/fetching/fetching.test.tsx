/*
 * Runs the list and record reads, and the hooks on top of them, against a mocked
 * `personalClient.query`. A test sets what `server` answers, calls a read, then checks the result
 * together with what was sent or stored. The stores are shared by all tests, so the first
 * `beforeEach` resets the session, connection and clock. The tests without a connection also fill
 * the device's storage, so that the rules of `readOfflineList` have rows to work on.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { DataStore } from '../stores/DataStore'
import { PagedStore } from '../stores/PagedStore'
import { clearSessionData } from '#/util/sessionEnd'
import { noteThrough } from '#/offline/nextChance'
import { OfflineStore } from '#/offline/OfflineStore'
import type { OfflineDataType } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'
import { personalClient } from '../../clients/GraphQLBatchClient'
import {
  getActivityList,
  getForm,
  getOrderList,
  getTeamCompetencyList,
  getTimesheet,
  sortCompetencies,
} from '../reads'
import { CreateFetch } from './CreateFetch'
import type { ListQueryParams } from './ListQueryParams'
import { readOfflineList, readOfflineRecord } from './offlineReaders'
import { FetchByExact, FetchById } from './recordFetches'
import { useLazyFetch } from './useLazyFetch'
import { usePagedFetch } from './usePagedFetch'
import { useRecord } from './useRecord'

/**
 * Gets the query and variables of each request. What it returns becomes the body of the answer,
 * and null becomes a failure with status 500.
 */
const server = vi.fn<(query: string, variables: ListQueryParams) => object | null>()

/**
 * Grows by 10 seconds per test and is not reset, so a route change made in one test is long over
 * in the next. Otherwise `CreateFetch` would wait for the transition before it asks.
 */
let clock = Date.now()

beforeEach(() => {
  vi.spyOn(personalClient, 'query').mockImplementation(async (payload) => {
    const { query, variables } = payload as { query: string; variables: ListQueryParams }
    const body = server(query, variables) as never
    return body ? { success: true, status: 200, body } : { success: false, status: 500, body, error: 'lost' }
  })
  server.mockReset().mockReturnValue({ Activities: [{ id: 1, name: 'Dig' }] })
  // Long after the last page slid in.
  vi.useFakeTimers({ toFake: ['Date'], now: (clock += 10_000) })
  clearSessionData()
  OfflineStore.setConnection('online')
  // The reads await `AppStore.device.ready` before they query and would hang if it stayed
  // unresolved.
  AppStore.device.readyResolve()
  return () => vi.useRealTimers()
})

test('a list is asked for once, with the usual options, and waits until the page has slid in', async () => {
  // `setTimeout` is faked as well, so that the wait inside `CreateFetch` runs on the clock the
  // test advances.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout'] })
  RouteStore.push('/menu')
  const answer = getActivityList({ name: 'd' })
  // The transition takes 400 ms: after 399 the list is already marked as fetching but nothing has
  // been sent, and one more lets the query go.
  await vi.advanceTimersByTimeAsync(399)
  expect([server.mock.calls.length, PagedStore.activities.isFetching]).toEqual([0, true])
  await vi.advanceTimersByTimeAsync(1)
  expect(await answer).toMatchObject([{ name: 'Dig' }])
  // The same params find the stored list, so the expected calls below hold one entry, not two.
  await getActivityList({ name: 'd' })
  expect(server.mock.calls.map(([, variables]) => variables)).toEqual([
    {
      fuzzy: { name: 'd' },
      options: expect.objectContaining({ page: 0, limit: 25, where_format: 'and' }),
    },
  ])
  expect(PagedStore.activities.getData({ name: 'd' })).toMatchObject([{ id: 1 }])
})

test('a failure gives null and leaves nothing behind', async () => {
  server.mockReturnValue(null)
  expect([await getActivityList(), await getForm(3)]).toEqual([null, null])
  expect([PagedStore.activities.hasData({}), PagedStore.activities.isFetching]).toEqual([false, false])
})

test('a record is served from the cache while it is whole and current', async () => {
  server.mockReturnValue({ Allocations: [{ id: 7, date: 'today' }] })
  // Stores record 7 as partial, which is the first of the two expected requests. The read by '7'
  // can't use a partial record and sends the second, and the read by 7 is then served from the
  // store.
  await CreateFetch('Allocations', 'allocations', {}, '', {}, { isPartial: true })
  const options = { alias: 'Allocations', fragment: { name: 'f', raw: 'fragment f on Allocation { id }' } }
  await FetchById(options, 'allocations', '7')
  const record = await FetchById(options, 'allocations', 7)
  expect(server).toHaveBeenCalledTimes(2)
  expect(server.mock.lastCall).toEqual([
    'query getAllocations($id: Int) { Allocations(id: $id) { ...f } } fragment f on Allocation { id }',
    { id: 7 },
  ])
  // The held record is handed out as a copy, so a screen that changes it leaves the store as it
  // was.
  Object.assign(record!, { date: 'changed by a screen' })
  expect(DataStore.allocations.get(7)!.date).toBe('today')
  expect(await FetchById(options, 'allocations', undefined)).toMatchObject({ id: 7 })
})

test('a record that is found by another field is laid over the one that is held', async () => {
  DataStore.forms.setData([{ id: 3, title: 'Old', description: 'Held' } as never])
  // With the held record out of date the server is asked, yet `updateExisting` still spreads the
  // answer over it: `title` is replaced and `description`, which the answer lacks, stays.
  vi.spyOn(DataStore.forms, 'hasCurrentData').mockReturnValue(false)
  server.mockReturnValue({ Forms: [{ id: 3, title: 'New' }] })
  const options = { alias: 'Forms', fragment: { name: 'f', raw: '' }, operationName: 'findForm' }
  const by = { entityAlias: 'Form', valueAlias: 'id', value: 3 }
  expect(await FetchByExact({ ...options, updateExisting: true }, 'forms', by)).toMatchObject({
    title: 'New',
    description: 'Held',
  })
  expect(server.mock.lastCall![1]).toEqual({ exact: { id: 3 } })
})

test('a search for orders keeps the chosen status, and a number is looked for as an id too', async () => {
  server.mockReturnValue({ Orders: [] })
  // '42' may be an id or part of a description, so the fields are joined by 'or'; with 'and' an
  // order would have to match both.
  await getOrderList({ statusId: '7', searchText: '42', limit: 5 })
  await getOrderList({ searchText: 'road', limit: 5 })
  await getOrderList({ limit: 5 })
  const asked = server.mock.calls.map(([, variables]) => variables)
  expect(asked).toMatchObject([
    {
      exact: { status_id: 7 },
      fuzzy: { id: 42, description: '42' },
      options: { where_format: 'or', limit: 5 },
    },
    { fuzzy: { description: 'road' } },
    { options: { where_format: 'and', limit: 25 } },
  ])
  // `toMatchObject` ignores surplus keys, so the absence of `id` needs a check of its own.
  expect(asked[1]!.fuzzy).not.toHaveProperty('id')
})

test('competencies that need attention come first', async () => {
  const record = (id: number, status: string, expiry_required?: boolean) =>
    ({ id, status, type: expiry_required === undefined ? null : { expiry_required } }) as never
  const sorted = sortCompetencies<{ id: number; status: string } & never>([
    record(1, 'ok', true),
    record(2, 'expired', false),
    record(3, 'expired', true),
    record(4, 'ok'),
  ])
  // Record 2 is expired, but its type requires no expiry, so it is expected as 'ok' and behind the
  // others.
  expect(sorted.map(({ id, status }) => [id, status])).toEqual([
    [3, 'expired'],
    [1, 'ok'],
    [4, 'ok'],
    [2, 'ok'],
  ])
  // No request went out, so this null does not come from a failed answer.
  expect([await getTeamCompetencyList({}), server.mock.calls]).toEqual([null, []])
})

describe('without a connection', () => {
  // Form 2 is not offered for want of tag permissions, which leaves 59 and shifts the later ones
  // by a place. Page 2 of 25 with one extra is `slice(50, 76)`, so it starts at id 51 and ends
  // with the list at 59.
  const forms = Array.from({ length: 60 }, (_, i) => ({
    id: i,
    title: i % 2 ? 'Daily' : 'Weekly',
    hasTagPermissions: i !== 2,
  }))
  beforeEach(async () => {
    OfflineStore.setConnection('offline')
    // Makes timesheet 1 the user's own and timesheet 2 one of the crew's, which is given only with
    // `supervisor`.
    AppStore.user = { user_id: 11 } as never
    await storageService.clearAll()
    for (const [list, rows] of Object.entries({
      forms,
      activities: [{ id: 1 }],
      allocations: [{ id: 5, date: '2024-05-06T00:00:00', order_task: { id: 9 } }],
      formResults: [
        { id: 1, in_progress: true, order_resource_date_id: 5 },
        { id: 2, in_progress: false, order_resource_date_id: 6 },
      ],
      timesheets: [
        { id: 1, user: { id: 11 } },
        { id: 2, user: { id: 12 } },
      ],
      digitalDockets: [
        { id: 1, order: { id: 4 } },
        { id: 2, order: null },
      ],
    }))
      await storageService.setOfflineData(list as OfflineDataType, rows)
  })

  // Ids are compared as text: task '9' on 2024-05-06 matches allocation 5, whose `order_task` is
  // 9, and that leads to form result 1. 'WEEK' ignores case and skips form 2, giving 0 and 4.
  // Activities have no rule, so their filter is ignored and the list comes whole. Lists that were
  // not stored give undefined rather than an empty array.
  test.each<[string, ListQueryParams, unknown[] | undefined]>([
    ['forms', { options: { page: 2, limit: 25, extra: true } }, forms.slice(51).map(({ id }) => id)],
    ['forms', { fuzzy: { title: 'WEEK' }, options: { limit: 2 } }, [0, 4]],
    ['formResults', { exact: { in_progress: false } }, [2]],
    [
      'formResults',
      { exact: { order_task_date: { order_task_id: '9', order_task_date: '2024-05-06' } } },
      [1],
    ],
    ['timesheets', {}, [1]],
    ['timesheets', { supervisor: true }, [1, 2]],
    ['digitalDockets', { exact: { order_id: 4 } }, [1]],
    ['digitalDocketTemplates', {}, undefined],
    ['activities', { fuzzy: { name: 'x' } }, [1]],
    ['orders', {}, undefined],
  ])('%s %j', async (list, variables, ids) => {
    const rows = await readOfflineList(list, variables)
    expect(rows?.map((row) => (row as { id: number }).id)).toEqual(ids)
  })

  test('a record is found by its id’s text, and a list that can’t answer stays out of it', async () => {
    // A lookup by id does not check `hasTagPermissions`, so form 2 is found here although the list
    // leaves it out.
    expect(await readOfflineRecord('forms', '2')).toMatchObject({ id: 2 })
    // This is not an id the server gave, so `FetchById` looks on the device first even with a
    // connection.
    const unsent = { id: 1_700_000_000_001, comments: 'Not sent yet' }
    await storageService.setOfflineData('timesheets', [unsent])
    OfflineStore.setConnection('online')
    expect(await getTimesheet(unsent.id)).toMatchObject(unsent)
    OfflineStore.setConnection('offline')
    expect(await getForm('2')).toMatchObject({ title: 'Weekly' })
    server.mockReturnValue(null)
    // Timesheets are stored on the device, but this option passes them over, and the failed
    // request then gives null.
    const others = { hasNoOfflineList: true }
    expect(await CreateFetch('Timesheets', 'timesheets', {}, '', { worker: 12 }, others)).toBeNull()
  })

  test('a form opens from the device also when the server is silent or slow, but not against its word', async () => {
    OfflineStore.setConnection('online')
    // Each read takes another form, because one that was read is kept in `DataStore` and could be
    // served from there. Even ids are 'Weekly'.
    const query = vi.spyOn(personalClient, 'query')
    const lost = new TypeError('Failed to fetch')
    query.mockResolvedValueOnce({ success: false, status: 418, error: lost, body: null })
    expect(await getForm(4)).toMatchObject({ title: 'Weekly' })
    // An empty answer is still an answer: the stored form 6 is not used and the result is null.
    query.mockResolvedValueOnce({ success: true, status: 200, body: { Forms: [] } })
    expect(await getForm(6)).toBeNull()
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    // This request never settles. After the 5000 ms of `PATIENCE_MS` the read stops waiting and
    // takes the stored form.
    query.mockReturnValueOnce(new Promise(() => {}))
    const slow = getForm(8)
    await vi.advanceTimersByTimeAsync(5000)
    vi.useRealTimers()
    expect(await slow).toMatchObject({ title: 'Weekly' })
  })
})

test('what a screen could not read comes as soon as anything gets through, and no dialog disturbs meanwhile', async () => {
  const query = vi.spyOn(personalClient, 'query')
  const list = renderHook(() => usePagedFetch('', (page) => getActivityList({ page } as never)))
  const record = renderHook(() => useRecord(getTimesheet, 9))
  const shown = () => [list.result.current.nodes.length, record.result.current?.id]
  // Still in time after the hooks have rendered, since both reads await `device.ready` before they
  // query.
  server.mockReturnValue(null)
  await vi.waitFor(() => expect([list.result.current.hasFailed, record.result.current]).toEqual([true, null]))
  expect(query.mock.calls.map(([, hasDialog]) => hasDialog)).toEqual([true, true])

  // Moves on by 200 seconds with each call, so that no two of them lie close together.
  let now = performance.now()
  const getThrough = () => {
    vi.spyOn(performance, 'now').mockReturnValue((now += 200_000))
    noteThrough()
  }
  // The server still fails, so both reads are repeated, this time without a dialog, and the
  // screens stay empty.
  getThrough()
  await vi.waitFor(() => expect(query).toHaveBeenCalledTimes(4))
  expect(query.mock.calls.slice(2).map(([, hasDialog]) => hasDialog)).toEqual([false, false])
  expect(shown()).toEqual([0, undefined])
  server.mockReturnValue({ Activities: [{ id: 1 }], Timesheets: [{ id: 9 }] })
  await act(async () => getThrough())
  await vi.waitFor(() => expect(shown()).toEqual([1, 9]))
})

test('a screen sees the answer to what it asked last', async () => {
  // Holds the resolver of each request by its text, so the test decides which answer arrives
  // first.
  const answers: Record<string, (rows: number[] | null) => void> = {}
  const fetcher = ({ text }: { text: string }) =>
    new Promise<number[] | null>((resolve) => (answers[text] = resolve))
  const { result } = renderHook(() => useLazyFetch(fetcher))
  const state = () => result.current[1]
  expect(state()).toEqual({ isLoading: true, data: [], args: undefined })
  // `void` keeps the pending promise from `act`, which would otherwise wait for an answer that
  // comes later.
  act(() => void result.current[0]({ text: 'a' }))
  act(() => void result.current[0]({ text: 'b' }))
  await act(async () => answers.b!([2]))
  // The answer to 'a' arrives after that to 'b' and must not replace it.
  await act(async () => answers.a!([1]))
  expect(state()).toEqual({ isLoading: false, data: [2], args: { text: 'b' } })
  // Asking again empties the rows at once, even for the same text, and a null answer then leaves
  // an empty list, not null.
  act(() => void result.current[0]({ text: 'b' }))
  expect(state()).toMatchObject({ isLoading: true, data: [] })
  await act(async () => answers.b!(null))
  expect(state()).toMatchObject({ isLoading: false, data: [] })
})
