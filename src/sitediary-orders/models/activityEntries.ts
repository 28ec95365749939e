import { clockTimeOf, dateTimeAt, minutesFrom, type ClockSpan } from '#/util/typedTimes'
import type { DiaryDay } from './Diary'
import type { BlockTime } from './diaryTime'
import type { DiaryActivityEntry } from './TimeBlock'

type Times = Pick<DiaryActivityEntry, 'start_datetime' | 'end_datetime'>
type WithBreaks = Pick<DiaryDay, 'breakActivity'>

/** As it is edited: in minutes from the midnight of the diary's date. */
export type FormActivityEntry = ClockSpan & Omit<DiaryActivityEntry, keyof Times>

export const toFormActivityEntry = (entry: DiaryActivityEntry, date: string): FormActivityEntry => {
  const { start_datetime, end_datetime, ...rest } = entry
  return { ...rest, start: minutesFrom(date, start_datetime), end: minutesFrom(date, end_datetime) }
}

export const toDiaryActivityEntry = (entry: FormActivityEntry, date: string): DiaryActivityEntry => {
  const { start, end, ...rest } = entry
  return { ...rest, start_datetime: dateTimeAt(date, start), end_datetime: dateTimeAt(date, end) }
}

/** The tenant's usual work over the whole time; none while that isn't known. */
export const usualWork = ({ start, end }: ClockSpan, day: DiaryDay): DiaryActivityEntry[] =>
  day.defaultActivity ? [toDiaryActivityEntry({ start, end, activity: day.defaultActivity }, day.date)] : []

/** By the clock of the site, with whose offset the diary goes out: its times are compared as texts. */
export const toClockTimes = <Entry extends Times>(entry: Entry, utcOffset: number): Entry => ({
  ...entry,
  start_datetime: clockTimeOf(entry.start_datetime, utcOffset),
  end_datetime: clockTimeOf(entry.end_datetime, utcOffset),
})

export const isBreakEntry = (
  { activity }: Pick<DiaryActivityEntry, 'activity'>,
  { breakActivity }: WithBreaks,
): boolean => activity.id === breakActivity?.id

export const entriesOverlap = (a: DiaryActivityEntry, b: DiaryActivityEntry): boolean =>
  a.start_datetime < b.end_datetime && a.end_datetime > b.start_datetime

/** By the clock: a night with a clock change counts as any other. */
const lengthOf = ({ start_datetime, end_datetime }: DiaryActivityEntry) =>
  minutesFrom(start_datetime, end_datetime)
const sumOfLengths = (entries: readonly DiaryActivityEntry[]) =>
  entries.reduce((total, entry) => total + lengthOf(entry), 0)
const commonMinutes = (a: DiaryActivityEntry, b: DiaryActivityEntry) =>
  minutesFrom(
    a.start_datetime > b.start_datetime ? a.start_datetime : b.start_datetime,
    a.end_datetime < b.end_datetime ? a.end_datetime : b.end_datetime,
  )

/** Breaks count only where they lie in payable work. */
export function payableMinutesWithBreaks(entries: readonly DiaryActivityEntry[], day: WithBreaks): number {
  const isBreak = (entry: DiaryActivityEntry) => isBreakEntry(entry, day)
  const payable = entries.filter((entry) => !isBreak(entry) && entry.activity.timeModifier === 1)
  const taken = entries
    .filter(isBreak)
    .flatMap((pause) =>
      payable.filter((work) => entriesOverlap(work, pause)).map((work) => commonMinutes(work, pause)),
    )
  return taken.reduce((total, minutes) => total - minutes, sumOfLengths(payable))
}

/** The whole time of a worker who has told it by activities; there is at least one. */
export function summariseActivities(
  untimedBreak: number,
  entries: readonly DiaryActivityEntry[],
  day: DiaryDay,
): BlockTime {
  const breaks = entries.filter((entry) => isBreakEntry(entry, day))
  const spans = entries.map((entry) => toFormActivityEntry(entry, day.date))
  const payable = payableMinutesWithBreaks(entries, day)
  return {
    start: Math.min(...spans.map(({ start }) => start)),
    end: Math.max(...spans.map(({ end }) => end)),
    break: breaks.length ? sumOfLengths(breaks) : untimedBreak,
    total: breaks.length ? payable : payable - untimedBreak,
  }
}
