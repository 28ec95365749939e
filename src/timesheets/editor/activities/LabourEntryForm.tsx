/*
 * Shows one piece of work: its activity, its start and end, and the duration between them. It
 * keeps no state: changed times go up through `onChange` and return in `entry`, and choosing an
 * activity is left to the parent, which shows its picker instead. Deleting is asked about first,
 * and so is applying times that lie on different days.
 */
import type { Surroundings } from '#/util/typedTimes'
import { ItemSelectField } from '#/components/kit/ItemSelectField'
import { t } from '#/foundation/texts/translator'
import type { TimesheetEntry } from '../../record/entries'
import { isDifferentDay } from '../../record/overlaps'
import { Duration, EntryForm, FormSection } from '../EntryForm'
import { EntryTimes } from '../EntryTimes'
import { askAboutEntry } from '../askAboutEntry'

/**
 * Shared with the break form. An empty `error` is what enables applying in both, and `onChange`
 * carries just the changed fields for the owner to merge.
 */
export interface ActivityFormProps {
  surroundings: Surroundings
  entry: TimesheetEntry
  error: string
  onChange: (fields: Partial<TimesheetEntry>) => void
  onApply: () => void
  onClose: () => void
  /** Given for an entry that is there already. */
  onDelete?: () => void
}

export function LabourEntryForm(props: ActivityFormProps & { onChooseActivity: () => void }) {
  const { surroundings, entry, error, onChange, onApply, onClose, onDelete, onChooseActivity } = props
  // Both times must be there, unlike in the break form. The overnight question compares them with
  // each other and not with the timesheet's date: 22:00 to 06:00 the next morning is asked about.
  const startAt = entry.startAt!
  const endAt = entry.endAt!
  return (
    <EntryForm
      title={onDelete ? t('timesheet.editActivity') : t('timesheet.activityNew')}
      onClose={onClose}
      onApply={() =>
        isDifferentDay(startAt, endAt) ? askAboutEntry('overnightActivity', onApply) : onApply()
      }
      canApply={!error}
      error={error}
      deleteText={t('timesheet.deleteActivity')}
      onDelete={onDelete && (() => askAboutEntry('deleteActivity', onDelete))}
    >
      <FormSection title={t('timesheet.activityType')}>
        <ItemSelectField
          noLine
          label={t('timesheet.activityName')}
          value={entry.activity?.name}
          placeholder={t('timesheet.selectActivity')}
          onClick={onChooseActivity}
        />
      </FormSection>
      <FormSection title={t('timesheet.activity.dateAndTime')}>
        <EntryTimes
          surroundings={surroundings}
          startAt={startAt}
          endAt={endAt}
          hasError={!!error}
          onChange={onChange}
        />
      </FormSection>
      <Duration startAt={startAt} endAt={endAt} />
    </EntryForm>
  )
}
