import type { TimesheetFragment } from '#/data/dashboard/documents'
import { isBreak } from '../record/entries'
import { writeEntry } from '../record/edits'
import { readTimesheetOrThrow } from '../record/timesheet'
import { timesheetZone } from '../record/zones'
import { fetchDefaultActivity, fetchSystemBreakActivity } from './defaultActivity'

export const lacksActivities = ({ activities }: Pick<TimesheetFragment, 'activities'>): boolean =>
  !!activities?.some(({ activity }) => !activity)

/**
 * Gives the entries their activities that were made before the device had any: the server takes none without. False as
 * long as they can't be had.
 */
export async function fillInActivities(timesheetId: string): Promise<boolean> {
  const { activities, site, trackingAllocation } = readTimesheetOrThrow(timesheetId)
  const context = { projectId: site?.project?.id, orderId: trackingAllocation?.order?.orderId }
  try {
    for (const entry of activities ?? []) {
      if (entry.activity) continue
      const activity = await (isBreak(entry) ? fetchSystemBreakActivity() : fetchDefaultActivity(context))
      writeEntry({ ...entry, activity }, timesheetZone(timesheetId))
    }
    return true
  } catch (error) {
    console.error('[gt]: Unable to find the activities of a timesheet:', error)
    return false
  }
}
