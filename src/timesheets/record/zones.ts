import { DateTime, type Zone } from 'luxon'
import { partsOf, rawRecord, writeRawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { formatLocalDateTime } from '#/data/dashboard/localDateTime'
import { utcOffsetOf } from '#/util/typedTimes'

/**
 * Times are stored with their offsets and read as the clock on the wall showed them. All times of one timesheet are
 * written in one zone, wherever the device is by now: else they would sort and add up wrongly, and a save would move
 * hours that nobody touched.
 */
interface Timed {
  __typename: string
  id: string
  startAt?: string | null
  endAt?: string | null
}

const storedOf = (record: string) => rawRecord(dashboardCache(), record) ?? {}
const toText = (time: DateTime) => time.startOf('second').toISO({ suppressMilliseconds: true })!

/**
 * The zone of these records' times: the device's, with its daylight saving, unless their offset is another one. A night in
 * which the clocks have changed tells more of a zone elsewhere than its offset. Without any times it is the `usual` one.
 */
function zoneOf(records: readonly string[], usual?: unknown): Zone {
  const times = records
    .map(storedOf)
    .flatMap(({ startAt, endAt }) => [startAt, endAt])
    .filter((time) => typeof time === 'string')
  const [first] = times
  if (!first) return DateTime.local(typeof usual === 'string' ? { zone: usual } : {}).zone
  const written = DateTime.fromISO(first, { setZone: true })
  if (times.some((time) => utcOffsetOf(time) !== written.offset))
    return written.setZone(zoneNameOf(first, ...times)).zone
  const here = written.toLocal()
  return here.offset === written.offset ? here.zone : written.zone
}

export function timesheetZone(id: string): Zone {
  const record = storedOf(cacheId('Timesheet', id))
  return zoneOf(partsOf(record), record.zone)
}

/** For a timesheet that begins without any times: where its work was. */
export const setTimesheetZone = (id: string, zone: string): void =>
  writeRawRecord(dashboardCache(), cacheId('Timesheet', id), { __typename: 'Timesheet', zone })

const ownZone = ({ __typename: type, id }: Timed) => zoneOf([cacheId(type, id)])

/**
 * A moment after the start of an entry, written as the clock shows it where the entry's times were written. A device
 * whose clock was set back since then would tell an earlier one, and the server take no hours any more. What has ended
 * has lasted a second at least: without a length it would count as running.
 */
export function momentAfterStart(entry: Timed, at: string, leastSeconds = 0): string {
  const zone = ownZone(entry)
  const moment = DateTime.fromISO(at, { zone }).startOf('second')
  const start = DateTime.fromISO(String(storedOf(cacheId(entry.__typename, entry.id)).startAt), { zone })
  return toText(moment < start.plus({ seconds: leastSeconds }) ? start.plus({ seconds: 1 }) : moment)
}

/** A time that was read, with its offset: as it is stored, or in the given zone if it is an edited one. */
export function timeWithOffset<Field extends string>(
  record: Pick<Timed, '__typename' | 'id'> & { [Name in Field]?: string | null },
  field: Field,
  zone: Zone | string,
): string | null {
  const value = record[field]
  if (!value) return null
  const local = formatLocalDateTime(value)
  const stored = storedOf(cacheId(record.__typename, record.id))[field]
  const isUnchanged = typeof stored === 'string' && formatLocalDateTime(stored) === local
  return toText(DateTime.fromISO(isUnchanged ? stored : local, isUnchanged ? { setZone: true } : { zone }))
}

/** A zone in which the clock shows these times with their offsets: the device's, if the worker has not left it since. */
export function zoneNameOf(...times: [string, ...string[]]): string {
  const here = DateTime.local().zoneName
  const { zoneName } = DateTime.fromISO(times[0], { setZone: true })
  const fits = (name: string) =>
    times.every((time) => DateTime.fromISO(time, { zone: name }).offset === utcOffsetOf(time))
  if (fits(here)) return here
  const continent = here.split('/')[0]!
  const zones = Intl.supportedValuesOf('timeZone')
  return zones.find((name) => name.startsWith(continent) && fits(name)) ?? zones.find(fits) ?? zoneName!
}

/** `timeWithOffset` for both times of an entry or a shift. */
export const withOffsets = <Item extends Timed>(item: Item, zone: Zone | string = ownZone(item)): Item => ({
  ...item,
  startAt: timeWithOffset(item, 'startAt', zone),
  endAt: timeWithOffset(item, 'endAt', zone),
})
