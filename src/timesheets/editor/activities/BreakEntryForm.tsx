/*
 * Edits a break by its start and its length, though the entry holds a start and an end. The
 * minutes are worked out from the two times on each render, and typed minutes are turned back into
 * an end: 12:00 and 30 give 12:30. Changes go up through `onChange` and come back in `entry`.
 */
import { DateTime } from 'luxon'
import { useState } from 'react'
import { isOffDay, minutesBetween, moveRangeTo } from '#/util/timeRanges'
import { ItemField } from '#/components/kit/ItemField'
import { t } from '#/foundation/texts/translator'
import { EntryForm, FormSection } from '../EntryForm'
import { StartFields } from '../EntryTimes'
import { askAboutEntry } from '../askAboutEntry'
import type { ActivityFormProps } from './LabourEntryForm'

export function BreakEntryForm(props: ActivityFormProps) {
  const { surroundings, entry, error, onChange, onApply, onClose, onDelete } = props
  // A start must be there. The end may be null, which is how a length not yet typed is held; a new
  // start then replaces the old one alone, without `moveRangeTo`.
  const startAt = entry.startAt!
  const { endAt } = entry
  const isOvernight = !!endAt && isOffDay(surroundings.date, startAt, endAt)
  return (
    <EntryForm
      title={onDelete ? t('timesheet.editBreak') : t('timesheet.breakNew')}
      onClose={onClose}
      onApply={() => (isOvernight ? askAboutEntry('overnightActivity', onApply) : onApply())}
      canApply={!error}
      error={error}
      deleteText={t('timesheet.deleteBreak')}
      onDelete={onDelete && (() => askAboutEntry('deleteActivity', onDelete))}
    >
      <FormSection title={t('timesheet.activity.dateAndTime')}>
        <StartFields
          surroundings={surroundings}
          startAt={startAt}
          endAt={endAt}
          hasError={!!error}
          onChange={(start) => onChange(endAt ? moveRangeTo(start, { startAt, endAt }) : { startAt: start })}
        />
        <MinutesField
          minutes={minutesBetween(startAt, endAt)}
          hasError={!!error}
          onChange={(minutes) =>
            onChange({
              endAt: minutes === null ? null : DateTime.fromISO(startAt).plus({ minutes }).toISO(),
            })
          }
        />
      </FormSection>
    </EntryForm>
  )
}

interface MinutesFieldProps {
  minutes: number | null
  hasError: boolean
  onChange: (minutes: number | null) => void
}

/**
 * The derived minutes are shown unless the typed text means the same number: "030" stays while
 * `minutes` is 30.
 */
function MinutesField({ minutes, hasError, onChange }: MinutesFieldProps) {
  // What was typed stays as long as it means the same: an emptied field does not jump to "0".
  const [typed, setTyped] = useState('')
  return (
    <ItemField
      noLine
      type="number"
      inputMode="numeric"
      min={0}
      label={t('Minutes')}
      hasError={hasError}
      value={minutes === null || Number(typed) === minutes ? typed : String(minutes)}
      onFocus={() => {
        // Focus clears the text and the end together. With the end still set, the old length would
        // show again at once.
        setTyped('')
        onChange(null)
      }}
      onChange={({ detail }) => {
        // An emptied field reports 0, not null, because `Number('')` is 0; null comes from focus
        // alone.
        const text = detail.value ?? ''
        setTyped(text)
        onChange(Number(text))
      }}
    />
  )
}
