import { gql } from '@apollo/client'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { scheduleAllocationReminder } from '#/state/reminders/allocationReminders'
import { AppStore } from '#/state/stores/AppStore'
import { getDailyLog } from '../documents'
import { dashboardCacheOptions } from './cacheOptions'
import { DashboardCache } from './DashboardCache'

vi.mock(import('#/state/reminders/allocationReminders'), { spy: true })

let cache: DashboardCache
beforeEach(() => {
  cache = new DashboardCache(dashboardCacheOptions)
})

/** As little of a day as its rules need. */
const days = gql`
  query days($startAt: Date, $endAt: Date) {
    dailyLogs(startAt: $startAt, endAt: $endAt) {
      date
      payableHours @client
      feed {
        ... on Timesheet {
          id
          timesheetId
          startAt
          activities {
            ... on Labour {
              id
              startAt
              endAt
              activity {
                id
                isPayable
              }
            }
          }
          trackingAllocation {
            id
          }
        }
        ... on TrackingAllocation {
          id
          trackingAllocationId
          timesheetGlobalId
          status {
            id
            name
          }
          shift {
            id
            startAt
          }
        }
      }
    }
  }
`
const at = (hour: number) => `2024-05-01T${String(hour).padStart(2, '0')}:00:00`

const timesheet = (id: number, from?: number, to?: number) => ({
  __typename: 'Timesheet',
  id: `t${id}`,
  timesheetId: id,
  startAt: null,
  trackingAllocation: null,
  activities:
    from && to
      ? [
          {
            __typename: 'Labour',
            id: `l${id}`,
            startAt: `${at(from)}+10:00`,
            endAt: `${at(to)}+10:00`,
            activity: { __typename: 'Activity', id: 'a', isPayable: true },
          },
        ]
      : [],
})
const allocation = (id: number, from: number, more = {}) => ({
  __typename: 'TrackingAllocation',
  id: `a${id}`,
  trackingAllocationId: id,
  timesheetGlobalId: null,
  status: { __typename: 'AllocationStatus', id: '2', name: 'confirmed' },
  shift: { __typename: 'Shift', id: `s${id}`, startAt: `${at(from)}+10:00` },
  ...more,
})

const answer = (feed: object[], date = '2024-05-01', variables = { startAt: date, endAt: date }) =>
  cache.write({
    query: days,
    variables,
    dataId: 'ROOT_QUERY',
    result: { dailyLogs: [{ __typename: 'DailyLog', date, payableHours: null, feed }] },
    extensions: { fromServer: performance.now() },
  })
const read = () => cache.readQuery<{ dailyLogs: any[] }>({ query: days })!.dailyLogs
const feed = () => read()[0].feed.map(({ id }: { id: string }) => id)

describe('the feed of a day', () => {
  it('goes by time, a shift before a timesheet, timesheets without a time last', () => {
    answer([timesheet(1), timesheet(2, 9, 12), timesheet(3, 7, 9), allocation(4, 9), allocation(5, 6)])
    expect(feed()).toEqual(['a5', 't3', 'a4', 't2', 't1'])
    expect(read()[0].payableHours).toBe(5)
  })

  it('shows a shift only until it has a timesheet', () => {
    answer([allocation(4, 9, { timesheetGlobalId: 't1' }), allocation(5, 6, { timesheetGlobalId: '' })])
    expect(feed()).toEqual(['a5'])
  })

  it('drops what the server no longer names', () => {
    answer([timesheet(1, 7, 8), timesheet(2, 9, 12)])
    answer([timesheet(2, 9, 12), timesheet(3, 13, 14)])
    expect(feed()).toEqual(['t2', 't3'])
  })
})

it('keeps the days outside the window of an answer, and takes a day that is left out for an empty one', () => {
  answer([], '2024-05-09')
  answer([], '2024-05-01', { startAt: '2024-05-01', endAt: '2024-05-03' })
  expect(read().map(({ date }) => date)).toEqual(['2024-05-01', '2024-05-02', '2024-05-03', '2024-05-09'])
  const variables = { startAt: '2024-05-01', endAt: '2024-05-03' }
  expect(cache.readQuery({ query: getDailyLog, variables })?.dailyLogs).toHaveLength(4)
  expect(cache.readQuery({ query: getDailyLog, variables: { ...variables, endAt: '2024-05-04' } })).toBeNull()
})

it('reminds of confirmed shifts that wait for their check-in', () => {
  const declined = { status: { __typename: 'AllocationStatus', id: '3', name: 'declined' } }
  const shifts = [allocation(4, 9), allocation(5, 6, declined), allocation(6, 7, { timesheetGlobalId: 't1' })]
  answer(shifts)
  expect(scheduleAllocationReminder).not.toHaveBeenCalled()
  AppStore.platformSettings = { mobile_checkinout: 1 }
  answer(shifts)
  expect(vi.mocked(scheduleAllocationReminder).mock.calls).toMatchObject([
    [{ allocation: { id: 4, date: at(9) }, notificationType: 'checkIn' }],
  ])
})
