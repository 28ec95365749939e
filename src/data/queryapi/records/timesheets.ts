/*
 * Selects whole timesheets and, separately, the activities that overlap a range. Activities use
 * activityFragment, so each brings the rule that says how its minutes count. Both row types follow
 * their selections through RowOf.
 */
import { flag, fragment, json, number, orNull, text, type RowOf } from '../fragment'
import { activityFragment } from './things'
import { maybeText, named, person } from './parts'

/**
 * A timesheet may have one docket, which can be null, and a list of digital dockets, which rowsOf
 * makes empty when null comes. Times inside timesheet_activities may be null, so check both ends
 * before working out a length.
 */
export const timesheetFragment = fragment('timesheetFragment', 'Timesheet', {
  id: number,
  user: orNull(person),
  order: orNull({ id: number, job_number: maybeText }),
  task: orNull(named),
  client: orNull(named),
  project: orNull(named),
  assets: [named],
  location: maybeText,
  total_time: maybeText,
  submitted_date: maybeText,
  comments: maybeText,
  break_time: maybeText,
  start_time: maybeText,
  end_time: maybeText,
  signature: maybeText,
  signature_name: maybeText,
  is_approved: flag,
  timesheet_activities: [
    { id: number, activity: activityFragment, start_time: maybeText, end_time: maybeText },
  ],
  allowances: [named],
  docket: orNull({ id: number, number: maybeText, image: maybeText, comments: maybeText }),
  digital_dockets: [
    {
      id: number,
      result_data: json<object[]>(),
      client: orNull(named),
      project: orNull(named),
      docket_template: { title: text, require_client: flag, require_project: flag, require_supervisor: flag },
      supervisor: orNull({ 'name: full_name': text, full_name: text }),
      created_by: orNull(person),
      created_time: maybeText,
      modified_by: orNull(person),
    },
  ],
})

/** A timesheet as the query API has it; the dashboard API's is another record. */
export interface LegacyTimesheet extends RowOf<typeof timesheetFragment> {}

/**
 * Each row is one activity, so a timesheet with two overlapping ones may appear twice. Here id is
 * the row's own and activityId names the activity; timesheet and user come only as ids, enough to
 * leave out the timesheet being edited.
 */
export const overlappingActivityFragment = fragment('overlappingActivityFragment', 'OverlappingActivities', {
  id: number,
  'activityId: activity_id': number,
  'startDatetime: start_datetime': text,
  'endDatetime: end_datetime': text,
  timesheet: { id: number },
  user: { id: number },
})

/** Work in a worker's timesheet that shares time with a range that was asked for. */
export interface OverlappingActivity extends RowOf<typeof overlappingActivityFragment> {}
