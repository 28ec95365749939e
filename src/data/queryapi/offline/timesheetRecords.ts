/*
 * Builds timesheets on the device, in the shape in which the server tells them, for a new
 * timesheet, a change and a check-out. What is kept of a payload goes through withHours, which
 * puts the clock times on days and derives start, end and total from the rows. A check-out takes
 * the same path, but then its two moments replace what the rows gave.
 */
import { DateTime, FixedOffsetZone } from 'luxon'
import { AppStore } from '#/state/stores/AppStore'
import { isServerId } from '#/offline/isServerId'
import { formatClockHours } from '#/util/dates'
import { nextMillisId } from '#/util/ids'
import { dateTimeAt, placeRows, spansOf, type ClockSpan } from '#/util/typedTimes'
import { getLegacyTotalTime, readByOneClock, rowRange } from '../legacyTime'
import type { LegacyAllocation } from '../records'
import type { CheckOutPayload, TimesheetChange, TimesheetPayload } from '../writes/payloads'
import { DataStore } from '../stores/DataStore'
import { keptParts, namesIn, now, type OfflineTimesheet, timeOfDay } from './timesheetFields'

/** A shift at night has rows after midnight. */
function plannedSpans({ allocation }: Pick<TimesheetPayload, 'allocation'>, date: string): ClockSpan[] {
  // Without an allocation, or with one that the store lacks, the rows are placed with no planned
  // hours to go by.
  const shift = allocation && DataStore.allocations.get(allocation.id)
  if (!shift) return []
  return spansOf(date, readByOneClock([{ startAt: shift.start_datetime, endAt: shift.end_datetime }]).ranges)
}

/**
 * The rows with their days and the offset of the site, as the server tells them, and their total. As texts: in the night in
 * which the clock is put forward an hour is missing.
 */
function withHours(record: OfflineTimesheet, former?: readonly ClockSpan[]): OfflineTimesheet {
  const rows = record.timesheet_activities.map(({ start_time, end_time }) => ({
    start_time: timeOfDay(start_time),
    end_time: timeOfDay(end_time),
  }))
  const { utcOffset, submitted_date } = record
  // The offset is a fixed one, not a zone by name, so all texts of a record carry the same one
  // even across a clock change. Without `utcOffset` luxon uses its default zone.
  const here = DateTime.fromISO(now(), {
    zone: utcOffset === undefined ? undefined : FixedOffsetZone.instance(utcOffset),
  })
  const date = submitted_date?.slice(0, 10) || here.toISODate()!
  // The offset is put behind the clock time as text and no moment is converted, so 02:30 stays
  // 02:30. NaN gives null: such a time stays empty.
  const text = (minutes: number) =>
    Number.isNaN(minutes) ? null : `${dateTimeAt(date, minutes)}:00${here.toFormat('ZZ')}`
  const times = placeRows(rows, plannedSpans(record, date), former).map(({ start, end }) => ({
    start_time: text(start),
    end_time: text(end),
  }))
  // Rows and placed times are paired by index, so their number and order must agree. The first row
  // gives the start and the last one the end; without rows both are null, as is the total.
  return {
    ...record,
    timesheet_activities: record.timesheet_activities.map((row, at) => ({ ...row, ...times[at]! })),
    start_time: times[0]?.start_time ?? null,
    end_time: times.at(-1)?.end_time ?? null,
    total_time: rows.length > 0 ? getLegacyTotalTime(rows, Number(record.break_time)) : null,
  }
}

export function makeOfflineTimesheet(payload: TimesheetPayload): OfflineTimesheet {
  const id = Number(payload.id ?? nextMillisId())
  const record = { id, is_approved: false, creation_time: now(), modified_time: now() }
  // The kept parts are spread last and win over the defaults above.
  return withHours({ ...record, ...keptParts(payload, id) } as unknown as OfflineTimesheet)
}

/** Lays a change over a timesheet as the device has it. */
export function changeOfflineTimesheet(
  stored: OfflineTimesheet | undefined,
  change: TimesheetChange,
): OfflineTimesheet {
  const record = stored ?? makeOfflineTimesheet({ id: change.id, user: { id: AppStore.user!.user_id } })
  const changed = namesIn(change).filter((name) => name !== 'user')
  // Changes add up: a new break and then a new comment leave both in `changes`, and the later
  // value of the same name wins. `before` is set by the first change to a record of the server and
  // stays through later ones, so that an upload can compare.
  const made = {
    ...record,
    ...keptParts(change, record.id, changed),
    modified_time: now(),
    changes: { ...record.changes, ...change },
    before: isServerId(record.id) ? (record.before ?? stored) : undefined,
  } as OfflineTimesheet
  const isWorkChanged = ['activities', 'break_time', 'submitted_date'].some((name) =>
    changed.includes(name as never),
  )
  if (!isWorkChanged) return made
  // Read from the record before the change, with its former date: the new rows are placed with
  // these spans at hand.
  const { ranges } = readByOneClock(record.timesheet_activities.map(rowRange))
  return withHours(made, spansOf(record.submitted_date?.slice(0, 10) ?? '', ranges))
}

/** The worked time as "HH:mm"; a whole day is taken off. */
function workedTime(from: string | null, to: string, breakMinutes: number): string {
  // 22:00 to 06:00 with a break of 30 minutes gives 480 - 30 = 450, so 7.5 hours are formatted. A
  // break longer than the work gives 0, and so does a missing check-in.
  const worked = from ? DateTime.fromISO(to).diff(DateTime.fromISO(from)).as('minutes') : 0
  return formatClockHours((Math.max(0, Math.round(worked) - breakMinutes) % 1440) / 60)
}

export function makeCheckOutTimesheet(
  { id, check_in_time, order, order_task, user }: LegacyAllocation,
  payload: CheckOutPayload,
): OfflineTimesheet {
  const named = (record: { id: number; name: string } | null) =>
    record && { id: record.id, name: record.name }
  const made = makeOfflineTimesheet({
    ...payload,
    comments: payload.comments ?? '',
    allocation: { id },
    client: named(order.client),
    task: named(order_task.task),
    project: named(order.project),
    user: { id: Number(user?.id ?? payload.user.id) },
    location: '',
    submitted_date: '',
  })
  // Must come after `made`, whose start, end and total were derived from rows.
  const record = {
    ...made,
    order: { id: order.id, description: order.description },
    start_time: check_in_time,
    end_time: payload.check_out_time,
    total_time: workedTime(check_in_time, payload.check_out_time, payload.break_time ?? 0),
    modified_time: '',
  }
  return record as unknown as OfflineTimesheet
}
