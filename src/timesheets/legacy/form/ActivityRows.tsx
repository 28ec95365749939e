/*
 * Draws a day's activities as editable rows, with a button that adds another. The rows live in the
 * form's values: each edit goes up through change as a new list, which also marks the activities
 * as the worker's own, and comes back down as props. Beside this, placeRows works out where each
 * row falls in time, so that a row starting on a later day can show its date, and the overlap
 * states from the caller are matched to rows by index.
 */
import { DateTime } from 'luxon'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { TimeInput } from '#/components/classic/inputs/TimeInput'
import { Typography } from '#/components/classic/Typography'
import { formatDayAndMonth } from '#/util/dateFormatters'
import { dayOfMinutes, placeRows } from '#/util/typedTimes'
import { fetchLegacyActivities } from '#/data/queryapi/reads/things'
import { t } from '#/foundation/texts/translator'
import { ChoiceInput } from './ChoiceInput'
import type { FormPart } from './formProps'
import type { OverlapState } from './overlaps'
import { lastRowLacksActivity } from './timesheetProblems'
import { defaultActivityRow, type ActivityRow } from './timesheetValues'

interface ActivityRowsProps extends FormPart {
  /** By row. */
  states: readonly OverlapState[]
}

/**
 * The minutes count from the start of the timesheet's date, and may run past its end.
 */
const formatDay = (date: string, minutes: number) =>
  formatDayAndMonth(DateTime.fromISO(date).plus({ days: dayOfMinutes(minutes) }))

/**
 * Gives a clock time only, so '23:30' becomes '00:30' with no sign that the day has changed.
 */
const anHourAfter = (time: string) => DateTime.fromISO(time).plus({ hours: 1 }).toFormat('HH:mm')

/** The next activity, from where the last one ends. */
async function followingRow(rows: readonly ActivityRow[], projectId?: number): Promise<ActivityRow> {
  const choices = await fetchLegacyActivities({ projectId })
  // Suggests by position: with one row present it takes the second choice, falls back to the first
  // when the list is too short, and to null when it is empty.
  const activity = choices[rows.length] ?? choices[0] ?? null
  const start_time = rows.at(-1)?.end_time
  // If the last row has no end, there is nothing to spread and the default row's times remain.
  const times = start_time && { start_time, end_time: anHourAfter(start_time) }
  return { ...defaultActivityRow, ...times, activity }
}

/** What was done on the day, and when. */
export function ActivityRows({ values, change, states, track }: ActivityRowsProps) {
  const { activities: rows, project, date, planned, former } = values
  const spans = placeRows(rows, planned, former)
  const report = (label: string, activities: readonly ActivityRow[]) => {
    track(label)
    change({ activities, hasOwnActivities: true })
  }
  const add = async () => {
    const row = await followingRow(rows, project?.id)
    // The choices were fetched in between, so the row is added to the list as it is now; using the
    // earlier 'rows' would undo edits made during the wait.
    change((now) => ({ activities: [...now.activities, row], hasOwnActivities: true }))
    track('Add Activity')
  }
  return (
    <>
      {rows.map((row, at) => (
        <Row
          // A row has nothing else that tells it from its neighbours.
          key={at}
          row={row}
          state={states[at]}
          day={dayOfMinutes(spans[at]!.start) ? formatDay(date, spans[at]!.start) : undefined}
          projectId={project?.id}
          onChange={(changed) => report('Edit Activity', rows.with(at, changed))}
          onDelete={rows.length > 1 ? () => report('Delete Activity', rows.toSpliced(at, 1)) : undefined}
        />
      ))}
      <GlobalButton
        buttonText={`+ ${t('timesheet.addActivity')}`}
        variant="ghost"
        fullWidth
        isDisabled={lastRowLacksActivity(rows)}
        onClick={() => void add()}
      />
    </>
  )
}

interface RowProps {
  row: ActivityRow
  /** On which it begins, when not on the timesheet's own. */
  day?: string
  state?: OverlapState
  projectId?: number
  onChange: (row: ActivityRow) => void
  /**
   * Missing for a sole row, so that one is left. Clearing the activity deletes the row where this
   * is given, and otherwise just empties the choice.
   */
  onDelete?: () => void
}

function Row({ row, day, state, projectId, onChange, onDelete }: RowProps) {
  // An emptied input is stored as midnight, '00:00', so an edit does not leave a blank time
  // behind.
  const time = (name: 'start_time' | 'end_time', label: string) => (
    <TimeInput
      label={label}
      value={row[name]}
      onChange={(value) => onChange({ ...row, [name]: value || '00:00' })}
    />
  )
  return (
    <div className="timesheet-form-activity">
      <ChoiceInput
        label="common.activity.single"
        value={row.activity?.id ? row.activity : null}
        find={(name) => fetchLegacyActivities({ name, projectId })}
        onChange={(activity) => (!activity && onDelete ? onDelete() : onChange({ ...row, activity }))}
      />
      <div className="timesheet-form-times">
        {time('start_time', 'StartTime')}
        {time('end_time', 'EndTime')}
      </div>
      {day && <Typography color="hint">{day}</Typography>}
      {state === 'OVERLAPPING_TIME' && (
        <InlineNotice severity="alert" message={t('timesheet.overlappingActivity')} />
      )}
      {state === 'VALIDATING' && (
        <InlineNotice severity="info" message={t('timesheet.validatingForOverlappingActivity')} />
      )}
    </div>
  )
}
