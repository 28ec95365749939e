// @vitest-environment node
import { Settings } from 'luxon'
import { afterEach, expect, it } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()
// The default zone is global to luxon, so without this the zone that one test sets would still
// hold in the next.
afterEach(() => {
  Settings.defaultZone = 'system'
})

/**
 * Sydney puts its clocks back on 5 April 2026, from 03:00 at +11:00 to 02:00 at +10:00. The times
 * from 02:00 to 03:00 come twice that night, and only the offset tells which is meant.
 */
const evening = (time: string) => `2026-04-04T${time}:00+11:00`
const summer = (time: string) => `2026-04-05T${time}:00+11:00`
const winter = (time: string) => `2026-04-05T${time}:00+10:00`

it('an edit in the night in which the clock is put back moves nothing else', async () => {
  const app = await worker.open()
  const { writeCacheFields } = await import('#/data/dashboard/writeCacheFields')
  const { rawRecord, entriesOf } = await import('#/data/dashboard/cache/rawRecord')
  const { dashboardCache } = await import('#/data/dashboard/dashboardCache')
  const { cacheId } = await import('#/data/dashboard/cacheId')
  const { patchTimesheet } = await import('./timesheet')
  const { setTimesheetActivities, deleteTimesheetActivity } = await import('./edits')
  Settings.defaultZone = 'Australia/Sydney'
  const [work, other, third] = await app.activities()
  const id = app.createLooseTimesheet('2026-04-04')
  const entry = app.readTimesheetOrThrow(id).activities!.find(({ __typename }) => __typename === 'Labour')!
  // The second entry seems to end before it starts, but 02:30+11:00 is 15:30 UTC and 02:10+10:00
  // is 16:10 UTC, so it lasts 40 minutes.
  const stored = [
    [evening('22:00'), summer('02:30'), work],
    [summer('02:30'), winter('02:10'), other],
    [winter('02:10'), winter('06:00'), work],
  ] as const
  patchTimesheet(id, {
    activities: stored.map(([, , activity], at) => ({ ...entry, id: `_${at}`, activity })) as never,
  })
  // Written straight into the records, because the copies made above all carry the times of the
  // one entry they were spread from.
  stored.forEach(([startAt, endAt], at) => writeCacheFields(cacheId('Labour', `_${at}`), { startAt, endAt }))
  // Reads the raw records, so that the comparison covers the offsets as they are stored.
  const times = () =>
    entriesOf(rawRecord(dashboardCache(), cacheId('Timesheet', id))!).map((name) => {
      const { startAt, endAt } = rawRecord(dashboardCache(), name)!
      return [startAt, endAt]
    })
  const read = () => app.readTimesheetOrThrow(id).activities!
  // Only the activity differs here, so all six times must come out exactly as they went in.
  setTimesheetActivities(id, read(), { ...read()[0]!, activity: third! })
  expect(times()).toEqual(stored.map(([startAt, endAt]) => [startAt, endAt]))
  // The gap of 40 minutes is shared by its neighbours: they meet 20 minutes after 02:30+11:00, at
  // 02:50 and still in summer time.
  deleteTimesheetActivity(id, read(), '_1')
  expect(times()).toEqual([
    [evening('22:00'), summer('02:50')],
    [summer('02:50'), winter('06:00')],
  ])
  // From 22:00+11:00 to 06:00+10:00 is 11:00 to 20:00 UTC, 9 hours, though the clock shows only 8.
  expect(app.readTimesheetOrThrow(id).payableHours).toBe(9)
})

// One device in the zone of the site, one in a zone that doesn't change its clocks, and one far
// behind: the result must be the same on all three.
it.each(['Australia/Sydney', 'Australia/Brisbane', 'America/Denver'])(
  'a break that is added from %s lies by the clock of the site, also after the clocks have changed',
  async (device) => {
    const app = await worker.open()
    const { patchTimesheet } = await import('./timesheet')
    const { setTimesheetActivities } = await import('./edits')
    const { makeLabour } = await import('./entries')
    const { makeBreak } = await import('./breaks')
    const [work] = await app.activities()
    Settings.defaultZone = 'Australia/Sydney'
    // The timesheet and its work are made under Sydney time; only then does the default zone
    // become that of the device.
    const id = app.createLooseTimesheet('2026-10-03')
    patchTimesheet(id, { activities: [makeLabour('2026-10-03T22:00:00', '2026-10-04T06:00:00', work!)] })
    Settings.defaultZone = device
    // These times have no offset, so they depend on the zone they are read in. By Sydney's clock
    // they are 18:00 to 18:30 UTC, inside the work.
    const pause = makeBreak({ startAt: '2026-10-04T05:00:00', endAt: '2026-10-04T05:30:00', minutes: null })
    setTimesheetActivities(id, app.readTimesheetOrThrow(id).activities!, pause)
    // The clocks go forward that night, so 22:00+10:00 to 06:00+11:00 is 7 hours and not 8; less
    // the half hour of break, 6.5 remain.
    expect(app.readTimesheetOrThrow(id)).toMatchObject({ payableHours: 6.5, breakMinutes: 30 })
  },
)
