import { tellWhyNot } from '#/data/writing/tellWhyNot'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { operationsOf } from '#/offline/queue/lookups'
import { operationKinds, recordName, type RecordName, recordNameOf } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { markAsFixed } from '#/offline/queue/queueOfflineAction'
import { contextOf } from '#/offline/queue/running'
import { isMe } from '#/state/isMe'
import { inThisSession } from '#/state/session'
import { hasUnansweredCheckOut, sendCheckOut } from '../writes/allocations'
import type { TimesheetChange, TimesheetPayload } from '../writes/payloads'
import { arrivedFrom, createTimesheets, putTimesheets, updateTimesheets } from '../writes/timesheets'
import { forgetRecord, restoreRecord } from './lists/givenUpRecords'
import { findPlace } from './placeOfHours'
import { additionsIn, atCheckOut, type OfflineTimesheet } from './timesheetFields'

export interface Repair {
  /** The change in the queue that was not taken, and the timesheet as it left it. */
  failed: QueuedOperation
  record: OfflineTimesheet
}

/**
 * Sends a timesheet that was made on the device and not taken, as the worker has corrected it: by itself, or by the check-in
 * or check-out of its shift. `taken`: somebody else has written the one of this shift, and nothing was sent. `isMeant` is asked
 * before another one is made.
 */
export async function repairNewTimesheet(
  timesheet: TimesheetPayload,
  repair: Repair,
  isMeant: () => Promise<boolean> = async () => true,
): Promise<{ success?: boolean; taken?: number }> {
  const { record } = repair
  const here = inThisSession()
  const reading = await here(findPlace(timesheet))
  if (!reading.success) return tellWhyNot(reading)
  const place = reading.data
  // An earlier try of this may have got through.
  const hasLeft = !!place && (await here(hasUnansweredCheckOut(place.id)))
  const taken = hasLeft ? undefined : place?.timesheet?.id
  if (taken && !(await here(arrivedFrom(String(record.id)))).includes(taken)) return { success: false, taken }
  if (!(await here(isMeant()))) return { success: false }
  // Its later edits are in the record as the change would send it, and in what the worker has just corrected.
  for (const { queueId, action } of waitingFor(recordName('timesheet', record.id)))
    if (action === 'timesheetUpdate') markAsFixed(queueId)
  const isRunning = isMe(timesheet.user) && !!place?.check_in_time && (hasLeft || !place.check_out_time)
  const answer = await here(
    isRunning
      ? endShift(place.id, timesheet, record)
      : createTimesheets([{ ...timesheet, allocation: place && { id: place.id } }], String(record.id)),
  )
  if (answer.success !== true) return answer
  await here(settleRepair(repair))
  return answer
}

/**
 * The timesheets at the server into which a repaired one goes: what an earlier try has left, and that of its shift, which
 * somebody else has written. It doesn't overlap them.
 */
export async function findTaken({ id, user, ...shift }: OfflineTimesheet): Promise<number[]> {
  if (isServerId(id)) return [id]
  const place = await findPlace({ ...shift, user: user! })
  if (!place.success) throw new Error(place.error)
  return [...(await arrivedFrom(String(id))), ...(place.data?.timesheet ? [place.data.timesheet.id] : [])]
}

/** The server has what the worker has written: nothing more of it waits here. */
export async function settleRepair({ failed }: Repair): Promise<void> {
  for (const { queueId } of waitingFor(recordNameOf(failed))) markAsFixed(queueId)
  const isOfShift = operationKinds[failed.action].family === 'allocation'
  await (isOfShift ? restoreRecord(failed) : forgetRecord(failed))
}

const waitingFor = (record: RecordName) => operationsOf(record).map(contextOf)

/** The server has the check-in, and its clock runs: the hours of the check-out are corrected once it has ended. */
async function endShift(id: number, timesheet: TimesheetPayload, record: OfflineTimesheet) {
  const here = inThisSession()
  const { user, activities, break_time, utcOffset } = timesheet
  const check_out_time = record.end_time!
  const answer = await here(sendCheckOut({ ...atCheckOut(timesheet), id, check_out_time, user }))
  if (!answer.success) return answer
  const hours = { id: answer.body.timesheet!.id, user, activities, break_time, utcOffset }
  return here(putTimesheets({ timesheets: [hours] }))
}

/**
 * Sends a timesheet of the server's as its worker wants it, after a change to it was refused. With a connection
 * `corrections` are all that the server lacks; without one they join what was refused.
 */
export async function repairTimesheetChange(
  corrections: TimesheetChange,
  { failed, record }: Repair,
): Promise<{ success: boolean }> {
  const here = inThisSession()
  if (OfflineStore.isOffline) {
    // It would join the change that is about to go.
    markAsFixed(failed.queueId)
    return here(updateTimesheets(corrections))
  }
  const timesheets = [{ ...additionsIn(record.changes ?? {}), ...corrections }]
  const answer = await here(putTimesheets({ timesheets }))
  if (!answer.success) return answer
  markAsFixed(failed.queueId)
  await here(restoreRecord(failed))
  return answer
}

/** Whether the timesheet was made on the device. */
export const isNewTimesheet = ({ id }: Pick<OfflineTimesheet, 'id'>): boolean => !isServerId(id)
