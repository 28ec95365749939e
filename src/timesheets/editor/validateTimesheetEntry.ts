/*
 * Finds the first thing wrong with an edited entry and returns its translated message. The limit
 * applies twice, to the entry's own length and to its distance from the earliest start among
 * `entries`. The caller's own check runs last.
 */
import { DateTime } from 'luxon'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { earliestStart, minutesBetween } from '#/util/timeRanges'
import { t } from '#/foundation/texts/translator'
import type { TimesheetEntry } from '../record/entries'

export type ValidateEntry = (entry: TimesheetEntry) => string

/** What is wrong with an entry that is being edited; an empty text when it can be applied. */
export function validateTimesheetEntry(
  entry: TimesheetEntry,
  entries: readonly TimesheetEntry[],
  validateFurther?: ValidateEntry,
): string {
  const { startAt, endAt } = entry
  if (!startAt && !endAt) return ''
  const limit = FeatureFlags.timesheet_maximum_duration_24_hours.isEnabled() ? 24 : 48
  const minutes = minutesBetween(startAt, endAt)
  const start = earliestStart(entries)
  // Without any start in `entries` there is no latest time, and only the entry's length is
  // limited.
  const latest = start && DateTime.fromISO(start).plus({ hours: limit })
  const isTooLate = !!latest && [startAt, endAt].some((time) => time && DateTime.fromISO(time) > latest)
  // Comes before the check for a missing time, so a single time that is too late is reported as
  // such. At 48 hours the length may be 2880 minutes at most.
  if (isTooLate || (minutes ?? 0) > limit * 60) return t('validation.timesheet.maxDuration', limit)
  if (minutes === null) return t('validation.nonNull')
  if (minutes <= 0) return t('validation.greaterThanZero')
  return validateFurther?.(entry) ?? ''
}
