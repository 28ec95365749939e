import type { Reference } from '@apollo/client'
import { DateTime, type Zone } from 'luxon'
import { makeLocalOnlyId, randomLocalNumber } from '#/util/localIds'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { type AssetTimeFragment, fragments, type TimesheetFragment } from '#/data/dashboard/documents'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { patchTimesheet, readTimesheetOrThrow } from './timesheet'
import { momentAfterStart, timesheetZone, withOffsets } from './zones'
import type { EditedField } from './fields'
import { closeActivityGap, getCurrentActivity, insertActivity, isOpen, type TimesheetEntry } from './entries'

const setField =
  <Field extends EditedField>(field: Field) =>
  (id: string, value: TimesheetFragment[Field]) =>
    patchTimesheet(id, { [field]: value })

export const setTimesheetWorkerRole = setField('workerRole')
export const setTimesheetAsset = setField('asset')
export const setTimesheetComments = setField('comments')
export const setTimesheetLocation = setField('location')
export const setTimesheetDigitalDocket = setField('digitalDocket')
export const setTimesheetAllowances = setField('allowances')
export const setTimesheetCapturedDocket = setField('capturedDocket')
export const clearTimesheetDigitalDocket = (id: string) => setTimesheetDigitalDocket(id, null)

export const setTimesheetSite = (id: string, site: NonNullable<TimesheetFragment['site']>) =>
  patchTimesheet(id, { site, location: site.location })

const fragmentOf = {
  Labour: { fragment: fragments.labour, fragmentName: 'labour' },
  Break: { fragment: fragments.break, fragmentName: 'break' },
  TimesheetAssetTime: { fragment: fragments.assetTime, fragmentName: 'assetTime' },
}

function write<Item extends TimesheetEntry | AssetTimeFragment>(item: Item): void {
  const { __typename: type, id } = item
  dashboardCache().writeFragment({ id: cacheId(type, id), ...fragmentOf[type], data: item as never })
}

/** An entry or asset time as it was read, with other values. */
export const writeEntry = (item: TimesheetEntry | AssetTimeFragment, zone: Zone): void =>
  write(withOffsets(item, zone))

function evict(id: string): void {
  const cache = dashboardCache()
  cache.evict({ id })
  cache.release(id)
  cache.gc()
}

export const evictActivity = (id: string, isBreak: boolean): void =>
  evict(cacheId(isBreak ? 'Break' : 'Labour', id))
export const evictAssetTime = ({ id }: Pick<AssetTimeFragment, 'id'>): void =>
  evict(cacheId('TimesheetAssetTime', id))

const references = (items: readonly (TimesheetEntry | AssetTimeFragment)[]) =>
  items.map(({ __typename: type, id }) => ({ __ref: cacheId(type, id) }))

/** Adds an entry at the end of the list as it is stored, also of one that is not read because it has no minutes yet. */
export function appendActivity(id: string, entry: TimesheetEntry): void {
  writeEntry(entry, timesheetZone(id))
  dashboardCache().modify<{ activities: readonly Reference[] | null }>({
    id: cacheId('Timesheet', id),
    fields: {
      activities: (stored, { canRead }) => [...(stored ?? []).filter(canRead), ...references([entry])],
    },
  })
}

/**
 * Writes the entries that are new or other than before, and forgets those that are gone. They are changed as moments: in
 * the night in which the clocks are put back, the later of two may show the earlier time.
 */
function changeActivities(
  id: string,
  entries: readonly TimesheetEntry[],
  change: (entries: readonly TimesheetEntry[], zone: Zone) => readonly TimesheetEntry[],
): void {
  const zone = timesheetZone(id)
  const before = entries.map((entry) => withOffsets(entry, zone))
  const after = change(before, zone)
  dashboardCache().batch({
    update() {
      for (const item of after) if (!before.includes(item)) write(item)
      writeCacheFields(cacheId('Timesheet', id), { activities: references(after) })
    },
  })
  dashboardCache().gc()
}

/** Ends what the worker is doing. */
export function endCurrentActivity(timesheetId: string, endAt: string): void {
  const current = getCurrentActivity(readTimesheetOrThrow(timesheetId).activities ?? [])
  if (!current) throw new Error('No current Activity found')
  if (isOpen(current))
    writeCacheFields(cacheId(current.__typename, current.id), { endAt: momentAfterStart(current, endAt) })
  else console.error('Activity is already ended')
}

/** Puts a new or edited entry among the others, which make room for it. */
export const setTimesheetActivities = (
  id: string,
  activities: readonly TimesheetEntry[],
  entry: TimesheetEntry,
): void =>
  changeActivities(id, activities, (entries, zone) => insertActivity(withOffsets(entry, zone), entries))

/** Takes entries away; the work around them closes the gaps. */
export const deleteTimesheetActivity = (
  id: string,
  activities: readonly TimesheetEntry[],
  ...entryIds: readonly string[]
): void =>
  changeActivities(id, activities, (entries) =>
    entryIds.reduce((left, entryId) => closeActivityGap(entryId, left), entries),
  )

type Asset = NonNullable<AssetTimeFragment['asset']>

/** Of an asset that worked as long as the timesheet says. */
export const wholeAssetTime = (asset: Asset): AssetTimeFragment => ({
  __typename: 'TimesheetAssetTime',
  id: `${makeLocalOnlyId()}_${asset.id}`,
  timesheetTimeId: randomLocalNumber(),
  useTimesheetTime: true,
  startAt: null,
  endAt: null,
  asset,
})

export const setAssetTimesFromAssets = (id: string, assets: readonly Asset[]): void =>
  patchTimesheet(id, { assetTimes: assets.map(wholeAssetTime) })

export function addAssetTime(
  id: string,
  assetTimes: readonly AssetTimeFragment[],
  assetTime: Omit<AssetTimeFragment, 'id' | 'timesheetTimeId'>,
): void {
  const added = { ...assetTime, id: makeLocalOnlyId(), timesheetTimeId: randomLocalNumber() }
  writeEntry(added, timesheetZone(id))
  writeCacheFields(cacheId('Timesheet', id), { assetTimes: references([...assetTimes, added]) })
}

/** Moves a timesheet to another day, its times with it. The caller moves it between the lists of the days. */
export function moveTimesheetToDate(id: string, date: string): void {
  const cache = dashboardCache()
  const timesheet = readTimesheetOrThrow(id)
  const { days } = DateTime.fromISO(date).diff(DateTime.fromISO(timesheet.date), 'days')
  // In the zone, not in the offset: on the other day the clocks may be an hour further.
  const zone = timesheetZone(id)
  const move = (time: unknown) =>
    typeof time === 'string'
      ? DateTime.fromISO(time, { zone }).plus({ days }).toISO({ suppressMilliseconds: true })
      : time
  for (const { __ref } of references([...(timesheet.activities ?? []), ...(timesheet.assetTimes ?? [])])) {
    const { startAt, endAt } = rawRecord(cache, __ref) ?? {}
    writeCacheFields(__ref, { startAt: move(startAt), endAt: move(endAt) })
  }
  writeCacheFields(cacheId('Timesheet', id), { date })
}
