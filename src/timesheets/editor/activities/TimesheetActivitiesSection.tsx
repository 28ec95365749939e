/*
 * Ties the activity list to a timesheet in the cache. Date, zone, shift and allocation are drawn
 * from the record, and the list's create, update and delete become edits under the timesheet's id.
 * Those edits and the validation also get the `activities` of this render, so they work from the
 * same list that is shown.
 */
import type { TimesheetFragment } from '#/data/dashboard/documents'
import type { PartialTimeRange } from '#/util/timeRanges'
import { deleteTimesheetActivity, setTimesheetActivities } from '../../record/edits'
import { autoAddedBreakIds } from '../../record/breaks'
import { timesheetZone } from '../../record/zones'
import type { TimesheetChecks } from '../useTimesheetChecks'
import { validateTimesheetEntry } from '../validateTimesheetEntry'
import { TimesheetActivityList, type ActivityListContext } from './TimesheetActivityList'

interface TimesheetActivitiesSectionProps extends Pick<
  ActivityListContext,
  'projectId' | 'orderActivityIds' | 'readOnly'
> {
  timesheet: Pick<TimesheetFragment, 'id' | 'date' | 'activities'> & {
    trackingAllocation: { trackingAllocationId: number; shift: PartialTimeRange | null } | null
  }
  /** What stands against an entry that is right in itself. */
  checks?: TimesheetChecks
}

/** The work and the breaks of a timesheet in the cache. */
export function TimesheetActivitiesSection({ timesheet, checks, ...list }: TimesheetActivitiesSectionProps) {
  const { id, date, trackingAllocation: allocation } = timesheet
  // A missing list counts as empty, so the first entry is created by the same path as later ones.
  const activities = timesheet.activities ?? []
  return (
    <TimesheetActivityList
      {...list}
      timesheetDate={date}
      zone={timesheetZone(id)}
      shift={allocation?.shift}
      allocationId={allocation?.trackingAllocationId}
      activities={activities}
      overlappingActivities={checks?.overlappingActivities}
      onCreate={(entry) => setTimesheetActivities(id, activities, entry)}
      onUpdate={(entry) => {
        // Creating and updating share this writer. An update then clears the ids of the
        // automatically added breaks, all of them, so the caption goes from each such card and not
        // just from the changed one.
        setTimesheetActivities(id, activities, entry)
        autoAddedBreakIds([])
      }}
      onDelete={(entryId) => deleteTimesheetActivity(id, activities, entryId)}
      validate={(entry) => validateTimesheetEntry(entry, activities, checks?.onValidateActivitySelect)}
    />
  )
}
