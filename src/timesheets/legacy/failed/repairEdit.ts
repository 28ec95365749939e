import { repairTimesheetChange, type Repair } from '#/data/queryapi/offline/repairTimesheet'
import { OfflineStore } from '#/offline/OfflineStore'
import { isMe } from '#/state/isMe'
import { correctTimesheet } from '../changes/correctTimesheet'
import { getTimesheetUpdate } from '../changes/timesheetUpdate'
import { valuesOf, type SubmittedTimesheet } from '../form/timesheetValues'

/** The worker has seen why it was refused, and decides on what others have changed as well. */
export async function repairEdit(own: SubmittedTimesheet, repair: Repair): Promise<{ success: boolean }> {
  const { id, user, before } = repair.record
  if (OfflineStore.isOffline) return repairTimesheetChange(getTimesheetUpdate(own, repair.record), repair)
  const correction = { id, isSupervisor: !isMe(user), own, first: before && valuesOf(before) }
  return correctTimesheet(correction, (update) => repairTimesheetChange(update, repair))
}
