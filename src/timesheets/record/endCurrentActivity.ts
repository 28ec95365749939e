/*
 * Patches the end of one cached record, the entry that getCurrentActivity picks; with no such
 * entry it throws, and one that has already ended is logged and stays as it was.
 */
import { cacheId } from '#/data/dashboard/cacheId'
import { patchRecord } from '#/data/dashboard/patchRecord'
import { momentAfterStart } from './zones'
import { getCurrentActivity, isOpen } from './entries'
import { readTimesheetOrThrow } from './timesheet'

/** Ends what the worker is doing. */
export function endCurrentActivity(timesheetId: string, endAt: string): void {
  // A list that is null counts as empty, and so leads to the throw.
  const current = getCurrentActivity(readTimesheetOrThrow(timesheetId).activities ?? [])
  if (!current) throw new Error('No current Activity found')
  if (isOpen(current))
    patchRecord(cacheId(current.__typename, current.id), { endAt: momentAfterStart(current, endAt) })
  else console.error('Activity is already ended')
}
