import { DateTime } from 'luxon'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { BreakOption } from './breakOptions'
import {
  MINUTES_PER_DAY,
  minutesOfDayFromDateTime,
  parseTimeToMinutes,
  timeFromDateTime,
  timeRangeFromTimes,
  toDiaryDateTime,
  type BlockTime,
} from './diaryTime'
import { SiteDiaryStore } from './SiteDiaryStore'
import type { DiaryActivityEntry } from './TimeBlock'

/** As the worker's time form has it: times are "HH:mm", and the day on which it starts stands beside them. */
export interface FormActivityEntry extends DiaryActivityEntry {
  /** 0 is the diary's own, 1 the next one. */
  day: 0 | 1
}

export interface WorkerTimeValues {
  start: string
  end: string
  break: BreakOption
  activities: readonly FormActivityEntry[]
  workItems: readonly { time?: string | null }[]
}

const diaryDate = () => SiteDiaryStore.siteDiarySummary.date ?? DateTime.now().startOf('day')

/** The server writes seconds and an offset behind the clock time; the diary compares texts without them. */
export const toClockTimes = <Entry extends Pick<DiaryActivityEntry, 'start_datetime' | 'end_datetime'>>(
  entry: Entry,
): Entry => ({
  ...entry,
  start_datetime: entry.start_datetime.slice(0, 16),
  end_datetime: entry.end_datetime.slice(0, 16),
})

export const toFormActivityEntry = (entry: DiaryActivityEntry): FormActivityEntry => ({
  ...entry,
  start_datetime: timeFromDateTime(entry.start_datetime),
  end_datetime: timeFromDateTime(entry.end_datetime),
  day: entry.start_datetime.slice(0, 10) > diaryDate().toISODate()! ? 1 : 0,
})

/** The day on which a time of day lies nearer to what was planned. */
export function dayOfStart(time: string, { start, end }: Pick<BlockTime, 'start' | 'end'>): 0 | 1 {
  if (end <= MINUTES_PER_DAY) return 0
  const distance = (minutes: number) => Math.max(start - minutes, minutes - end, 0)
  const minutes = parseTimeToMinutes(time)
  return distance(minutes + MINUTES_PER_DAY) < distance(minutes) ? 1 : 0
}

export function toDiaryActivityEntry({ day, ...entry }: FormActivityEntry): DiaryActivityEntry {
  const start = parseTimeToMinutes(entry.start_datetime)
  const end = parseTimeToMinutes(entry.end_datetime)
  const date = diaryDate().plus({ days: day })
  return {
    ...entry,
    start_datetime: toDiaryDateTime(start, date),
    end_datetime: toDiaryDateTime(start > end ? end + MINUTES_PER_DAY : end, date),
  }
}

export const isBreakEntry = ({ activity }: Pick<DiaryActivityEntry, 'activity'>): boolean =>
  activity.id === SiteDiaryStore.breakActivity?.id

export const entriesOverlap = (a: DiaryActivityEntry, b: DiaryActivityEntry): boolean =>
  a.start_datetime < b.end_datetime && a.end_datetime > b.start_datetime

/** By the clock: a night with a clock change counts as any other. */
const instant = (dateTime: string) => Date.parse(`${dateTime}Z`)
const minutesFrom = (start: string, end: string) => (instant(end) - instant(start)) / 60_000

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
  const start = minutesOfDayFromDateTime(
    entries
      .map((entry) => entry.start_datetime)
      .filter(Boolean)
      .sort()[0]!,
  )
  const end = minutesOfDayFromDateTime(
    entries
      .map((entry) => entry.end_datetime)
      .filter(Boolean)
      .sort()
      .at(-1)!,
  )
  return {
    start,
    end: end < start ? end + MINUTES_PER_DAY : end,
    break: breaks.length ? sumOfLengths(breaks) : untimedBreak,
    total: breaks.length
      ? payableMinutesWithBreaks(entries)
      : sumOfLengths(entries.filter(isPayable)) - untimedBreak,
  }
}

const hasActivities = () => FeatureFlags.site_diary_activities.isEnabled()
const plainTotal = (values: WorkerTimeValues) =>
  timeRangeFromTimes(values.start, values.end, String(values.break.value)).total
const message = (key: string) => t(`siteDiary.formValidation.${key}`)

export function validateBreakTime(_break: BreakOption, values: WorkerTimeValues): string | undefined {
  const total = hasActivities()
    ? payableMinutesWithBreaks(values.activities.map(toDiaryActivityEntry))
    : plainTotal(values)
  return total < 0 ? message('breakTime') : undefined
}

const anyOverlap = (entries: readonly DiaryActivityEntry[]) =>
  entries.some((entry, place) => entries.slice(place + 1).some((other) => entriesOverlap(entry, other)))

/** A break may lie in work: that is how it is taken out of it. */
export function validateActivityOverlaps(activities: readonly FormActivityEntry[]): string | undefined {
  const entries = activities.map(toDiaryActivityEntry)
  if (anyOverlap(entries.filter((entry) => !isBreakEntry(entry))))
    return message('activitiesValidation.nonBreak')
  if (anyOverlap(entries.filter(isBreakEntry))) return message('activitiesValidation.Break')
  return undefined
}

export function validateWorkItemTime(
  workItems: WorkerTimeValues['workItems'],
  values: WorkerTimeValues,
): string | undefined {
  if (hasActivities()) return undefined
  const booked = workItems.reduce((total, { time }) => total + parseTimeToMinutes(time || '00:00'), 0)
  return booked > plainTotal(values) ? message('workItemTime') : undefined
}
