import { OfflineStore } from '#/offline/OfflineStore'
import { getWatchedPosition } from '#/state/media'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import * as dashboardApi from '#/data/dashboard/documents'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { findGraphOperationService, graphOperationsOf } from '#/offline/queue/lookups'
import { contextOf, stateOf } from '#/offline/queue/running'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { readAnew } from '#/data/dashboard/readAnew'
import { queued, runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import { t } from '#/foundation/texts/translator'
import { type TimesheetVersion, versionOf } from '../merging/mergeTimesheets'
import { toPoint } from './allocation'
import { dayOf, moveToDay } from './fetchSaved'
import { inputOf } from './queuedTimesheets'
import { recordRecentActivities } from '../creation/defaultActivity'
import { fillInActivities, lacksActivities } from '../creation/fillInActivities'
import { copyTimesheet } from '../record/copies'
import { readAllocationOfTimesheet, readTimesheet, readTimesheetOrThrow } from '../record/timesheet'
import { type SignatureDetails, toAddTimesheetInput, toNewOnlyInput, toUpdateTimesheetInput } from './inputs'
import { warningsOf } from './warnings'
import { makeLocalOnlyId } from '#/util/localIds'
import { inTime } from '#/util/wait'

/** Fails with an answer, and never with an error: the caller's dialog says what became of it. */
async function save(
  timesheetId: string,
  send: (timesheet: TimesheetFragment) => Promise<SaveResult>,
): Promise<SaveResult> {
  try {
    // What was tapped is queued in the same moment, unless something has to be found out first.
    if (lacksActivities(readTimesheetOrThrow(timesheetId)) && !(await fillInActivities(timesheetId)))
      return { success: false, error: t('timesheet.activityRequired') }
    const timesheet = readTimesheetOrThrow(timesheetId)
    recordRecentActivities(timesheet)
    const { success, error, isKept } = await send(timesheet)
    if (!success) console.error('[gt]: Unable to save the timesheet:', error)
    return { success, error, isKept }
  } catch (error) {
    console.error('[gt]: Unable to save the timesheet:', error)
    return { success: false }
  }
}

/** Makes a timesheet of the device known to the server. Without a connection it is queued, which is a success too. */
export const saveDailyLogTimesheet = (
  timesheetId: string,
  trackingAllocationId?: string,
  signatures?: SignatureDetails,
): Promise<SaveResult> =>
  save(timesheetId, (timesheet) => {
    const allocation = trackingAllocationId ? readAllocationOfTimesheet(trackingAllocationId) : null
    return runMutation(dashboardApi.saveDailyLogTimesheet, {
      variables: { input: toAddTimesheetInput(timesheet, allocation, signatures) },
      sending: queued,
      context: {
        timesheetCacheId: cacheId('Timesheet', timesheetId),
        told: warningsOf(cacheId('Timesheet', timesheetId)),
      },
    })
  })

/** What the server has of a timesheet, or will have from the queue: what differs now was changed here. */
function knownVersion(record: string): TimesheetVersion | undefined {
  const waiting = graphOperationsOf(record).findLast((change) => stateOf(change) !== 'discarding')
  if (waiting) return versionOf(inputOf(contextOf(waiting).operation))
  return dashboardCache().serverVersionOf(record) as TimesheetVersion | undefined
}

interface UpdateOptions {
  /**
   * Nobody waits for the outcome: an update that the server refuses stays in the list of failed changes, and the record
   * as the worker left it.
   */
  keepWhenRefused?: boolean
  /** Where the worker is, as soon as the phone knows. The change is safe meanwhile, and takes it along. */
  position?: Promise<dashboardApi.CoordinatesInput | null>
}

/** Sends the record as it is now. An update of a timesheet that is not on the server yet becomes part of its create. */
export async function updateDailyLogTimesheet(
  timesheetId: string,
  signatures?: SignatureDetails,
  { keepWhenRefused, position }: UpdateOptions = {},
): Promise<SaveResult> {
  readTimesheetOrThrow(timesheetId)
  return save(timesheetId, (timesheet) => {
    const input = toUpdateTimesheetInput(timesheet, signatures)
    const timesheetCacheId = cacheId('Timesheet', timesheetId)
    const { checkout } = input
    const known = knownVersion(timesheetCacheId)
    return runMutation(dashboardApi.updateDailyLogTimesheet, {
      variables: { timesheetId: timesheetCacheId, input },
      sending: queued,
      context: {
        timesheetCacheId,
        keepWhenRefused,
        // What the app sends by itself decides nothing.
        told: keepWhenRefused ? undefined : warningsOf(timesheetCacheId),
        inputToCome: position?.then(
          (point) =>
            point && {
              coordinates: point,
              ...(checkout && { checkout: { ...checkout, coordinates: point } }),
            },
        ),
        // A record that was made anew from its create has no site: the create still names it.
        whileNew: timesheet.site ? toNewOnlyInput(timesheet) : { date: timesheet.date },
        base: known && { ...known, client: timesheet.clientSignatureName },
      },
    })
  })
}

export const setTimesheetCoordinates = (timesheetId: string, position: dashboardApi.CoordinatesInput) =>
  writeCacheFields(cacheId('Timesheet', timesheetId), { coordinates: toPoint(position) })

/** A save is not held up longer than this for what is good to know. */
const PATIENCE_MS = 5000

/** Where the device is, if that can be told before the worker loses patience. */
export const positionForSave = () => inTime(getWatchedPosition(), PATIENCE_MS)

/**
 * Reads a timesheet with its day, also where the office has moved it to another one. Tells whether the server has it; fails
 * when that can't be known.
 */
export async function readTimesheetAnew(id: string, newDay?: string): Promise<boolean> {
  const { date, timesheetId } = readTimesheetOrThrow(id)
  const record = cacheId('Timesheet', id)
  const day = newDay ?? date
  const { workerDay } = await readAnew(dashboardApi.getWorkerDayByDate, { date: day })
  const newest = workerDay?.timesheets?.find((timesheet) => timesheet.timesheetId === timesheetId)
  if (!newest) {
    // The number of one that only the device knows is nobody else's.
    const otherDay = dashboardCache().serverVersionOf(record) ? await dayOf(timesheetId!) : undefined
    return !!otherDay && otherDay !== day && readTimesheetAnew(id, otherDay)
  }
  // Only now: whoever has lost patience meanwhile sends hours that stand where they were read.
  if (newDay) moveToDay(record, newDay)
  // One that was made on this device goes by another id there.
  if (newest.id !== id && !findGraphOperationService(record))
    copyTimesheet(newest.id, id, () => makeLocalOnlyId())
  return true
}

/** Asks for the day of a timesheet: somebody else may have changed it. Nobody waits long for that. */
export function refreshTimesheet(timesheetId: string): Promise<unknown> {
  if (!readTimesheet(timesheetId)?.timesheetId || OfflineStore.isOffline) return Promise.resolve()
  // What is sent is joined with what the server has by then.
  return inTime(readTimesheetAnew(timesheetId), PATIENCE_MS).catch((error: unknown) =>
    console.error('[gt]: Unable to read a timesheet again:', error),
  )
}

/** What the app-wide dialog says while a timesheet is saved or submitted. */
export const timesheetDialogTexts = (kind: 'save' | 'submit', errorText?: string) =>
  kind === 'save'
    ? {
        headerLoading: t('timesheet.save.saving.header'),
        headerSuccess: t('timesheet.save.successDialog.header'),
        headerError: t('timesheet.save.errorDialog.header'),
        messageLoading: t('timesheet.save.saving.message'),
        messageSuccess: t('timesheet.save.successDialog.message'),
        messageError: errorText || t('timesheet.save.errorDialog.message'),
      }
    : {
        headerLoading: t('timesheet.submitting.header'),
        headerSuccess: t('timesheet.review.submittedSuccessDialog.header'),
        headerError: t('timesheet.submit.errorDialog.header'),
        messageLoading: t('timesheet.submitting.loadingDialogue'),
        messageSuccess: t('timesheet.review.submittedSuccessDialog.message'),
        messageError: errorText || t('timesheet.submit.errorDialog.message'),
      }
