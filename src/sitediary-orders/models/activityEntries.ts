import { DateTime } from 'luxon'
import { clockTimeOf, minutesFrom, type ClockSpan } from '#/util/typedTimes'
import { toDiaryDateTime, type BlockTime } from './diaryTime'
import { SiteDiaryStore } from './SiteDiaryStore'
import type { DiaryActivityEntry } from './TimeBlock'

const diaryDate = () => SiteDiaryStore.siteDiarySummary.date ?? DateTime.now().startOf('day')

/** From the midnight of the diary's date. */
export const spanOfEntry = ({
  start_datetime,
  end_datetime,
}: Pick<DiaryActivityEntry, 'start_datetime' | 'end_datetime'>): ClockSpan => ({
  start: minutesFrom(SiteDiaryStore.dateText, start_datetime),
  end: minutesFrom(SiteDiaryStore.dateText, end_datetime),
})

/** The other way round. */
export const timesOfSpan = ({ start, end }: ClockSpan) => ({
  start_datetime: toDiaryDateTime(start, diaryDate()),
  end_datetime: toDiaryDateTime(end, diaryDate()),
})

/** The tenant's usual work over the whole time; none while that isn't known. */
export const usualWork = (time: ClockSpan): DiaryActivityEntry[] => {
  const activity = SiteDiaryStore.defaultActivity
  return activity ? [{ ...timesOfSpan(time), activity }] : []
}

/** By the clock of the site, with whose offset the diary goes out: its times are compared as texts. */
export const toClockTimes = <Entry extends Pick<DiaryActivityEntry, 'start_datetime' | 'end_datetime'>>(
  entry: Entry,
): Entry => ({
  ...entry,
  start_datetime: clockTimeOf(entry.start_datetime, SiteDiaryStore.utcOffset),
  end_datetime: clockTimeOf(entry.end_datetime, SiteDiaryStore.utcOffset),
})

export const isBreakEntry = ({ activity }: Pick<DiaryActivityEntry, 'activity'>): boolean =>
  activity.id === SiteDiaryStore.breakActivity?.id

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

const isPayable = (entry: DiaryActivityEntry) => !isBreakEntry(entry) && entry.activity.timeModifier === 1

/** Breaks count only where they lie in payable work. */
export function payableMinutesWithBreaks(entries: readonly DiaryActivityEntry[]): number {
  const payable = entries.filter(isPayable)
  const taken = entries
    .filter(isBreakEntry)
    .flatMap((pause) =>
      payable.filter((work) => entriesOverlap(work, pause)).map((work) => commonMinutes(work, pause)),
    )
  return taken.reduce((total, minutes) => total - minutes, sumOfLengths(payable))
}

/** The whole time of a worker who has told it by activities; there is at least one. */
export function summariseActivities(untimedBreak: number, entries: readonly DiaryActivityEntry[]): BlockTime {
  const breaks = entries.filter(isBreakEntry)
  const spans = entries.map(spanOfEntry)
  return {
    start: Math.min(...spans.map(({ start }) => start)),
    end: Math.max(...spans.map(({ end }) => end)),
    break: breaks.length ? sumOfLengths(breaks) : untimedBreak,
    total: breaks.length
      ? payableMinutesWithBreaks(entries)
      : sumOfLengths(entries.filter(isPayable)) - untimedBreak,
  }
}
