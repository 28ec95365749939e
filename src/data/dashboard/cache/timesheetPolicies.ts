import type {
  FieldFunctionOptions,
  FieldPolicy,
  FieldReadFunction,
  Reference,
  TypePolicies,
} from '@apollo/client'
import { formatLocalDateTime } from '../localDateTime'
import type { List } from './mergeByKey'
import { rawRecord } from './rawRecord'
import { breakMinutes, type Entry, payableHours, span } from './timesheetTotals'

/** Stored with its offset, read as wall-clock time. */
export const localTime: FieldReadFunction<string | null> = (stored) => stored && formatLocalDateTime(stored)
const localTimes = (...names: string[]) => ({
  fields: Object.fromEntries(names.map((name) => [name, localTime])),
})

/** A time with its offset. It is read by its rule as well, so that the cache notices a change of it. */
function storedTime({ readField, cache }: FieldFunctionOptions, item: Reference, field: 'startAt' | 'endAt') {
  return readField<string>(field, item) ? String(rawRecord(cache, item.__ref)![field]) : null
}

/** The entries of a timesheet in the form that its totals are made from; null when they are not known. */
function entriesOf(options: FieldFunctionOptions): Entry[] | null {
  const { readField } = options
  const activities = readField<List>('activities')
  if (!activities) return null
  return activities.map((item) => ({
    isBreak: isBreak(item),
    startAt: storedTime(options, item, 'startAt'),
    endAt: storedTime(options, item, 'endAt'),
    minutes: readField<number>('minutes', item) ?? null,
    isPayable: readField<boolean>('isPayable', readField<Reference>('activity', item)) ?? false,
  }))
}

const isBreak = (item: Reference) => item.__ref.startsWith('Break:')

/** A field made from the entries at each reading, so that an edit shows in the totals at once. */
const fromEntries =
  <Value>(total: (entries: Entry[]) => Value): FieldReadFunction =>
  (_stored, options) => {
    const entries = entriesOf(options)
    return entries && total(entries)
  }

function byStart(options: FieldFunctionOptions) {
  const start = (item: Reference) => Date.parse(storedTime(options, item, 'startAt') ?? '') || 0
  return (a: Reference, b: Reference) => start(a) - start(b)
}

const activities: FieldPolicy<List> = {
  /** First the breaks of which only the minutes are known, then the rest by time. */
  read(stored = [], options) {
    if (!stored) return null
    const { canRead, readField } = options
    const readable = stored.filter(canRead)
    const timed = readable.filter((item) => readField('startAt', item))
    const untimed = readable.filter(
      (item) => isBreak(item) && !readField('startAt', item) && readField('minutes', item),
    )
    return [...untimed, ...timed.sort(byStart(options))]
  },
  // What was made here and the server can't know yet is put back with the whole timesheet; all else is as the server says.
  merge: false,
}

const assetTimes: FieldPolicy<List> = {
  read(stored, options) {
    if (!stored) return stored
    const { canRead, readField } = options
    const readable = stored.filter(canRead)
    if (readable.length < 2) return readable
    const whole = (item: Reference) => !!readField('useTimesheetTime', item)
    return [...readable.filter(whole), ...readable.filter((item) => !whole(item)).sort(byStart(options))]
  },
  merge: false,
}

export const timesheetPolicies: TypePolicies = {
  Timesheet: {
    fields: {
      comments: (stored) => stored || null,
      location: (stored) => stored || null,
      activities,
      assetTimes,
      statusV2(_stored, { readField }) {
        if (readField('isApproved')) return 'APPROVED'
        if (readField('completedAt')) return 'SUBMITTED'
        const allocation = readField<Reference>('trackingAllocation')
        const isRunning =
          allocation && readField('checkedInAt', allocation) && !readField('checkedOutAt', allocation)
        return isRunning ? 'STARTED' : 'PENDING_SUBMISSION'
      },
      startAt: fromEntries((entries) => span(entries).startAt),
      endAt: fromEntries((entries) => span(entries).endAt),
      breakMinutes: fromEntries(breakMinutes),
      payableHours: fromEntries(payableHours),
      activityCount: fromEntries((entries) => entries.filter((entry) => !entry.isBreak).length),
      breakCount: fromEntries((entries) => entries.filter((entry) => entry.isBreak).length),
    },
  },
  Labour: localTimes('startAt', 'endAt'),
  Break: localTimes('startAt', 'endAt'),
  TimesheetAssetTime: localTimes('startAt', 'endAt'),
  Shift: localTimes('startAt', 'endAt'),
}
