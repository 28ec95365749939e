import { decideAsShown } from '#/data/writing/asShown'
import { repeatable } from '#/data/clients/ApiClient'
import { isTaken } from '#/data/dashboard/cache/ownChanges'
import { cacheId } from '#/data/dashboard/cacheId'
import { getDailyLog, submitDailyLogTimesheets, type TimesheetFragment } from '#/data/dashboard/documents'
import { runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import { findGraphOperationService } from '#/offline/queue/lookups'
import { contextOf } from '#/offline/queue/running'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { recomputeDailyWorkerHours } from '#/timesheets/record/days'
import { evictInProgressTimesheet, patchTimesheet, readTimesheet } from '#/timesheets/record/timesheet'
import { type SignatureDetails, submitDetails } from '#/timesheets/sending/inputs'
import { readTimesheetAnew, updateDailyLogTimesheet } from '#/timesheets/sending/saving'
import { getDevicePosition } from '../devicePosition'
import { reviewedFields } from './reviewedFields'

function isUnsent({ id }: TimesheetFragment): boolean {
  const change = findGraphOperationService(cacheId('Timesheet', id))
  return !!change && !isTaken(contextOf(change))
}

type Submitted = Pick<
  TimesheetFragment,
  | 'id'
  | 'date'
  | 'timesheetId'
  | 'completedAt'
  | 'signature'
  | 'signatureName'
  | 'clientSignature'
  | 'clientSignatureName'
>

/** What a lost answer would have told: none unless the server has submitted them all. */
async function findSubmitted(
  timesheets: readonly TimesheetFragment[],
  numbers: readonly number[],
): Promise<readonly Submitted[] | undefined> {
  const dates = timesheets.map(({ date }) => date).sort()
  const { data } = await AppStore.graphClient!.query({
    query: getDailyLog,
    variables: { startAt: dates[0]!, endAt: dates.at(-1)! },
    fetchPolicy: 'no-cache',
  })
  const found = (data?.dailyLogs ?? [])
    .flatMap(({ feed }) => feed ?? [])
    .filter((item) => item.__typename === 'Timesheet')
    .filter(({ timesheetId, completedAt }) => completedAt && numbers.includes(timesheetId!))
  return found.length === numbers.length ? found : undefined
}

async function readAgain({ id }: TimesheetFragment): Promise<void> {
  if (!(await readTimesheetAnew(id))) evictInProgressTimesheet(id)
}

/**
 * The answer to an earlier try was lost, or another device of the worker's was quicker: it is submitted, as they want it. Without
 * the client's signature, if there is one now, it is not.
 */
const isSubmittedBy = ({ clientSignature, clientSignatureName }: SignatureDetails, id: string): boolean => {
  const there = readTimesheet(id)
  const hasClient = !clientSignature || there?.clientSignatureName === clientSignatureName
  return there?.statusV2 === 'SUBMITTED' && there.signatureName === AppStore.user?.fullName && hasClient
}

/**
 * Submits timesheets, as they were listed, with one signature. What waits on the device goes first: nobody signs hours that
 * the server lacks.
 */
export async function submitReviewedTimesheets(
  timesheets: readonly TimesheetFragment[],
  signatures: SignatureDetails,
): Promise<SaveResult> {
  const here = inThisSession()
  const isSubmitted = (id: string) => isSubmittedBy(signatures, id)
  for (const timesheet of timesheets.filter(isUnsent)) {
    const { success, error } = await here(updateDailyLogTimesheet(timesheet.id))
    if (!success || isUnsent(timesheet)) return { success: false, error }
  }
  return decideAsShown({
    name: 'reviewedTimesheets',
    shown: timesheets.map(reviewedFields),
    read: () => Promise.all(timesheets.map(readAgain)),
    show: () =>
      timesheets.map(({ id }) => {
        const newest = readTimesheet(id)
        return newest && { ...reviewedFields(newest), ...(isSubmitted(id) && { isWaiting: true }) }
      }),
    async send() {
      const waiting = timesheets.filter(({ id }) => !isSubmitted(id))
      return waiting.length > 0 ? submit(waiting, signatures) : { success: true }
    },
  })
}

async function submit(
  timesheets: readonly TimesheetFragment[],
  signatures: SignatureDetails,
): Promise<SaveResult> {
  const here = inThisSession()
  // A new one has its number only now.
  const numbers = timesheets.map(({ id }) => readTimesheet(id)!.timesheetId!)
  const input = submitDetails({ coordinates: await here(getDevicePosition()) }, signatures)!
  const variables = { timesheetIds: numbers.map(String), input }
  const { data, success, error } = await here(
    runMutation(submitDailyLogTimesheets, { variables, sending: repeatable }),
  )
  let submitted: readonly Submitted[] | null | undefined = data?.submitTimesheets?.timesheets
  if (!success) {
    try {
      submitted = await here(findSubmitted(timesheets, numbers))
    } catch (reason) {
      here()
      console.error('[gt]: Unable to ask whether timesheets were submitted:', reason)
      return { success: false }
    }
    if (!submitted) return { success, error }
  }
  for (const answer of submitted ?? []) {
    const { id, date } = timesheets[numbers.indexOf(answer.timesheetId!)] ?? answer
    const { completedAt, signature, signatureName, clientSignature, clientSignatureName } = answer
    // One that was made on this device goes by another id here.
    patchTimesheet(id, { completedAt, signature, signatureName, clientSignature, clientSignatureName })
    recomputeDailyWorkerHours(date)
  }
  return { success: true }
}
