import type { Reference, StoreObject } from '@apollo/client'
import { RouteStore } from '#/state/navigation/RouteStore'
import { MessageService } from '#/util/MessageService'
import { formatFullDate, isoDatePart } from '#/util/dateFormatters'
import { t } from '#/foundation/texts/translator'
import { findGraphOperationService, graphOperationsOf } from '#/offline/queue/lookups'
import type { GraphOperation, QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { contextOf, stateOf } from '#/offline/queue/running'
import { OfflineStore } from '#/offline/OfflineStore'
import { isTaken } from '#/data/dashboard/cache/ownChanges'
import { partsOf } from '#/data/dashboard/cache/rawRecord'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  saveDailyLogTimesheet,
  type SaveDailyLogTimesheetMutation,
  type TimesheetFragment,
} from '#/data/dashboard/documents'
import type {
  ErrorProperties,
  MutationService,
  MutationServices,
  OwnFields,
  Request,
} from '#/data/dashboard/mutationServices'
import { serverIdOf } from '#/data/dashboard/serverIds'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { endEditing, isNew } from '../editing'
import type { TimesheetVersion } from '../merging/mergeTimesheets'
import {
  addTimesheetToDays,
  recomputeDailyWorkerHours,
  removeTimesheetFromDays,
  replaceServerCopies,
} from '../record/days'
import { evictInProgressTimesheet, openTimesheet, readTimesheet } from '../record/timesheet'
import { showVersion } from '../showVersion'
import { restoreTimesheet } from './restoreFromQueue'
import { fillAllocation, resetAllocation, toPoint, trackingFields } from './allocation'
import { checkOtherDevicesSoon, refetchDay } from './checkOtherDevices'
import { noteTaken } from './replacedWrites'
import { inputOf, isCreate, tellTimesheetId } from './queuedTimesheets'
import { toRequest } from './request'
import { showTakenVersion } from './showTaken'
import { type TimesheetInput, trackSent } from './trackSent'

/** A failed confirm or decline means nothing once the shift is worked. */
function dropFailedAnswer(allocationId: string): void {
  const answer = findGraphOperationService(cacheId('TrackingAllocation', allocationId))
  if (!answer || stateOf(answer) !== 'failed') return
  const { queueId } = contextOf(answer)
  OfflineStore.offlineService?.send({ type: 'REMOVE_GRAPH_OPERATION_SERVICE', data: { queueId } })
}

/** What is there; an absent field leaves the earlier one in force. */
const present = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as Partial<Fields>

/** An edit belongs into what waits, also into a create: that one then makes the timesheet as it is now. */
function squash(later: GraphOperation, earlier: GraphOperation): GraphOperation {
  const { allocationId, ...changes } = present(inputOf(later))
  const { submit } = inputOf(earlier)
  // What the client has signed is no longer what is sent.
  const former = submit && { ...submit, clientSignature: null, clientSignatureName: null }
  const input = {
    ...inputOf(earlier),
    // A create names its allocation by the global id, an update by the database id.
    ...(isCreate(later) === isCreate(earlier) && { allocationId }),
    ...(isCreate(earlier) && later.whileNew),
    ...changes,
    submit: changes.submit ?? former,
  }
  const told = later.told?.concat(earlier.told ?? []) ?? earlier.told
  return { ...earlier, told, variables: { ...earlier.variables, input: present(input) } }
}

const errorProperties =
  (titleKey: Parameters<typeof t>[0], retry: (id: string) => void) =>
  (cacheIdentity: string): ErrorProperties => {
    const timesheet = readTimesheet(cacheKey(cacheIdentity))
    if (!timesheet) return { errorDisplay: null, onManualRetry: null }
    return {
      errorDisplay: {
        title: t(titleKey, formatFullDate(timesheet.date)),
        message: t('offline.mutationMessage.saveDailyLogTimesheet'),
        thing: t('Timesheet'),
      },
      onManualRetry: () => retry(timesheet.id),
    }
  }

/** The entries and whatever else can be edited are in the record already; this is what sending it changes. */
function apply({ cacheId: record, operation }: QueuedGraphOperation): void {
  const timesheet = readTimesheet(cacheKey(record))
  if (!timesheet) return
  const input = inputOf(operation)
  const { submit, coordinates } = input
  writeCacheFields(record, {
    ...(submit && {
      completedAt: submit.submittedAt,
      signature: submit.signature ?? null,
      signatureName: submit.signatureName ?? null,
    }),
    // What the client has signed before is no longer what the timesheet says.
    clientSignature: submit?.clientSignature ?? null,
    clientSignatureName: submit?.clientSignatureName ?? null,
    ...(coordinates && { coordinates: toPoint(coordinates) }),
  })
  const { id, date, timesheetId, trackingAllocation: allocation } = timesheet
  if (allocation) fillAllocation(allocation.id, input)
  if (!isCreate(operation))
    return timesheetId ? replaceServerCopies({ id, date }, timesheetId) : recomputeDailyWorkerHours(date)
  if (isNew(id)) endEditing(id)
  // It stands in its day and in place of its shift, unless the server's copy does already.
  if (allocation?.timesheetGlobalId && allocation.timesheetGlobalId !== id) return
  if (allocation) writeCacheFields(cacheId('TrackingAllocation', allocation.id), { timesheetGlobalId: id })
  addTimesheetToDays(timesheet)
}

const isForOtherShift = ({ operation }: QueuedGraphOperation, { mutation, variables }: Request) =>
  mutation === saveDailyLogTimesheet &&
  inputOf(operation).allocationId !== (variables.input as Partial<TimesheetInput> | undefined)?.allocationId

/** The server has a new timesheet on another shift than it was made for, or on none: the device learns it from there. */
function leaveShift(change: QueuedGraphOperation, { isAnotherTry }: Request): void {
  const { id, date, trackingAllocation: allocation } = readTimesheet(cacheKey(change.cacheId)) ?? {}
  if (!id || !date || !allocation) return
  resetAllocation(allocation.id)
  writeCacheFields(change.cacheId, { trackingAllocation: null })
  for (const day of new Set([date, isoDatePart(allocation.shift?.startAt ?? date)]))
    refetchDay(day).catch((error: unknown) => console.error(`[gt]: Unable to read ${day} again:`, error))
  if (isAnotherTry)
    MessageService.addMessage({
      variant: 'warning',
      text: t('timesheet.sentWithoutShift', formatFullDate(date)),
    })
}

function noteSuccess(change: QueuedGraphOperation, { objection }: Request): void {
  showTakenVersion(change, noteTaken(change.cacheId), !!objection)
  checkOtherDevicesSoon(change.cacheId)
}

/** A create names its allocation as the cache does. */
function sentAllocation({ operation }: QueuedGraphOperation): string | undefined {
  const { allocationId } = inputOf(operation)
  return typeof allocationId === 'string' ? cacheId('TrackingAllocation', allocationId) : undefined
}

/** The timesheet's entries, and what it fills of its allocation. */
function ownFieldsAround(change: QueuedGraphOperation, record: StoreObject = {}): OwnFields {
  const stored = record.trackingAllocation as Reference | null | undefined
  const allocation = stored?.__ref ?? sentAllocation(change)
  return {
    ...Object.fromEntries(partsOf(record).map((part) => [part, 'all' as const])),
    ...(allocation && { [allocation]: trackingFields }),
  }
}

const common = {
  record: 'Timesheet',
  serverId: 'timesheetId',
  ownFields: 'all',
  ownFieldsAround,
  /** A shift is confirmed before it is worked. */
  precondition: sentAllocation,
  getCacheId: ({ variables }, { timesheetCacheId }) => String(timesheetCacheId ?? variables.timesheetId),
  apply,
  restoreRecord: restoreTimesheet,
  request: toRequest,
  squashGraphOperationMachines: squash,
  fallBackErrorMessage: () => t('timesheet.mutation.errorDialog.message'),
} satisfies Partial<MutationService<TimesheetFragment>>

export const timesheetMutations: Pick<MutationServices, 'saveDailyLogTimesheet' | 'updateDailyLogTimesheet'> =
  {
    saveDailyLogTimesheet: {
      ...common,
      type: 'create',
      onSuccess(data, change, request) {
        trackSent('New', data, inputOf(change.operation))
        noteSuccess(change, request)
        const made = (data as SaveDailyLogTimesheetMutation | undefined)?.addTimesheet?.timesheet
        if (made?.timesheetId) tellTimesheetId(change.cacheId, made.timesheetId)
        const allocation = readTimesheet(cacheKey(change.cacheId))?.trackingAllocation
        if (allocation) dropFailedAnswer(allocation.id)
        if (isForOtherShift(change, request)) leaveShift(change, request)
      },
      makeErrorProperties: errorProperties('offline.mutationTitle.saveDailyLogTimesheet', (id) => {
        RouteStore.push('/timesheet/new/:id', { id })
      }),
      /** The shift is open again, as if the timesheet had never been. */
      undo({ cacheId: timesheet }) {
        const id = cacheKey(timesheet)
        const record = readTimesheet(id)
        if (record) removeTimesheetFromDays(record)
        const allocation = record?.trackingAllocation
        if (allocation?.timesheetGlobalId === id) resetAllocation(allocation.id)
        evictInProgressTimesheet(id)
      },
    },
    updateDailyLogTimesheet: {
      ...common,
      type: 'update',
      variablesToKeep(variables, timesheet) {
        // A create that is still to be taken tells the id later, also one that the queue has yet to bring back.
        const isNew = graphOperationsOf(timesheet)
          .map(contextOf)
          .some((change) => isCreate(change.operation) && !isTaken(change))
        if (isNew || OfflineStore.offlineService?.getSnapshot().matches('initialising')) return variables
        return { ...variables, timesheetId: serverIdOf(timesheet, variables) }
      },
      onSuccess(data, change, request) {
        trackSent('Edit', data, inputOf(change.operation))
        noteSuccess(change, request)
      },
      makeErrorProperties: errorProperties('offline.mutationTitle.updateDailyLogTimesheet', openTimesheet),
      /** The server may have moved on since it last told of it. */
      async undo({ cacheId: timesheet }) {
        const known = dashboardCache().serverVersionOf(timesheet) as TimesheetVersion | undefined
        const shown = readTimesheet(cacheKey(timesheet))
        if (known && shown) showVersion(shown, known)
        const date = shown?.date
        if (date && !OfflineStore.isOffline) await refetchDay(date)
      },
    },
  }
