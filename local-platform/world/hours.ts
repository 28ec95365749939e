/*
 * Works out hours from the entries of a timesheet: its span, its breaks, the time on the clock and
 * the payable part. Entries with both a start and an end are measured, while the minutes of other
 * entries count only for breaks. What is a break is decided in `isBreak`, on which both the break
 * and the payable totals depend.
 */
import { hoursBetween, instant } from './times'
import type { Timesheet, TimesheetEntry } from './types'
import type { Work } from './Work'

type Timed = TimesheetEntry & { startAt: string; endAt: string }

const isTimed = (entry: TimesheetEntry): entry is Timed => entry.startAt !== null && entry.endAt !== null
const length = ({ startAt, endAt }: Timed) => hoursBetween(startAt, endAt)
const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)

/**
 * In hours. Spans that don't meet give a negative difference, which becomes 0.
 */
function overlap(a: Timed, b: Timed): number {
  const start = Math.max(instant(a.startAt), instant(b.startAt))
  const end = Math.min(instant(a.endAt), instant(b.endAt))
  return Math.max(0, end - start) / 3_600_000
}

export const isBreak = (
  work: Work,
  { activityId, startAt }: Pick<TimesheetEntry, 'activityId' | 'startAt'>,
) => {
  const activity = work.activities.get(activityId)
  // An entry without a start is a break whatever its activity. Otherwise only the system's own
  // "Break" counts, not a user's activity of that name.
  return startAt === null || (activity?.isSystem === true && activity.name === 'Break')
}

/** From the first start to the last end; null for both without any times. */
export function span({ entries }: Timesheet): { startAt: string | null; endAt: string | null } {
  // The first start and the last end may come from different entries.
  const timed = entries.filter(isTimed)
  const first = timed.toSorted((a, b) => instant(a.startAt) - instant(b.startAt))[0]
  const last = timed.toSorted((a, b) => instant(b.endAt) - instant(a.endAt))[0]
  return { startAt: first?.startAt ?? null, endAt: last?.endAt ?? null }
}

export const breakMinutes = (work: Work, { entries }: Timesheet): number =>
  Math.round(
    sum(
      entries
        .filter((entry) => isBreak(work, entry))
        .map((entry) => (isTimed(entry) ? length(entry) * 60 : (entry.minutes ?? 0))),
    ),
  )

/** All hours on the clock, breaks included */
export const elapsedHours = ({ entries }: Timesheet): number => sum(entries.filter(isTimed).map(length))

/** Payable work; breaks count by themselves when they are paid and are taken off it when they are not. */
export function payableHours(work: Work, { entries }: Timesheet): number {
  const isPaid = (entry: TimesheetEntry) => work.activities.get(entry.activityId)?.isPayable === true
  const labour = entries.filter((entry) => !isBreak(work, entry) && isPaid(entry)).filter(isTimed)
  const breaks = entries.filter((entry) => isBreak(work, entry))
  return (
    sum(labour.map(length)) +
    sum(
      breaks.map((entry) => {
        // Only a length is known here, so an unpaid break of 30 minutes takes off 0.5 and a paid
        // one changes nothing.
        if (!isTimed(entry)) return isPaid(entry) ? 0 : -(entry.minutes ?? 0) / 60
        const shared = sum(labour.map((worked) => overlap(entry, worked)))
        // Work from 7:00 to 15:30 is 8.5 hours. An unpaid break from 12:00 to 12:30 makes it 8; a
        // paid one leaves 8.5, since its time is already counted as labour.
        return isPaid(entry) ? length(entry) - shared : -shared
      }),
    )
  )
}
