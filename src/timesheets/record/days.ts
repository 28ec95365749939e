import { gql, type Reference } from '@apollo/client'
import { hoursBetween } from '#/util/timeRanges'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { getWorkerDayByDate } from '#/data/dashboard/documents'
import { queriedWorkerDayDates } from '#/data/dashboard/queriedWorkerDays'

interface Placed {
  id: string
  date: string
}

/** The two records of a day, each with its list of timesheets, and how a day is named in the root. */
const dayLists = {
  DailyLog: {
    field: 'feed',
    empty: { feed: [] },
    fragment: gql`
      fragment newDailyLog on DailyLog {
        date
        feed
      }
    `,
    root: gql`
      query newDay {
        dailyLogs
      }
    `,
    inRoot: (day: Reference) => ({ dailyLogs: [day] }),
  },
  WorkerDay: {
    field: 'timesheets',
    empty: { timesheets: [], trackingAllocations: [] },
    fragment: gql`
      fragment newWorkerDay on WorkerDay {
        date
        timesheets
        trackingAllocations
      }
    `,
    root: gql`
      query newDay($date: Date!) {
        workerDay(date: $date)
      }
    `,
    inRoot: (day: Reference) => ({ workerDay: day }),
  },
} as const
type DayType = keyof typeof dayLists

function changeDay(type: DayType, date: string, change: (items: readonly Reference[]) => Reference[]): void {
  const cache = dashboardCache()
  const { field, empty, fragment, root, inRoot } = dayLists[type]
  const id = cacheId(type, date)
  if (!rawRecord(cache, id)) {
    const items = change([])
    if (items.length === 0) return
    cache.writeFragment({ id, fragment, data: { __typename: type, date, ...empty } })
    cache.writeQuery({ query: root, variables: { date }, data: inRoot({ __ref: id }) })
  }
  cache.modify<Record<string, readonly Reference[]>>({
    id,
    fields: { [field]: (items) => change(items ?? []) },
  })
}

const without = ({ id }: Placed) => {
  const timesheet = cacheId('Timesheet', id)
  return (items: readonly Reference[]) => items.filter((item) => item.__ref !== timesheet)
}
const withLast = (timesheet: Placed) => (items: readonly Reference[]) => [
  ...without(timesheet)(items),
  { __ref: cacheId('Timesheet', timesheet.id) },
]

/** Puts a timesheet at the end of its day, once; gives the day. */
export function addTimesheetToDailyLog(timesheet: Placed): string {
  changeDay('DailyLog', timesheet.date, withLast(timesheet))
  return timesheet.date
}

export const removeTimesheetFromDailyLog = (timesheet: Placed): void =>
  changeDay('DailyLog', timesheet.date, without(timesheet))

export function addTimesheetToWorkerDay(timesheet: Placed): string {
  changeDay('WorkerDay', timesheet.date, withLast(timesheet))
  recomputeDailyWorkerHours(timesheet.date)
  return timesheet.date
}

export function removeTimesheetFromWorkerDay(timesheet: Placed): void {
  changeDay('WorkerDay', timesheet.date, without(timesheet))
  recomputeDailyWorkerHours(timesheet.date)
}

/** A timesheet stands in both forms of its day; they change together. */
export function addTimesheetToDays(timesheet: Placed): void {
  addTimesheetToDailyLog(timesheet)
  addTimesheetToWorkerDay(timesheet)
}

export function removeTimesheetFromDays(timesheet: Placed): void {
  removeTimesheetFromDailyLog(timesheet)
  removeTimesheetFromWorkerDay(timesheet)
}

/** A day that was fetched while the answer to a new timesheet was awaited has the server's copy of it as well. */
export function removeServerCopies({ id, date }: Placed, timesheetId: number): void {
  const isCopy = ({ __ref }: Reference) =>
    __ref !== cacheId('Timesheet', id) && rawRecord(dashboardCache(), __ref)?.timesheetId === timesheetId
  for (const type of ['DailyLog', 'WorkerDay'] as const)
    changeDay(type, date, (items) => items.filter((item) => !isCopy(item)))
  recomputeDailyWorkerHours(date)
}

/** Brings the hours of a day in line with its timesheets on the device. */
export function recomputeDailyWorkerHours(date: string): void {
  if (!date) return
  const cache = dashboardCache()
  const day = cache.readQuery({ query: getWorkerDayByDate, variables: { date } })?.workerDay
  // A day that the server never told may have more timesheets than those made here.
  const isKnown = !!day && queriedWorkerDayDates().includes(date)
  const timesheets = day?.timesheets ?? []
  const isRunning = ({ statusV2 }: (typeof timesheets)[number]) =>
    statusV2 === 'STARTED' || statusV2 === 'PENDING_SUBMISSION'
  const entries = timesheets
    .filter((timesheet) => !isRunning(timesheet))
    .flatMap(({ activities }) => activities ?? [])
  const hours = entries.reduce(
    (total, { startAt, endAt }) => total + (startAt && endAt ? hoursBetween({ startAt, endAt }) : 0),
    0,
  )
  cache.modify({
    id: cacheId('DailyWorkerHours', date),
    fields: {
      submittedHours: (stored) => (isKnown ? hours : stored),
      hasTimesheetInProgress: (stored) => timesheets.some(isRunning) || (!isKnown && stored),
    },
  })
}
