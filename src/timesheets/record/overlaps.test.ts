// @vitest-environment node
import { DateTime, FixedOffsetZone } from 'luxon'
import { beforeEach, expect, it } from 'vitest'
import type { AssetTimeFragment, LabourFragment } from '#/data/dashboard/documents'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()
let app: Awaited<ReturnType<typeof worker.open>>
/**
 * Only a type, so nothing is loaded by this line. A static import would load the module before the
 * worker has opened the app.
 */
let overlaps: typeof import('./overlaps')

const day = (days = 0) => DateTime.now().plus({ days }).toISODate()!
/**
 * Has no offset, so it is read as local time, like the day it is built from.
 */
const at = (time: string, days = 0) => `${day(days)}T${time}:00`

/** A timesheet from 07:00 to 15:00 that stands in its day. */
function work(days = 0): LabourFragment {
  // A loose timesheet is not yet in its day; it has to be read by its id and then added.
  const id = app.createLooseTimesheet(day(days))
  const timesheet = app.readTimesheetOrThrow(id)
  app.addTimesheetToDays(timesheet)
  return timesheet.activities![0] as LabourFragment
}

beforeEach(async () => {
  app = await worker.open()
  overlaps = await import('./overlaps')
})

it('finds what was worked at the same time on the days around, but not what only touches', () => {
  const existing = work()
  const entry = (id: string, start: string, end: string, days = 0) => ({
    ...existing,
    id,
    startAt: at(start, days),
    endAt: at(end, days),
  })
  // The stored work ends at 15:00, so 14:59 shares a minute with it and 15:00 none. The entries
  // "touches" and "overlaps" share a whole hour, yet "touches" finds nothing: those given are held
  // against stored work, not against each other. Nor does the stored entry find itself.
  const found = overlaps.findOverlappingLabour([
    existing,
    entry('touches', '15:00', '16:00'),
    entry('overlaps', '14:59', '16:00'),
    entry('other day', '08:00', '09:00', -1),
  ])
  expect(Object.entries(found).map(([id, other]) => [id, other?.id])).toEqual([
    [existing.id, undefined],
    ['touches', undefined],
    ['overlaps', existing.id],
    ['other day', undefined],
  ])
})

it('does not find a saved timesheet in its own way', async () => {
  const id = app.createLooseTimesheet(day())
  app.setTimesheetSite(id, await app.site())
  app.setTimesheetWorkerRole(id, await app.role())
  await app.activities()
  expect(await app.saveDailyLogTimesheet(id)).toMatchObject({ success: true })
  await app.fetchDay()
  expect(app.day().timesheets).toMatchObject([{ id: expect.not.stringContaining(id) }])
  const [entry] = app.readTimesheetOrThrow(id).activities!
  // After saving, the day lists the timesheet under another id, while the local one still reads
  // it. Unless both are taken for the same timesheet, its entry would overlap with itself.
  expect(overlaps.findOverlappingLabour([entry!], id)).toEqual({ [entry!.id]: null })
  expect(overlaps.getNearbyLabourActivities(day(), id)).toEqual([])
})

it('gives the work of the days around without that of the timesheet itself', () => {
  // Today's work needs no name, but it is one of the two expected below; the other is from two
  // days back. Three days back is too far.
  const [before, , tooEarly] = [work(-2), work(), work(-3)]
  const own = app.createLooseTimesheet(day())
  app.addTimesheetToDays(app.readTimesheetOrThrow(own))
  const found = overlaps.getNearbyLabourActivities(day(), own).map(({ id }) => id)
  expect(found).toContain(before.id)
  expect(found).not.toContain(tooEarly.id)
  expect(found).toHaveLength(2)
})

it('tells of an asset that works longer than the timesheet, or at two places at once', () => {
  const time = (id: string, assetId: number, start?: string, end?: string): AssetTimeFragment => ({
    __typename: 'TimesheetAssetTime',
    id,
    timesheetTimeId: 1,
    useTimesheetTime: !start,
    startAt: start ? at(start) : null,
    endAt: end ? at(end) : null,
    asset: { __typename: 'Asset', id: `asset ${assetId}`, assetId, name: 'Digger' },
  })
  const timesheet = {
    id: '',
    date: day(),
    startAt: at('07:00'),
    endAt: at('15:00'),
    assetTimes: [
      time('whole', 1),
      time('early', 2, '06:00', '08:00'),
      time('a', 3, '08:00', '10:00'),
      time('b', 3, '09:00', '11:00'),
      time('c', 4, '09:00', '11:00'),
    ],
  }
  const exceeds = 'Asset time exceeds timesheet entry time'
  const twice = (range: string) => `Overlapping times with the same Asset from ${range}`
  // Each message gives the range of the other entry, not the shared part: "a" and "b" share 9:00
  // to 10:00, but "a" is told 9:00 to 11:00. The hours of "c" equal those of "b" without a
  // message, as the asset is another.
  expect(overlaps.validateAssetTimes(timesheet)).toEqual({
    whole: [],
    early: [exceeds],
    a: [twice('9:00 AM - 11:00 AM')],
    b: [twice('8:00 AM - 10:00 AM')],
    c: [],
  })
  // The new time is not in the list, but is still held against it: it ends an hour after the
  // timesheet and meets "c" from 10:00 to 11:00.
  expect(overlaps.validateAssetTime(timesheet, time('new', 4, '10:00', '16:00'))).toEqual([
    exceeds,
    twice('9:00 AM - 11:00 AM'),
  ])
})

it('compares work on two sides of a border by the moment', async () => {
  const existing = work()
  const { writeCacheFields } = await import('#/data/dashboard/writeCacheFields')
  const id = app.createLooseTimesheet(day())
  // This timesheet stays out of the days, so the existing work is the only one to be found.
  const own = app.readTimesheetOrThrow(id).activities![0]!
  /** An hour to the west the clocks show less. */
  const there = FixedOffsetZone.instance(DateTime.now().offset - 60)
  // The existing work ends at 15:00. Seen an hour to the west, 15:10 reads 14:10, which looks like
  // an overlap but is ten minutes too late for one; 14:50 reads 13:50 and does overlap.
  const found = ['15:10', '14:50'].map((start) => {
    const [startAt, endAt] = [start, '17:00'].map((time) => DateTime.fromISO(at(time)).setZone(there).toISO())
    writeCacheFields(`Labour:${own.id}`, { startAt, endAt })
    const [entry] = app.readTimesheetOrThrow(id).activities!
    // The start reads back as clock time without its offset, so this text alone can't tell the
    // moment.
    return [entry!.startAt, overlaps.findOverlappingLabour([entry!], id)[own.id]?.id]
  })
  expect(found).toEqual([
    [at('14:10'), undefined],
    [at('13:50'), existing.id],
  ])
})
