import type { TimesheetFragment } from '#/data/dashboard/documents'
import { isBreak, type TimesheetEntry } from '../record/entries'
import { writeEntry } from '../record/edits'
import { readTimesheet, readTimesheetOrThrow } from '../record/timesheet'
import { timesheetZone } from '../record/zones'
import { fetchDefaultActivity, fetchSystemBreakActivity } from './defaultActivity'

export const lacksActivities = ({ activities }: Pick<TimesheetFragment, 'activities'>): boolean =>
  !!activities?.some(({ activity }) => !activity)

interface Work {
  projectId?: string | null
  orderId?: number | null
}

/**
 * Entries with their activities, where they were made before the device had any: the server takes none without. Nothing as long
 * as these can't be had.
 */
export async function withActivities(
  entries: readonly TimesheetEntry[] | null,
  work: Work,
): Promise<TimesheetEntry[] | undefined> {
  try {
    return await Promise.all(
      (entries ?? []).map(async (entry) => {
        if (entry.activity) return entry
        const activity = await (isBreak(entry) ? fetchSystemBreakActivity() : fetchDefaultActivity(work))
        return { ...entry, activity }
      }),
    )
  } catch (error) {
    console.error('[gt]: Unable to find the activities of a timesheet:', error)
    return undefined
  }
}

/** The same for a timesheet on the device. What its worker has chosen meanwhile stays. */
export async function fillInActivities(timesheetId: string): Promise<boolean> {
  const { activities, site, trackingAllocation } = readTimesheetOrThrow(timesheetId)
  const missing = (activities ?? []).filter(({ activity }) => !activity)
  const work = { projectId: site?.project?.id, orderId: trackingAllocation?.order?.orderId }
  const found = await withActivities(missing, work)
  for (const { id, activity } of found ?? []) {
    const entry = readTimesheet(timesheetId)?.activities?.find((one) => one.id === id)
    if (entry && !entry.activity) writeEntry({ ...entry, activity }, timesheetZone(timesheetId))
  }
  return !!found
}
