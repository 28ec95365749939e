import { OfflineStore } from '#/offline/OfflineStore'
import type { FetchOptions } from '../../clients/ApiClient'
import type { EntityId } from '../stores/entityTypes'
import { askRows } from '../askRows'
import { descending, given, pageOf } from '../fetching/ListQueryParams'
import { overlappingActivityFragment, timesheetFragment, type OverlappingActivity } from '../records'
import { listRead, recordRead } from './read'

const getOwnTimesheet = recordRead({ alias: 'Timesheets', fragment: timesheetFragment, store: 'timesheets' })
const getSupervisorTimesheet = recordRead({
  alias: 'SupervisorTimesheets',
  fragment: timesheetFragment,
  store: 'timesheets',
})

const timesheetReadFor = (supervisor: boolean) => (supervisor ? getSupervisorTimesheet : getOwnTimesheet)

/** One's own timesheet, or one that the user supervises. Whoever compares before they write takes it `anew`. */
export const getTimesheet = Object.assign(
  (id: EntityId, supervisor = false, isNewest = false) => timesheetReadFor(supervisor)(id, { isNewest }),
  { anew: (id: EntityId, supervisor = false) => timesheetReadFor(supervisor).anew(id) },
)

export interface TimesheetListParams {
  search?: string
  /** The timesheets that the user supervises. */
  isSupervisor?: boolean
  date?: string
  clientId?: EntityId
  projectId?: EntityId
  userId?: EntityId
  taskId?: EntityId
  from?: string
  to?: string
  /** From 0, with one row more than fits it when there is another. */
  page?: number
}

const timesheetList = (field: 'Timesheets' | 'SupervisorTimesheets', hasNoOfflineList = false) => {
  const type = field.slice(0, -1)
  return listRead({
    operation: `get${type}List`,
    field,
    declares: {
      options: 'Timesheet_Options',
      fuzzy: `${type}_Fuzzy`,
      exact: `${type}_Exact`,
      range: `${type}_Range`,
    },
    selects: timesheetFragment,
    store: 'timesheets',
    hasNoOfflineList,
    variables: ({ search, isSupervisor, from, to, page, ...params }: TimesheetListParams) => ({
      supervisor: isSupervisor,
      fuzzy: given({
        client_name: search,
        project_name: search,
        task_name: search,
        user_full_name: search,
      }),
      range: from && to ? { submitted_date: { to, from } } : undefined,
      exact: given({
        submitted_date: params.date,
        client_id: params.clientId,
        project_id: params.projectId,
        user_id: params.userId,
        task_id: params.taskId,
      }),
      options: {
        order_by: descending('submitted_date'),
        where_format: 'or',
        ...(page !== undefined && { extra: true, ...pageOf({ page }) }),
      },
    }),
  })
}

const ownTimesheets = timesheetList('Timesheets')
const supervisedTimesheets = timesheetList('SupervisorTimesheets')

export const getTimesheetList = (params: TimesheetListParams = {}) =>
  params.isSupervisor ? supervisedTimesheets(params) : ownTimesheets(params)

/** Those of one worker, of whom the device keeps none. */
export const getWorkerTimesheetList = timesheetList('SupervisorTimesheets', true)

interface WorkedRange {
  startDatetime: string
  endDatetime: string
  userId?: EntityId
}

const overlaps = {
  operation: 'getOverlappingActivities',
  field: 'OverlappingActivities',
  declares: { input: 'OverlappingTimesheetsInput' },
  selects: overlappingActivityFragment,
}

export interface WorkedHours {
  datetimeRanges: readonly WorkedRange[]
  userIds?: readonly EntityId[]
  /** Of ranges that are told without one. */
  utcOffset?: number
}

/** The work of these people that shares time with a range. Nothing is kept. */
export function askOverlappingActivities(
  { datetimeRanges, userIds, utcOffset }: WorkedHours,
  options?: FetchOptions,
) {
  const datetime_ranges = datetimeRanges.map(({ startDatetime, endDatetime, userId }) => ({
    start_datetime: startDatetime,
    end_datetime: endDatetime,
    ...given({ user_id: userId }),
  }))
  return askRows(overlaps, { input: { datetime_ranges, user_ids: userIds } }, { ...options, utcOffset })
}

/** None as well when there is no answer: its user has asked for nothing, and isn't told. */
export async function getOverlappingActivities(hours: WorkedHours): Promise<OverlappingActivity[]> {
  if (hours.datetimeRanges.length === 0 || !OfflineStore.isConnectedToInternet) return []
  return (await askOverlappingActivities(hours, { isQuiet: true })).body ?? []
}
