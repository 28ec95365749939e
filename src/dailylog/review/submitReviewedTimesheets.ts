import { isTaken } from '#/data/dashboard/cache/ownChanges'
import { cacheId } from '#/data/dashboard/cacheId'
import { submitDailyLogTimesheets, type TimesheetFragment } from '#/data/dashboard/documents'
import { runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import { findGraphOperationService } from '#/offline/queue/lookups'
import { recomputeDailyWorkerHours } from '#/timesheets/record/days'
import { patchTimesheet, readTimesheet } from '#/timesheets/record/timesheet'
import { type SignatureDetails, submitDetails } from '#/timesheets/sending/inputs'
import { updateDailyLogTimesheet } from '#/timesheets/sending/saving'
import { getDevicePosition } from '../devicePosition'

function isUnsent({ id }: TimesheetFragment): boolean {
  const change = findGraphOperationService(cacheId('Timesheet', id))
  return !!change && !isTaken(change.getSnapshot().context)
}

/** Submits them with one signature. What waits on the device goes first: nobody signs hours that the server lacks. */
export async function submitReviewedTimesheets(
  timesheets: readonly TimesheetFragment[],
  signatures: SignatureDetails,
): Promise<SaveResult> {
  for (const timesheet of timesheets.filter(isUnsent)) {
    const { success, error } = await updateDailyLogTimesheet(timesheet.id)
    if (!success || isUnsent(timesheet)) return { success: false, error }
  }
  // A new one has its number only now.
  const numbers = timesheets.map(({ id }) => readTimesheet(id)!.timesheetId!)
  const { data, success, error } = await runMutation(submitDailyLogTimesheets, {
    variables: {
      timesheetIds: numbers.map(String),
      input: submitDetails({ coordinates: await getDevicePosition() }, signatures)!,
    },
  })
  for (const answer of data?.submitTimesheets?.timesheets ?? []) {
    const { id, date } = timesheets[numbers.indexOf(answer.timesheetId!)] ?? answer
    const { completedAt, signature, signatureName, clientSignature, clientSignatureName } = answer
    // One that was made on this device goes by another id here.
    patchTimesheet(id, { completedAt, signature, signatureName, clientSignature, clientSignatureName })
    recomputeDailyWorkerHours(date)
  }
  return { success, error }
}
