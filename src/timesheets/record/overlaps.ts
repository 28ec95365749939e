import { DateTime } from 'luxon'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { formatTimeRange } from '#/util/dateFormatters'
import { findOverlappingRange, type PartialTimeRange, type TimeRange } from '#/util/timeRanges'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { type AssetTimeFragment, fragments, type TimesheetFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { isLabour, isTimed, type TimesheetEntry } from './entries'
import { readTimesheet } from './timesheet'

type DayForm = 'DailyLog' | 'WorkerDay'
const isByWorkerDay = () => FeatureFlags.today_is_special.isEnabled()

/** The timesheets of a day on the device; none for a day that it doesn't hold. */
function timesheetsOf(date: string, form: DayForm): TimesheetFragment[] {
  const cache = dashboardCache()
  const id = cacheId(form, date)
  if (form === 'WorkerDay')
    return (
      cache.readFragment({ id, fragment: fragments.workerDay, fragmentName: 'workerDay' })?.timesheets ?? []
    )
  const day = cache.readFragment({ id, fragment: fragments.dailyLog, fragmentName: 'dailyLog' })
  return (day?.feed ?? []).filter((item) => item.__typename === 'Timesheet')
}

/** Two days before a date to two days after it. */
const neighbouringDays = (date: string): string[] =>
  [-2, -1, 0, 1, 2].map((days) => DateTime.fromISO(date).plus({ days }).toISODate()!)

/** Without the named one, also where the day has the server's copy of it, which goes by another id. */
function nearbyTimesheets(date: string, form: DayForm, except = ''): TimesheetFragment[] {
  const number = except && readTimesheet(except)?.timesheetId
  return neighbouringDays(date)
    .flatMap((day) => timesheetsOf(day, form))
    .filter(({ id, timesheetId }) => id !== except && !(number && number === timesheetId))
}

/** By entry: the worked activity of any other timesheet around it that it overlaps. */
export function findOverlappingLabour(
  entries: readonly TimesheetEntry[],
  timesheetId?: string,
): Record<string, TimesheetEntry | null> {
  const form = isByWorkerDay() ? 'WorkerDay' : 'DailyLog'
  return Object.fromEntries(
    entries.map((entry) => {
      if (!isTimed(entry)) return [entry.id, null]
      const worked = nearbyTimesheets(entry.startAt, form, timesheetId)
        .flatMap(({ activities }) => activities ?? [])
        .filter((other) => isLabour(other) && other.id !== entry.id)
      return [entry.id, findOverlappingRange(entry, worked) ?? null]
    }),
  )
}

/** The entries of the other timesheets around a date. */
export function getNearbyLabourActivities(date: string, excludeTimesheetId?: string): TimesheetEntry[] {
  const isByDay = isByWorkerDay() || FeatureFlags.my_day_home_screen.isEnabled()
  return nearbyTimesheets(date, isByDay ? 'WorkerDay' : 'DailyLog', excludeTimesheetId).flatMap(
    ({ activities }) => (activities ?? []).filter((entry) => !isByDay || isLabour(entry)),
  )
}

interface AssetTimesCheck {
  timesheetId?: string
  timesheetDate: string
  timesheetStartAt: string | null
  timesheetEndAt: string | null
  timesheetAssetTimes: readonly AssetTimeFragment[]
}

type Resolved = Pick<AssetTimeFragment, 'id' | 'asset'> & PartialTimeRange

/** An asset time with the times that hold for it: its own, or those of its timesheet. */
const resolve =
  ({ startAt, endAt }: PartialTimeRange) =>
  (time: AssetTimeFragment): Resolved =>
    time.useTimesheetTime
      ? { ...time, startAt, endAt }
      : { ...time, startAt: time.startAt ?? startAt, endAt: time.endAt ?? endAt }

const isWhole = <Range extends PartialTimeRange>(range: Range): range is Range & TimeRange =>
  !!range.startAt && !!range.endAt

function messagesOf(time: Resolved, span: PartialTimeRange, others: readonly Resolved[]): string[] {
  if (!isWhole(time)) return []
  const exceeds =
    isWhole(span) &&
    (DateTime.fromISO(time.startAt) < DateTime.fromISO(span.startAt) ||
      DateTime.fromISO(time.endAt) > DateTime.fromISO(span.endAt))
  const sameAsset = others.filter(({ id, asset }) => id !== time.id && asset?.id === time.asset?.id)
  const overlapping = findOverlappingRange(time, sameAsset)
  return [
    ...(exceeds ? [t('timesheet.assetTimeValidation.overlappingTimesheetEntry')] : []),
    ...(overlapping
      ? [
          t(
            'timesheet.assetTimeValidation.overlappingSameAsset',
            formatTimeRange(overlapping.startAt!, overlapping.endAt!),
          ),
        ]
      : []),
  ]
}

function othersOf(check: AssetTimesCheck, form: DayForm): Resolved[] {
  const { timesheetStartAt: startAt, timesheetEndAt: endAt } = check
  const nearby = nearbyTimesheets(check.timesheetDate, form, check.timesheetId)
  return [
    ...nearby.flatMap((timesheet) => (timesheet.assetTimes ?? []).map(resolve(timesheet))),
    ...check.timesheetAssetTimes.map(resolve({ startAt, endAt })),
  ]
}

/** By asset time: what is wrong with it. */
export function validateAssetTimes(check: AssetTimesCheck): Record<string, string[]> {
  const span = { startAt: check.timesheetStartAt, endAt: check.timesheetEndAt }
  const others = othersOf(check, isByWorkerDay() ? 'WorkerDay' : 'DailyLog')
  return Object.fromEntries(
    check.timesheetAssetTimes.map((time) => [time.id, messagesOf(resolve(span)(time), span, others)]),
  )
}

export function validateAssetTime(
  check: AssetTimesCheck & { assetTimeToCheck: AssetTimeFragment },
): string[] {
  const span = { startAt: check.timesheetStartAt, endAt: check.timesheetEndAt }
  return messagesOf(resolve(span)(check.assetTimeToCheck), span, othersOf(check, 'DailyLog'))
}

export const isDifferentDay = (a: string, b: string): boolean =>
  !DateTime.fromISO(a).hasSame(DateTime.fromISO(b), 'day')

export const getAssetIds = ({ assets }: { assets?: readonly { id: string }[] | null }): string[] =>
  (assets ?? []).map(({ id }) => id)
