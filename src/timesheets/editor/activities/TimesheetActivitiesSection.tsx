import { deleteTimesheetActivity, setTimesheetActivities } from '../../record/edits'
import { useAutoAddedBreakIds } from '../../record/breaks'
import { timesheetZone } from '../../record/zones'
import { validateTimesheetEntry, type ValidateEntry } from '../validateTimesheetEntry'
import { TimesheetActivityList, type ActivityListContext } from './TimesheetActivityList'

interface TimesheetActivitiesSectionProps extends ActivityListContext {
  timesheetId: string
  /** What the caller has against an entry that is right in itself. */
  onValidateActivitySelect?: ValidateEntry
}

/** The work and the breaks of a timesheet in the cache. */
export function TimesheetActivitiesSection(props: TimesheetActivitiesSectionProps) {
  const { timesheetId, onValidateActivitySelect, ...list } = props
  const { activities } = list
  const autoAddedBreaks = useAutoAddedBreakIds()
  return (
    <TimesheetActivityList
      {...list}
      zone={timesheetZone(timesheetId)}
      onCreate={(entry) => setTimesheetActivities(timesheetId, activities, entry)}
      onUpdate={(entry) => {
        setTimesheetActivities(timesheetId, activities, entry)
        autoAddedBreaks.reset()
      }}
      onDelete={(entryId) => deleteTimesheetActivity(timesheetId, activities, entryId)}
      validate={(entry) => validateTimesheetEntry(entry, activities, onValidateActivitySelect)}
    />
  )
}
