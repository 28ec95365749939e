import type { SavedTimesheetFragment, UpdateTimesheetInput } from '#/data/dashboard/documents'
import { formatTimeRange } from '#/util/dateFormatters'
import { breakMinutes } from '#/data/dashboard/cache/timesheetTotals'
import { type Content, ofEachField, fieldRows, type SentField, toContent } from '../record/fields'
import { toldRange } from '../record/timeInputs'
import { isSameOrEmpty } from './joinings'
import type { Hours } from './mergeEntries'

/** What can be changed of a timesheet, in the form in which it is sent. */
export type TimesheetVersion = Pick<UpdateTimesheetInput, SentField | 'breakMinutes'> &
  Hours & {
    /** Who had signed it for the client when it was changed, as far as that was known. */
    client?: string | null
  }

/** The version inside what is sent. */
export const versionOf = (input: Pick<UpdateTimesheetInput, SentField | 'checkout'>): TimesheetVersion => ({
  ...ofEachField<TimesheetVersion>((_, field) => input[field]),
  leftAt: input.checkout?.checkedOutAt,
})

/** A timesheet as an answer of the server has it; nothing when the answer holds only a part. */
export function toServerVersion(timesheet: SavedTimesheetFragment): TimesheetVersion | undefined {
  if (fieldRows.some(([, { record }]) => timesheet[record] === undefined)) return undefined
  return { ...toContent(timesheet, toldRange), leftAt: timesheet.trackingAllocation?.checkedOutAt }
}

const minutesOfBreaks = (entries: TimesheetVersion['activityTimes']) =>
  breakMinutes(
    (entries ?? []).map(({ timeRange, minutes }) => ({
      isBreak: minutes !== undefined,
      startAt: timeRange?.startAt ?? null,
      endAt: timeRange?.endAt ?? null,
      minutes: minutes ?? null,
      isPayable: false,
    })),
  )

/** When somebody worked, in words. */
export const formatHours = (entries: TimesheetVersion['activityTimes']): string =>
  (entries ?? [])
    .flatMap(({ timeRange }) => (timeRange ? formatTimeRange(timeRange.startAt, timeRange.endAt) : []))
    .join(', ')

/**
 * A timesheet as both sides want it: `mine` and `theirs` were made from `base`. What only one side has changed is as that
 * side has it.
 */
export function mergeTimesheets(base: TimesheetVersion, mine: TimesheetVersion, theirs: TimesheetVersion) {
  const merged = ofEachField<Content>(({ joining }, field) =>
    joining.join(base[field], mine[field], theirs[field], [base, mine, theirs]),
  )
  return {
    ...merged,
    leftAt: mine.leftAt ?? theirs.leftAt,
    breakMinutes: minutesOfBreaks(merged.activityTimes),
  }
}

/** In which fields both sides have changed the same thing, so that somebody has to decide. */
export const contestedFields = (
  ...versions: readonly [TimesheetVersion, TimesheetVersion, TimesheetVersion]
) =>
  fieldRows
    .filter(([field, { joining }]) => {
      const [base, mine, theirs] = versions
      return joining.isContested?.(base[field], mine[field], theirs[field], versions)
    })
    .map(([field]) => field)

/** In which fields two versions are not the same, however they are written. */
export const differingFields = (one: TimesheetVersion, other: TimesheetVersion): SentField[] =>
  fieldRows
    .filter(
      ([field, { joining }]) =>
        !isSameOrEmpty(joining.essence(one[field], one), joining.essence(other[field], other)),
    )
    .map(([field]) => field)

export const isSameVersion = (one: TimesheetVersion, other: TimesheetVersion): boolean =>
  differingFields(one, other).length === 0
