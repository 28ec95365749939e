import { DateTime } from 'luxon'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { formatTimeRange, isoDatePart } from '#/util/dateFormatters'
import { findOverlappingRange, isWholeRange, type PartialTimeRange, type TimeRange } from '#/util/timeRanges'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import {
  type AssetTimeFragment,
  type ComparedTimesheetFragment as Compared,
  fragments,
  type TimesheetFragment,
} from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { originalIdOf } from './copies'
import { isLabour, isTimed, type TimesheetEntry } from './entries'
import { readTimesheet } from './timesheet'
import { timesheetZone, withOffsets } from './zones'

type DayForm = 'DailyLog' | 'WorkerDay'
const isByWorkerDay = () => FeatureFlags.today_is_special.isEnabled()

const days = {
  WorkerDay: { fragment: fragments.comparedWorkerDay, fragmentName: 'comparedWorkerDay' },
  DailyLog: { fragment: fragments.comparedDailyLog, fragmentName: 'comparedDailyLog' },
}

/** The timesheets of a day on the device; none for a day that it doesn't hold. */
function timesheetsOf(date: string, form: DayForm): Compared[] {
  const day = dashboardCache().readFragment<{ timesheets?: Compared[]; feed?: Compared[] }>({
    id: cacheId(form, date),
    ...days[form],
  })
  return (day?.timesheets ?? day?.feed ?? []).filter((item) => item.__typename === 'Timesheet')
}

/** Two days before a date to two days after it. */
const neighbouringDays = (date: string): string[] =>
  [-2, -1, 0, 1, 2].map((days) => DateTime.fromISO(date).plus({ days }).toISODate()!)

/** With the offsets of its times: work on two sides of a border is compared by the moment. */
function withMoments(timesheet: Compared): Compared {
  const zone = timesheetZone(timesheet.id)
  return {
    ...withOffsets(timesheet, zone),
    activities: (timesheet.activities ?? []).map((entry) => withOffsets(entry, zone)),
    assetTimes: (timesheet.assetTimes ?? []).map((time) => withOffsets(time, zone)),
  }
}

/** Without the named one, also where the day has the server's copy of it, which goes by another id. */
function nearbyTimesheets(date: string, form: DayForm, compared = ''): Compared[] {
  const number = compared && readTimesheet(compared)?.timesheetId
  const except = originalIdOf(compared)
  return neighbouringDays(date)
    .flatMap((day) => timesheetsOf(day, form))
    .filter(({ id, timesheetId }) => id !== except && !(number && number === timesheetId))
    .map(withMoments)
}

/** By entry: the worked activity of any other timesheet around it that it overlaps. */
export function findOverlappingLabour(
  entries: readonly TimesheetEntry[],
  timesheetId?: string,
): Record<string, TimesheetEntry | null> {
  const form = isByWorkerDay() ? 'WorkerDay' : 'DailyLog'
  const zone = timesheetZone(timesheetId ?? '')
  const timed = entries.filter(isTimed).map((entry) => withOffsets(entry, zone))
  const workAround = (day: string) =>
    nearbyTimesheets(day, form, timesheetId)
      .flatMap(({ activities }) => activities ?? [])
      .filter(isLabour)
  const days = new Set(timed.map(({ startAt }) => isoDatePart(startAt)))
  const worked = new Map([...days].map((day) => [day, workAround(day)]))
  return Object.fromEntries(
    timed.map((entry) => {
      const others = worked.get(isoDatePart(entry.startAt))!.filter(({ id }) => id !== entry.id)
      return [entry.id, findOverlappingRange(entry, others) ?? null]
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

/** Tells of the work in another timesheet at the same time. */
export const overlappingTimesheetMessage = ({ startAt, endAt }: TimeRange): string =>
  t('timesheet.overlappingDailyLogActivity', formatTimeRange(startAt, endAt))

type Resolved = Pick<AssetTimeFragment, 'id' | 'asset'> & PartialTimeRange

/** An asset time with the times that hold for it: its own, or those of its timesheet. */
const resolve =
  ({ startAt, endAt }: PartialTimeRange) =>
  (time: AssetTimeFragment): Resolved =>
    time.useTimesheetTime
      ? { ...time, startAt, endAt }
      : { ...time, startAt: time.startAt ?? startAt, endAt: time.endAt ?? endAt }

function messagesOf(time: Resolved, span: PartialTimeRange, others: readonly Resolved[]): string[] {
  if (!isWholeRange(time)) return []
  const exceeds =
    isWholeRange(span) &&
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

/** Of a timesheet that may have changed since it was stored. */
type Checked = Pick<TimesheetFragment, 'id' | 'date' | 'startAt' | 'endAt' | 'assetTimes'>

/** Tells what is wrong with an asset time of a timesheet. */
function checkAssetTimes(timesheet: Checked, form: DayForm): (time: AssetTimeFragment) => string[] {
  const own = withMoments({ __typename: 'Timesheet', timesheetId: null, activities: null, ...timesheet })
  const others = [...nearbyTimesheets(timesheet.date, form, timesheet.id), own].flatMap((other) =>
    (other.assetTimes ?? []).map(resolve(other)),
  )
  const zone = timesheetZone(timesheet.id)
  return (time) => messagesOf(resolve(own)(withOffsets(time, zone)), own, others)
}

/** By asset time: what is wrong with it. */
export function validateAssetTimes(timesheet: Checked): Record<string, string[]> {
  const check = checkAssetTimes(timesheet, isByWorkerDay() ? 'WorkerDay' : 'DailyLog')
  return Object.fromEntries((timesheet.assetTimes ?? []).map((time) => [time.id, check(time)]))
}

export const validateAssetTime = (timesheet: Checked, time: AssetTimeFragment): string[] =>
  checkAssetTimes(timesheet, 'DailyLog')(time)

export const isDifferentDay = (a: string, b: string): boolean =>
  !DateTime.fromISO(a).hasSame(DateTime.fromISO(b), 'day')

export const getAssetIds = ({ assets }: { assets?: readonly { id: string }[] | null }): string[] =>
  (assets ?? []).map(({ id }) => id)
