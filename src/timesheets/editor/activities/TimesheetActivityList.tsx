/*
 * Lists timed work and breaks by day and opens one sheet to add or change an entry. `activities`
 * is first narrowed to `shown`, from which come the day captions, the cards, the neighbours given
 * to the editor and the default start. Adding or tapping sets `edited` and opens the sheet; the
 * editor then calls the caller's actions, and the result returns through `activities`.
 */
import { useReactiveVar } from '@apollo/client/react'
import { DateTime, type Zone } from 'luxon'
import { Fragment, useState } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { formatShortDate, formatTimeRange, isoDatePart } from '#/util/dateFormatters'
import { isOffDay, type PartialTimeRange } from '#/util/timeRanges'
import { Sheet } from '#/components/kit/Sheet'
import { t } from '#/foundation/texts/translator'
import { getDefaultActivityStartAt } from '../../creation/defaultTimes'
import { autoAddedBreakIds, needsDetailedBreak } from '../../record/breaks'
import { isBreak, isLabour, isTimed, type TimesheetEntry } from '../../record/entries'
import { overlappingTimesheetMessage } from '../../record/overlaps'
import { EntryCard } from '../EntryCard'
import { useOpenSheet } from '../openSheets'
import { ActivityEditorModal, type ActivityActions } from './ActivityEditorModal'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { SectionButton, SectionButtons } from '../SectionButtons'

export interface ActivityListContext {
  /** "YYYY-MM-DD" */
  timesheetDate: string
  /** What was planned. */
  shift?: PartialTimeRange | null
  activities: readonly TimesheetEntry[]
  /** By entry: the work of another timesheet at the same time. */
  overlappingActivities?: Record<string, TimesheetEntry | null>
  /** What the worker will most likely choose is known by the project and by the order's activities. */
  projectId?: string | null
  orderActivityIds?: readonly string[]
  allocationId?: number | null
  readOnly?: boolean
}

/** Work and breaks, to be changed by the caller's own actions. */
export function TimesheetActivityList({
  timesheetDate,
  shift,
  zone,
  activities,
  overlappingActivities = {},
  projectId,
  orderActivityIds,
  allocationId,
  readOnly = false,
  ...actions
}: ActivityListContext & ActivityActions & { zone: Zone | string }) {
  // Kept apart from `isOpen` so that closing lowers just the flag and the sheet keeps its content.
  // Without an `entry` the editor creates one, and `isBreak` tells which kind.
  const [edited, setEdited] = useState<{ isBreak: boolean; entry?: TimesheetEntry }>()
  const [isOpen, setOpen] = useState(false)
  useOpenSheet(isOpen)
  // Subscribes to the reactive variable: the captions go when `TimesheetActivitiesSection` empties
  // it after an update.
  const autoAddedIds = useReactiveVar(autoAddedBreakIds)
  const hasTimedBreaks = needsDetailedBreak(activities)
  // Breaks are left out unless `needsDetailedBreak` holds, and entries that are not timed are left
  // out either way. `isTimed` comes last because it also narrows the type, so that the code below
  // can use both times without checks.
  const shown = (hasTimedBreaks ? activities : activities.filter(isLabour)).filter(isTimed)
  // Each day once, in the order of first appearance: starts on the 4th, 4th and 5th give two days.
  // Nothing is sorted here, so the order of `activities` decides. The cards are grouped by the
  // same `isoDatePart`, which puts each under exactly one day.
  const days = [...new Set(shown.map(({ startAt }) => isoDatePart(startAt)))]
  // The timesheet's own day needs no caption while it comes first. For a timesheet of the 4th, the
  // 4th in first place gives `false`, the 5th reads as the next day, and the 6th gets its short
  // date. If the 3rd comes first, the 4th gets its date too, or its cards would seem to belong to
  // the 3rd.
  const nameOfDay = (day: string, place: number) => {
    if (day === DateTime.fromISO(timesheetDate).plus({ days: 1 }).toISODate()) return t('timesheet.nextDay')
    return (day !== timesheetDate || place > 0) && formatShortDate(day)
  }

  // Keeps the edited entry from being its own neighbour. For a new one the id is undefined, so all
  // shown entries remain.
  const besides = (entry?: TimesheetEntry) => shown.filter(({ id }) => id !== entry?.id)

  const open = (next: typeof edited) => {
    setEdited(next)
    setOpen(true)
  }
  const add = (isNewBreak: boolean) => {
    const event = isNewBreak ? 'Add Break' : 'Add Activity'
    LegacyAnalytics.track('DailyLog', 'Timesheet', event, { allocationId })
    open({ isBreak: isNewBreak })
  }

  // Overnight is judged against the timesheet's date, so an entry can be marked although it starts
  // and ends on the same later day.
  const card = (entry: (typeof shown)[number]) => {
    const { id, startAt, endAt } = entry
    // May be missing or null, which means no overlap. The other entry must also be timed before
    // its message is built.
    const other = overlappingActivities[id]
    return (
      <EntryCard
        key={id}
        name={isBreak(entry) ? t('Break') : (entry.activity?.name ?? t('timesheet.selectActivity'))}
        times={formatTimeRange(startAt, endAt)}
        caption={autoAddedIds.includes(id) ? t('timesheet.autoAddBreakMessage') : undefined}
        isOvernight={isOffDay(timesheetDate, startAt, endAt)}
        error={other && isTimed(other) ? overlappingTimesheetMessage(other) : undefined}
        onClick={readOnly ? undefined : () => open({ isBreak: isBreak(entry), entry })}
      />
    )
  }

  return (
    <>
      {activities.length > 0 && <SectionHeader text={t('timesheet.activities.breaks')} />}
      {days.map((day, place) => {
        const name = nameOfDay(day, place)
        return (
          <Fragment key={day}>
            {name && <div className="caption list-caption">{name}</div>}
            {shown.filter(({ startAt }) => isoDatePart(startAt) === day).map(card)}
          </Fragment>
        )
      })}
      {!readOnly && (
        <SectionButtons>
          <SectionButton text={t('timesheet.addActivity')} onClick={() => add(false)} />
          {hasTimedBreaks && <SectionButton text={t('timesheet.addBreak')} onClick={() => add(true)} />}
        </SectionButtons>
      )}
      <Sheet isOpen={isOpen} onClose={() => setOpen(false)}>
        {edited && (
          <ActivityEditorModal
            {...actions}
            surroundings={{ date: timesheetDate, zone, near: [shift ?? {}, ...besides(edited.entry)] }}
            isBreak={edited.isBreak}
            activityToEdit={edited.entry}
            defaultStartAt={getDefaultActivityStartAt(edited.isBreak, timesheetDate, shown)}
            projectId={projectId}
            orderActivityIds={orderActivityIds}
            closeModal={() => setOpen(false)}
          />
        )}
      </Sheet>
    </>
  )
}
