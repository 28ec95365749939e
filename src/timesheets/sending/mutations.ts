import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { formatFullDate } from '#/util/dateFormatters'
import { isLocalOnlyId } from '#/util/localIds'
import { t } from '#/foundation/texts/translator'
import { findGraphOperationService, queuedChanges } from '#/offline/queue/lookups'
import type { GraphOperation, QueuedGraphOperation } from '#/offline/queue/queuedChange'
import { stateOf } from '#/offline/queue/running'
import { OfflineStore } from '#/offline/OfflineStore'
import { isTaken } from '#/data/dashboard/cache/ownChanges'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  type AddTimesheetInput,
  getDailyLog,
  getWorkerDayByDate,
  saveDailyLogTimesheet,
  type SaveDailyLogTimesheetMutation,
  type TimesheetFragment,
  updateDailyLogTimesheet,
} from '#/data/dashboard/documents'
import type { ErrorProperties, MutationService } from '#/data/dashboard/mutationServices'
import { patchRecord } from '#/data/dashboard/patchRecord'
import { addTimesheetToDays, recomputeDailyWorkerHours, removeTimesheetFromDays } from '../record/days'
import { timesheetFlowActive } from '../editing'
import {
  evictTimesheet,
  openTimesheet,
  readTimesheet,
  readTimesheetOrThrow,
  writeInProgressTimesheet,
} from '../record/timesheet'
import { restoreTimesheet } from '../record/restoreTimesheet'
import { findArrivedTimesheet } from './arrived'
import { bringBackTimesheet } from './bringBack'
import { fillAllocation, resetAllocation, toPoint } from './allocation'
import { type TimesheetInput, trackSent } from './trackSent'

const inputOf = ({ variables }: GraphOperation) => variables.input as TimesheetInput

/** From now on the record, and the edits that wait behind its create, go by the server's id. */
function tellServerId(id: string, timesheetId: number): void {
  patchRecord(id, { timesheetId })
  for (const change of queuedChanges().graphOperationServices) {
    const { cacheId: record, operation } = change.getSnapshot().context
    if (record !== id || isCreate(operation)) continue
    const variables = { ...operation.variables, timesheetId }
    change.send({ type: 'UPDATE_OPERATION_CONTEXT', data: { operation: { ...operation, variables } } })
  }
}

/** What the change itself has learnt, else the cached database id, else the global id. */
function serverIdOf(timesheet: string, known: unknown): unknown {
  if (typeof known === 'number') return known
  const cached = rawRecord(dashboardCache(), timesheet)?.timesheetId
  if (cached) return cached
  const id = cacheKey(timesheet)
  if (isLocalOnlyId(id)) throw new Error(`${timesheet} is not on the server yet`)
  return id
}

async function refetchDay(date: string): Promise<void> {
  const client = AppStore.graphClient!
  const fetchPolicy = 'network-only'
  await Promise.all([
    client.query({ query: getDailyLog, variables: { startAt: date, endAt: date }, fetchPolicy }),
    client.query({ query: getWorkerDayByDate, variables: { date }, fetchPolicy }),
  ])
}

/** A failed confirm or decline means nothing once the shift is worked. */
function dropFailedAnswer(allocationId: string): void {
  const answer = findGraphOperationService(cacheId('TrackingAllocation', allocationId))
  if (!answer || stateOf(answer) !== 'failed') return
  const { queueId } = answer.getSnapshot().context
  OfflineStore.offlineService?.send({ type: 'REMOVE_GRAPH_OPERATION_SERVICE', data: { queueId } })
}

const isCreate = ({ operationName }: GraphOperation) => operationName === 'saveDailyLogTimesheet'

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
  return { ...earlier, variables: { ...earlier.variables, input: present(input) } }
}

const errorProperties =
  (titleKey: Parameters<typeof t>[0], retry: (id: string) => void) =>
  (cacheIdentity: string): ErrorProperties => {
    const timesheet = readTimesheet(cacheKey(cacheIdentity))
    if (!timesheet) return { errorDisplay: null, onManualRetry: null }
    const isShownElsewhere = timesheet.statusV2 === 'STARTED' || timesheetFlowActive()
    return {
      errorDisplay: isShownElsewhere
        ? null
        : {
            title: t(titleKey, formatFullDate(timesheet.date)),
            message: t('offline.mutationMessage.saveDailyLogTimesheet'),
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
  patchRecord(record, {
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
  const { id, date, trackingAllocation: allocation } = timesheet
  if (allocation) fillAllocation(allocation.id, input)
  if (!isCreate(operation)) return recomputeDailyWorkerHours(date)
  // It stands in its day and in place of its shift, unless the server's copy does already.
  if (allocation?.timesheetGlobalId && allocation.timesheetGlobalId !== id) return
  if (allocation) patchRecord(cacheId('TrackingAllocation', allocation.id), { timesheetGlobalId: id })
  addTimesheetToDays(timesheet)
}

const common = {
  getCacheId: ({ variables }, { timesheetCacheId }) => String(timesheetCacheId ?? variables.timesheetId),
  apply,
  bringBack: bringBackTimesheet,
  squashGraphOperationMachines: squash,
  fallBackErrorMessage: () => t('timesheet.mutation.errorDialog.message'),
} satisfies Partial<MutationService>

export const timesheetMutations: readonly MutationService[] = [
  {
    ...common,
    type: 'create',
    mutation: saveDailyLogTimesheet,
    findTaken: ({ operation }) => findArrivedTimesheet(operation.variables.input as AddTimesheetInput),
    onSuccess(data, change) {
      trackSent('New', data, inputOf(change.operation))
      const made = (data as SaveDailyLogTimesheetMutation | undefined)?.addTimesheet?.timesheet
      if (!made?.timesheetId) return
      tellServerId(change.cacheId, made.timesheetId)
      const allocation = readTimesheet(cacheKey(change.cacheId))?.trackingAllocation
      if (allocation) dropFailedAnswer(allocation.id)
    },
    makeErrorProperties: errorProperties('offline.mutationTitle.saveDailyLogTimesheet', (id) => {
      writeInProgressTimesheet(id, readTimesheetOrThrow(id))
      RouteStore.push('/timesheet/new/:id', { id })
    }),
    /** The shift is open again, as if the timesheet had never been. */
    undo({ cacheId: timesheet }) {
      const id = cacheKey(timesheet)
      const record = readTimesheet(id)
      if (record) removeTimesheetFromDays(record)
      const allocation = record?.trackingAllocation
      if (allocation?.timesheetGlobalId === id) resetAllocation(allocation.id)
      evictTimesheet(id)
    },
  },
  {
    ...common,
    type: 'update',
    mutation: updateDailyLogTimesheet,
    variablesToKeep(variables, timesheet) {
      // A create that is still to be taken tells the id later, also one that the queue has yet to bring back.
      const isNew = queuedChanges()
        .graphOperationServices.map((change) => change.getSnapshot().context)
        .some((change) => change.cacheId === timesheet && isCreate(change.operation) && !isTaken(change))
      if (isNew || OfflineStore.offlineService?.getSnapshot().matches('initialising')) return variables
      return { ...variables, timesheetId: serverIdOf(timesheet, variables.timesheetId) }
    },
    variables: ({ cacheId: timesheet, operation }) => ({
      ...operation.variables,
      timesheetId: serverIdOf(timesheet, operation.variables.timesheetId),
    }),
    onSuccess: (data, change) => trackSent('Edit', data, inputOf(change.operation)),
    makeErrorProperties: errorProperties('offline.mutationTitle.updateDailyLogTimesheet', (id) =>
      openTimesheet(cacheId('Timesheet', id)),
    ),
    /** The server may have moved on since the editor was opened. */
    async undo({ cacheId: timesheet, fragmentSnapshot }) {
      if (fragmentSnapshot) restoreTimesheet(fragmentSnapshot.fragment as TimesheetFragment)
      const date = readTimesheet(cacheKey(timesheet))?.date
      if (date && !OfflineStore.isOffline) await refetchDay(date)
    },
  },
]
