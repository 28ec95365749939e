/*
 * Edits one entry, work or break, on a local copy and hands it to the caller when it is applied.
 * New work begins with the activity picker and goes on to the form; a break or an existing entry
 * opens the form directly. What is changed in a form comes back through `change` into the one
 * `entry` state, which is validated again and passed down. Applying has a fixed order: the
 * caller's action, a toast, analytics against the former entry, then closing.
 */
import { useMemo, useState } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { fixOvernightEnd } from '#/util/timeRanges'
import type { Surroundings } from '#/util/typedTimes'
import { ActivityPicker } from '#/components/kit/ActivityPicker'
import { getRecommendedActivityIds } from '#/components/kit/recommendedActivities'
import type { ActivityEntityFragment } from '#/data/dashboard/documents'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { makeLabour } from '../../record/entries'
import { getDefaultActivityEndAt } from '../../creation/defaultTimes'
import { makeBreak } from '../../record/breaks'
import type { TimesheetEntry } from '../../record/entries'
import type { ValidateEntry } from '../validateTimesheetEntry'
import { BreakEntryForm } from './BreakEntryForm'
import { LabourEntryForm } from './LabourEntryForm'

/**
 * `onCreate` and `onUpdate` get a whole entry, not just the changed fields, so the receiver can
 * put it in place of the old one. `onDelete` gets the id alone.
 */
export interface ActivityActions {
  onCreate: (entry: TimesheetEntry) => void
  onUpdate: (entry: TimesheetEntry) => void
  onDelete: (entryId: string) => void
  /** What is wrong with an entry that is being edited; an empty text for nothing. */
  validate: ValidateEntry
}

interface ActivityEditorModalProps extends ActivityActions {
  surroundings: Surroundings
  isBreak: boolean
  /** None for a new one. */
  activityToEdit?: TimesheetEntry
  /**
   * Read once, when the modal mounts for a new entry; a later value does not move an entry already
   * begun.
   */
  defaultStartAt: string
  projectId?: string | null
  orderActivityIds?: readonly string[]
  closeModal: () => void
}

/**
 * Work starts without an activity, since the picker comes first. A break is made from its two
 * times, with `minutes` left null.
 */
function newEntry(startAt: string, isBreak: boolean): TimesheetEntry {
  const range = fixOvernightEnd({ startAt, endAt: getDefaultActivityEndAt(startAt, isBreak) })
  return isBreak ? makeBreak({ ...range, minutes: null }) : makeLabour(range.startAt, range.endAt, null)
}

/** One entry, as a copy until it is applied. Each opening begins anew. */
export function ActivityEditorModal(props: ActivityEditorModalProps) {
  const { isBreak, activityToEdit, surroundings, validate, closeModal } = props
  const toast = useToast()
  // The initializer runs once per mount, so edits survive a render with other props, and closing
  // without applying leaves the caller's entry as it was.
  const [entry, setEntry] = useState(() => activityToEdit ?? newEntry(props.defaultStartAt, isBreak))
  const [isChoosing, setChoosing] = useState(!isBreak && !activityToEdit)
  // Merges into the former state, not into the `entry` of this render, so two changes in one event
  // both count. The cast is needed because a spread of partial fields no longer fits one kind of
  // entry for the type checker.
  const change = (fields: Partial<TimesheetEntry>) =>
    setEntry((former) => ({ ...former, ...fields }) as TimesheetEntry)

  const apply = () => {
    if (activityToEdit) {
      props.onUpdate(entry)
      toast.success(t(`timesheet.toast.${isBreak ? 'break' : 'activity'}ChangesApplied`))
    } else {
      props.onCreate(entry)
      toast.success(t(`timesheet.toast.new${isBreak ? 'Break' : 'Activity'}Added`))
    }
    track(entry, activityToEdit)
    closeModal()
  }
  // Shared by both forms. `onDelete` stays undefined for a new entry, and the forms also choose
  // their title by it.
  const form = {
    surroundings,
    error: useMemo(() => validate(entry), [validate, entry]),
    onChange: change,
    onApply: apply,
    onClose: closeModal,
    onDelete:
      activityToEdit &&
      (() => {
        props.onDelete(activityToEdit.id)
        closeModal()
      }),
  }

  // The picker takes the place of the form while the copy stays in state, so times already changed
  // are kept when another activity is chosen.
  if (isChoosing)
    return (
      <EntryActivityList
        {...props}
        selected={entry.activity}
        onSelect={(activity) => {
          change({ activity })
          setChoosing(false)
        }}
      />
    )
  return isBreak ? (
    <BreakEntryForm {...form} entry={entry} />
  ) : (
    <LabourEntryForm {...form} entry={entry} onChooseActivity={() => setChoosing(true)} />
  )
}

interface EntryActivityListProps extends Pick<
  ActivityEditorModalProps,
  'projectId' | 'orderActivityIds' | 'closeModal'
> {
  selected: ActivityEntityFragment | null
  onSelect: (activity: ActivityEntityFragment) => void
}

const trackList = (label: string) => LegacyAnalytics.track('Timesheet', 'Activities', label)

function EntryActivityList(props: EntryActivityListProps) {
  const { projectId, orderActivityIds, selected, onSelect, closeModal } = props
  // Held in state so that the recommendations are worked out once each time the picker mounts and
  // do not shift while the worker is choosing.
  const [recommendedIds] = useState(() => getRecommendedActivityIds(orderActivityIds, projectId))
  return (
    <ActivityPicker
      viewContext="modal"
      recommendedActivityIds={recommendedIds}
      selectedActivityIdOrDbId={selected?.id}
      onSelect={(activity) => {
        trackList('Selected')
        onSelect(activity)
      }}
      onSearch={(text) => text && trackList('Searched')}
      onBack={() => {
        trackList('Back')
        closeModal()
      }}
    />
  )
}

/**
 * Reports what applying changed. Within the diary, changed work can send two events, one for its
 * times and one for its activity; elsewhere just the activity counts, so moving a start from 07:00
 * to 07:30 sends nothing there. A new entry is reported only if it is a break outside the diary,
 * and a changed break is not reported.
 */
function track(entry: TimesheetEntry, former: TimesheetEntry | undefined): void {
  const isBreak = entry.__typename === 'Break'
  const isInDiary = !!RouteStore.currentPath?.includes('siteDiary-next')
  if (!former) {
    if (isBreak && !isInDiary) LegacyAnalytics.track('Timesheet', 'Edit', 'Add Break')
    return
  }
  if (isBreak) return
  const hasOtherTimes = former.startAt !== entry.startAt || former.endAt !== entry.endAt
  if (isInDiary && hasOtherTimes) LegacyAnalytics.track('Site Diary', 'Timesheet', 'Changed Activity Time')
  if (former.activity?.id === entry.activity?.id) return
  if (isInDiary) LegacyAnalytics.track('Site Diary', 'Timesheet', 'Changed Activity')
  else LegacyAnalytics.track('Timesheet', 'Edit', 'Changed Activity')
}
