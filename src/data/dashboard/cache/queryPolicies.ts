import type {
  FieldFunctionOptions,
  FieldPolicy,
  FieldReadFunction,
  Reference,
  TypePolicies,
} from '@apollo/client'
import { relayStylePagination } from '@apollo/client/utilities'
import { cacheId } from '../cacheId'
import { datesOf } from '../dailyLogRange'
import { offlineVar } from '../offlineVar'
import type { List } from './mergeByKey'
import { isSystemBreakActivity, pickDefaultActivity } from './pickActivity'

/** Each of these arguments has pages of its own; the rest only says which page. */
const pagesBy: Record<string, false | Parameters<typeof relayStylePagination>[0]> = {
  sites: ['input', ['search', 'fromCoordinates']],
  workerRoles: ['input', ['search', 'orderBy']],
  assets: ['search', 'roleId', 'assetGlobalIds', 'excludeAssetGlobalIds', 'excludeAssetIds'],
  activities: ['search', 'projectId', 'excludeProjectId', 'activityIds', 'excludeActivityIds'],
  forms: ['search', 'formIds', 'excludeFormIds'],
  allowances: ['search'],
  workerLeaveRequests: ['timeFilter'],
  recommendedWorkers: ['orderRoleId', 'shiftDateTimeRanges'],
  recommendedAssets: ['orderRoleId', 'shiftDateTimeRanges'],
  workers: ['excludeWorkerIds', 'search'],
  workerOrders: ['date'],
  workerOrderShifts: ['orderId'],
  supplierSummaries: ['search'],
  materials: ['search'],
  leaveRequestTypes: false,
}
const paged = Object.fromEntries(
  Object.entries(pagesBy).map(([field, keyArgs]) => [field, relayStylePagination(keyArgs)]),
)

/** Whether several answers make up the value of a stored field, each a part of it. */
export const isJoined = (storedField: string): boolean => joined.has(/^\w+/.exec(storedField)![0])
const joined = new Set([...Object.keys(pagesBy), 'dailyLogs', 'allocations'])

/** The reference lists lie there whole; a new one takes the place of the old one. */
const wholeLists = Object.fromEntries(
  ['Activities', 'Assets', 'WorkerRoles', 'Sites', 'Allowances', 'Forms'].map((name) => [
    `cached${name}`,
    { merge: false } satisfies FieldPolicy,
  ]),
)

/** Fields that the app itself writes. Without a rule they would read as null even when written. */
const written: FieldReadFunction = (stored = null) => stored

interface Activity {
  ref: Reference
  name: string
  isPayable: boolean | null
  isSystem: boolean | null
  projectIds: string[]
}

/** The cached activity list; nothing when it was never stored. */
function activities({ readField }: FieldFunctionOptions): Activity[] | undefined {
  return readField<List>('cachedActivities')?.map((ref) => ({
    ref,
    name: readField<string>('name', ref) ?? '',
    isPayable: readField<boolean>('isPayable', ref) ?? null,
    isSystem: readField<boolean>('isSystem', ref) ?? null,
    projectIds: readField<List>('projects', ref)?.map((project) => readField<string>('id', project)!) ?? [],
  }))
}

/** The first paid activity that an order names. */
function paidActivityOf(orderId: unknown, { readField }: FieldFunctionOptions): Reference | undefined {
  if (orderId == null) return undefined
  const order = { __ref: cacheId('Order', String(orderId)) }
  const { edges = [] } =
    readField<{ edges: { node: { activity: Reference | null } | null }[] }>('orderActivities', order) ?? {}
  return edges
    .flatMap(({ node }) => node?.activity ?? [])
    .find((activity) => readField('isPayable', activity))
}

const localActivities: Record<string, FieldReadFunction> = {
  defaultActivity(_stored, options) {
    const { projectId, orderId } = options.args ?? {}
    const list = activities(options) ?? []
    return (
      paidActivityOf(orderId, options) ??
      (projectId &&
        list.find(({ isPayable, projectIds }) => isPayable && projectIds.includes(projectId))?.ref) ??
      pickDefaultActivity(list)?.ref ??
      null
    )
  },
  projectActivities: (_stored, options) =>
    (activities(options) ?? [])
      .filter(({ projectIds }) => projectIds.includes(options.args?.projectId))
      .map(({ ref }) => ref),
  activitiesWithUnitOfMeasure: (_stored, options) =>
    activities(options)?.flatMap(({ ref }) => (options.readField('unitOfMeasureLabel', ref) ? ref : [])),
  systemBreakActivity: (_stored, options) => activities(options)?.find(isSystemBreakActivity)?.ref ?? null,
}

const dayReference = (date: string): Reference => ({ __ref: cacheId('DailyLog', date) })

/** One stored list of days, whatever was asked for. */
const dailyLogs: FieldPolicy<List> = {
  keyArgs: false,
  read(stored, { args, canRead }) {
    const { startAt, endAt } = args ?? {}
    // Without an answer the client asks the server; offline the known days must do.
    if (startAt && endAt && !offlineVar())
      if (startAt > endAt || !datesOf({ startAt, endAt }).map(dayReference).every(canRead)) return undefined
    // Their names end in their dates.
    return stored?.filter(canRead).sort((a, b) => (a.__ref < b.__ref ? -1 : 1))
  },
  merge(stored, incoming, { variables, canRead, toReference }) {
    const { startAt, endAt } = variables ?? {}
    const days = new Map(
      [...(stored?.filter(canRead) ?? []), ...(incoming ?? [])].map((day) => [day.__ref, day]),
    )
    for (const date of startAt && endAt ? datesOf({ startAt, endAt }) : []) {
      const day = dayReference(date)
      if (days.has(day.__ref)) continue
      // A day that the server leaves out is a day without work, else it would be asked for again and again.
      days.set(day.__ref, canRead(day) ? day : toReference({ __typename: 'DailyLog', date, feed: [] }, true)!)
    }
    return [...days.values()]
  },
}

/** A shift that the device knows from its day. */
const trackingAllocation: FieldReadFunction<Reference> = (stored, { args, canRead, toReference }) => {
  const known = toReference({ __typename: 'TrackingAllocation', id: args?.id as string })
  return stored ?? (canRead(known) ? known : undefined)
}

/** The edit of a timesheet, if there is one; else the timesheet as it is. */
const timesheetOnDevice: FieldReadFunction<Reference | null> = (stored, { args, canRead }) => {
  const record = { __ref: cacheId('Timesheet', String(args?.id)) }
  return stored ?? (canRead(record) ? record : null)
}

export const queryPolicies: TypePolicies = {
  Query: {
    fields: {
      ...paged,
      ...wholeLists,
      ...localActivities,
      dailyLogs,
      trackingAllocation,
      pendingSubmissionTimesheets: { read: written, merge: false },
      inProgressTimesheet: timesheetOnDevice,
      supervisorTimesheet: (_stored, { args, readField }) =>
        readField<Reference>({ fieldName: 'inProgressTimesheet', args: args ?? {} }) ?? null,
    },
  },
  Shift: { fields: { allocations: relayStylePagination() } },
}
