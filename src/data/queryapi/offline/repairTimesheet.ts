import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { queuedChanges } from '#/offline/queue/lookups'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { markAsFixed } from '#/offline/queue/queueOfflineAction'
import { inThisSession } from '#/state/session'
import type { TimesheetChange, TimesheetPayload } from '../writes/payloads'
import { createTimesheets, putTimesheets, updateTimesheets } from '../writes/timesheets'
import { forgetRecord, restoreRecord } from './lists/givenUpRecords'
import { additionsIn, type OfflineTimesheet } from './timesheetFields'

export interface Repair {
  /** The change in the queue that was not taken, and the timesheet as it left it. */
  failed: QueuedOperation
  record: OfflineTimesheet
}

/** Sends a timesheet that was made on the device and not taken, as the worker has corrected it. */
export async function repairNewTimesheet(
  timesheet: TimesheetPayload,
  { failed }: Pick<Repair, 'failed'>,
): Promise<{ success?: boolean }> {
  const here = inThisSession()
  // Its later edits are in the record as the change would send it, and in what the worker has just corrected.
  for (const change of queuedChanges().operationServices) {
    const { queueId, entityId, action } = change.getSnapshot().context
    if (action === 'timesheetUpdate' && entityId === failed.entityId) markAsFixed(queueId)
  }
  const answer = await here(createTimesheets([timesheet], failed.entityId))
  if (answer.success !== true) return answer
  markAsFixed(failed.queueId)
  await here(forgetRecord(failed))
  return answer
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
