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
import { type List, mergeByKey } from './mergeByKey'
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

/** One stored list of days, whatever was asked for. */
const dailyLogs: FieldPolicy<List> = {
  keyArgs: false,
  read(stored, { args, canRead, readField }) {
    const { startAt, endAt } = args ?? {}
    const isKnown = (date: string) => canRead({ __ref: cacheId('DailyLog', date) })
    // Without an answer the client asks the server; offline the known days must do.
    if (startAt && endAt && !offlineVar())
      if (startAt > endAt || !datesOf({ startAt, endAt }).every(isKnown)) return undefined
    const date = (day: Reference) => readField<string>('date', day) ?? ''
    return stored?.filter(canRead).sort((a, b) => (date(a) < date(b) ? -1 : 1))
  },
  merge(stored, incoming, options) {
    const { startAt, endAt } = options.variables ?? {}
    const { readField, toReference, canRead } = options
    const isAsked = (day: Reference) => {
      const date = readField<string>('date', day)
      return !!date && !!startAt && !!endAt && startAt <= date && date <= endAt
    }
    const answered = mergeDays(stored?.filter(isAsked), incoming, options) ?? []
    const known = new Set(answered.map((day) => readField('date', day)))
    // A day that the server leaves out is a day without work, else it would be asked for again and again.
    const missing = startAt && endAt ? datesOf({ startAt, endAt }).filter((date) => !known.has(date)) : []
    const empty = missing.map((date) => {
      const day = { __ref: cacheId('DailyLog', date) }
      return canRead(day) ? day : toReference({ __typename: 'DailyLog', date, feed: [] }, true)!
    })
    return [...(stored?.filter((day) => !isAsked(day)) ?? []), ...answered, ...empty]
  },
}
const mergeDays = mergeByKey('date', () => false)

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
