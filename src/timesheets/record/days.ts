import type { Reference } from '@apollo/client'
import { hoursBetween } from '#/util/timeRanges'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { getWorkerDayByDate } from '#/data/dashboard/documents'
import { define } from '#/data/dashboard/documents/define'
import { queriedWorkerDayDates } from '#/data/dashboard/queriedWorkerDays'

interface Placed {
  id: string
  date: string
}

/** The two records of a day: the list of its timesheets in each, and how one is made that the device doesn't have. */
const days = {
  DailyLog: {
    list: 'feed',
    query: define<unknown, { date: string }>('query newDay { dailyLogs { __typename date feed } }'),
    make: (date: string) => ({ dailyLogs: [{ __typename: 'DailyLog', date, feed: [] }] }),
  },
  WorkerDay: {
    list: 'timesheets',
    query: define<unknown, { date: string }>(
      'query newDay($date: Date!) { workerDay(date: $date) { __typename date timesheets trackingAllocations } }',
    ),
    make: (date: string) => ({
      workerDay: { __typename: 'WorkerDay', date, timesheets: [], trackingAllocations: [] },
    }),
  },
} as const

/** A timesheet stands in both records of its day; they change together. */
function changeDay(date: string, change: (items: readonly Reference[]) => Reference[]): void {
  const cache = dashboardCache()
  for (const type of ['DailyLog', 'WorkerDay'] as const) {
    const { list, query, make } = days[type]
    const id = cacheId(type, date)
    if (!rawRecord(cache, id)) {
      if (change([]).length === 0) continue
      cache.writeQuery({ query, variables: { date }, data: make(date) })
    }
    cache.modify<Record<string, readonly Reference[]>>({
      id,
      fields: { [list]: (items) => change(items ?? []) },
    })
  }
  recomputeDailyWorkerHours(date)
}

const without = (id: string) => {
  const timesheet = cacheId('Timesheet', id)
  return (items: readonly Reference[]) => items.filter((item) => item.__ref !== timesheet)
}

/** Puts a timesheet at the end of its day, once. */
export const addTimesheetToDays = ({ id, date }: Placed): void =>
  changeDay(date, (items) => [...without(id)(items), { __ref: cacheId('Timesheet', id) }])

export const removeTimesheetFromDays = ({ id, date }: Placed): void => changeDay(date, without(id))

export function moveBetweenDays(id: string, from: unknown, to: unknown): void {
  if (from === to) return
  removeTimesheetFromDays({ id, date: String(from) })
  addTimesheetToDays({ id, date: String(to) })
}

/**
 * A day that was fetched has the server's copy of a timesheet that goes by another id on this device. Where the one is
 * changed, the other would hide it.
 */
export function replaceServerCopies({ id, date }: Placed, timesheetId: number): void {
  const own = cacheId('Timesheet', id)
  const isCopy = (name: string) => rawRecord(dashboardCache(), name)?.timesheetId === timesheetId
  changeDay(date, (items) => {
    const names = items.map(({ __ref }) => (isCopy(__ref) ? own : __ref))
    return [...new Set(names)].map((name) => ({ __ref: name }))
  })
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
